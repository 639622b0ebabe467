#include "dtm/DeviceModel/description/menus/MenuBuilder.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/description/menus/AccessMask.h"
#include "dtm/DeviceModel/description/menus/GenericViewWriter.h"
#include "dtm/DeviceModel/description/menus/MenuUpdater.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/Translator.h"
#include "dtm/documents/Elements.h"
#include "platform/text/Format.h"

#include <algorithm>

namespace {

constexpr std::u16string_view DefaultLayout =
    u"<UILayoutDescription><NavigationArea/><ApplicationArea enableIconTooltip='1'>\t"
    u"<GenericView viewId='0' layoutManager='SingleColumnLayout'/></ApplicationArea></UILayoutDescription>";

IXMLDOMDocument2 LoadDefaultLayout() { return GetXMLLoader().LoadFromString(DefaultLayout, Validation::On); }

/// Marks the layout as that of a menu, and gives its `NavigationArea`.
IXMLDOMNode WriteMenuAttributes(const IXMLDOMDocument2& layout, std::u16string_view menuName,
                                NavigationTree navigation) {
    layout.documentElement().setAttribute(u"progId", menuName);
    IXMLDOMNode area = layout.selectSingleNode(u"//NavigationArea");
    area.setAttribute(u"hide", CConversions::bool_to_string(navigation == NavigationTree::Hidden));
    return area;
}

/// One `Entry` for each child that the user sees, with the entries of its own children inside.
void WriteEntries(const CMenuItemBase& item, const IXMLDOMNode& parent, uint32_t userMask) {
    for (int32_t index = 0; index < item.GetChildCount(); ++index) {
        const CMenuItemBase& child = *item.GetChild(index);
        if (!child.IsVisible() || !child.IsAccessible(userMask))
            continue;
        IXMLDOMNode entry =
            AddElement(parent, u"Entry",
                       {{u"label", child.GetLabel()},
                        {u"assignedApplicationViewId", CConversions::int_to_string(child.GetId())}});
        if (item.GetId() == CMenuBuilder::RootId)
            entry.setAttribute(u"tag", u"RootItem");
        WriteEntries(child, entry, userMask);
    }
}

std::u16string TranslateAndWrite(const IXMLDOMDocument2& layout) {
    CTranslator::TranslateAttributeValues(layout);
    return layout.xml();
}

} // namespace

std::u16string CMenuBuilder::GetLayoutDescription(const UserRights& user, std::u16string_view progId,
                                                  int32_t dataSetId) {
    const CDataSetLock lock(Environment().parameters.GetDataSet(dataSetId));
    const IXMLDOMDocument2 layout = LoadDefaultLayout();
    if (const Menu* menu = FindMenu(progId))
        LogErrors([&] {
            WriteEntries(*menu->root, WriteMenuAttributes(layout, menu->name, menu->navigation),
                         GetUserAccessMask(user));
        });
    return TranslateAndWrite(layout);
}

std::u16string CMenuBuilder::GetLayoutDescriptionEx(const UserRights& user, std::u16string_view progId,
                                                    int32_t dataSetId, int32_t viewId) {
    const IVirtualMemory& dataSet = Environment().parameters.GetDataSet(dataSetId);
    const CDataSetLock lock(dataSet);
    const Menu* menu = FindMenu(progId);
    const CMenuItemBase* item = menu ? menu->root->FindItem(GetUserAccessMask(user), viewId) : nullptr;
    if (!item)
        return std::u16string(DefaultLayout);
    const IXMLDOMDocument2 layout = LoadDefaultLayout();
    return LogErrors(std::u16string(DefaultLayout), [&] {
        WriteMenuAttributes(layout, menu->name, NavigationTree::Shown);
        CGenericViewWriter(dataSet, Environment().operations, Branding())
            .WriteGenericView(*item, layout.selectSingleNode(u"//ApplicationArea"));
        return TranslateAndWrite(layout);
    });
}

