// The user-interface service whose layouts are generated from menu trees.
#pragma once

#include "dtm/DeviceModel/description/menus/IMenuBuilder.h"
#include "dtm/DeviceModel/description/menus/MenuItemBase.h"
#include "dtm/DeviceModel/description/service/UIServiceBase.h"

#include <forward_list>

/// Owns the menus. A user interface without a menu gets the default layout: no navigation entries and one
/// empty view.
class CMenuBuilder final : public CUIServiceBase, public IMenuBuilder {
public:
    /// Every menu's root has it. Sub-menus are numbered from 50001 on, across all menus.
    static constexpr int32_t RootId = 49999;

    explicit CMenuBuilder(const CUIServiceEnvironment& environment)
        : CUIServiceBase(environment) {}

    /// The navigation tree, without the views.
    std::u16string GetLayoutDescription(const UserRights& user, std::u16string_view progId,
                                        int32_t dataSetId) override;
    /// The view of one item; the default layout when the user has no such item or its view cannot be written.
    std::u16string GetLayoutDescriptionEx(const UserRights& user, std::u16string_view progId,
                                          int32_t dataSetId, int32_t viewId) override;
    IMenuBuilder* GetMenuBuilder() override { return this; }

    void AddMenu(std::u16string_view name, NavigationTree navigation) override;
    void BeginSubMenu(std::u16string_view label, std::u16string_view key, Visibility visibility) override;
    CMenuItemBase* EndSubMenu() override;
    uint32_t AddAccessMask(uint32_t mask) override;

    void AddParameter(int32_t id, Visibility visibility, Editable editable) override;
    void AddIndexedArrayElement(int32_t id, std::span<const CIndexSpecification> indexes,
                                Visibility visibility, Editable editable) override;
    void AddButton(std::u16string_view methodName, Visibility visibility) override;
    void AddCaption(std::u16string_view text, Visibility visibility) override;
    void AddStaticText(std::u16string_view text, Visibility visibility) override;
    void AddImage(std::u16string_view path) override;

    CMenuItemBase* FindMenuItem(uint32_t role, std::u16string_view menuName,
                                std::u16string_view itemName) override;
    std::unique_ptr<CMenuUpdater> CreateMenuUpdater(int32_t dataSetId) override;
    CPrimitiveParameter* GetPrimitiveParameter(int32_t dataSetId, int32_t parameterId) override;

private:
    struct Menu {
        std::u16string name;
        NavigationTree navigation;
        std::unique_ptr<CMenuItemBase> root;
    };

    /// The first of exactly that name; else null.
    const Menu* FindMenu(std::u16string_view name) const;
    void AddEntry(MenuEntry entry);
    void AddTextEntry(MenuEntryKind kind, std::u16string_view text, Visibility visibility);

    std::vector<Menu> m_menus; // after the start-up guarded by the data sets' lock
    CMenuItemBase* m_openItem = nullptr;
    int32_t m_lastItemId = 50000;
    /// The lookup service keeps only views of the names that it is given.
    std::forward_list<std::u16string> m_itemNames;
};