void CMenuBuilder::AddMenu(std::u16string_view name, NavigationTree navigation) {
    auto root = std::make_unique<CMenuItemBase>(RootId, nullptr, u"", Visibility::Visible);
    root->AddAccessMask(Access::Everyone);
    m_menus.push_back({std::u16string(name), navigation, std::move(root)});
    m_openItem = m_menus.back().root.get();
}

void CMenuBuilder::BeginSubMenu(std::u16string_view label, std::u16string_view key, Visibility visibility) {
    if (!m_openItem)
        return;
    const int32_t id = ++m_lastItemId;
    m_openItem = &m_openItem->AddChild(std::make_unique<CMenuItemBase>(id, m_openItem, label, visibility));
    m_itemNames.push_front(key.empty() ? FormatText(u"MenuItem%d", {id}) : std::u16string(key));
    Environment().commonServices.GetLookupService().RegisterName(id, m_itemNames.front());
}

CMenuItemBase* CMenuBuilder::EndSubMenu() {
    if (CMenuItemBase* parent = m_openItem ? m_openItem->GetParent() : nullptr) {
        if (!parent->GetParent())
            m_openItem->InheritAccessMask(parent->GetAccessMask());
        m_openItem = parent;
    }
    return m_openItem;
}

uint32_t CMenuBuilder::AddAccessMask(uint32_t mask) {
    return m_openItem ? m_openItem->AddAccessMask(mask) : mask;
}

void CMenuBuilder::AddEntry(MenuEntry entry) {
    if (m_openItem)
        m_openItem->AddEntry(std::move(entry));
}

void CMenuBuilder::AddTextEntry(MenuEntryKind kind, std::u16string_view text, Visibility visibility) {
    AddEntry({.kind = kind, .text = std::u16string(text), .visibility = visibility});
}

void CMenuBuilder::AddParameter(int32_t id, Visibility visibility, Editable editable) {
    AddEntry({.kind = MenuEntryKind::Parameter, .id = id, .visibility = visibility, .editable = editable});
}

void CMenuBuilder::AddIndexedArrayElement(int32_t id, std::span<const CIndexSpecification> indexes,
                                          Visibility visibility, Editable editable) {
    AddEntry({.kind = MenuEntryKind::IndexedArrayElement,
              .id = id,
              .indexes = {indexes.begin(), indexes.end()},
              .visibility = visibility,
              .editable = editable});
}

void CMenuBuilder::AddButton(std::u16string_view methodName, Visibility visibility) {
    AddTextEntry(MenuEntryKind::Button, methodName, visibility);
}

void CMenuBuilder::AddCaption(std::u16string_view text, Visibility visibility) {
    AddTextEntry(MenuEntryKind::Caption, text, visibility);
}

void CMenuBuilder::AddStaticText(std::u16string_view text, Visibility visibility) {
    AddTextEntry(MenuEntryKind::StaticText, text, visibility);
}

void CMenuBuilder::AddImage(std::u16string_view path) {
    AddTextEntry(MenuEntryKind::Image, path, Visibility::Visible);
}

const CMenuBuilder::Menu* CMenuBuilder::FindMenu(std::u16string_view name) const {
    const auto found = std::ranges::find(m_menus, name, &Menu::name);
    return found == m_menus.end() ? nullptr : &*found;
}

CMenuItemBase* CMenuBuilder::FindMenuItem(uint32_t role, std::u16string_view menuName,
                                          std::u16string_view itemName) {
    const Menu* menu = FindMenu(menuName);
    if (!menu)
        return nullptr;
    try {
        const int32_t id = Environment().commonServices.GetLookupService().GetIDForName(itemName);
        return menu->root->FindItem(GetLevelAccessMask(role), id);
    } catch (const CBaseException&) {
        return nullptr; // Nothing has that name.
    }
}

std::unique_ptr<CMenuUpdater> CMenuBuilder::CreateMenuUpdater(int32_t dataSetId) {
    return std::make_unique<CMenuUpdater>(Environment().parameters.GetDataSet(dataSetId), *this);
}

CPrimitiveParameter* CMenuBuilder::GetPrimitiveParameter(int32_t dataSetId, int32_t parameterId) {
    return FindPrimitiveParameter(dataSetId, parameterId);
}
