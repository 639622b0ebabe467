#include "dtm/DeviceModel/description/menus/GenericViewWriter.h"

#include "dtm/DeviceModel/description/branding/BrandingManager.h"
#include "dtm/DeviceModel/description/common/ValueTypeDescription.h"
#include "dtm/DeviceModel/description/menus/MenuItemBase.h"
#include "dtm/DeviceModel/methods/IOperations.h"
#include "dtm/DeviceModel/parameters/BitEnumParameter.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/documents/Elements.h"

namespace {

std::u16string InBraces(std::u16string_view key) { return u"{" + std::u16string(key) + u"}"; }

IXMLDOMNode AddSimpleControl(const IXMLDOMNode& view, std::u16string_view name,
                             const CParameterBase& parameter, Editable editable) {
    IXMLDOMNode control =
        AddElement(view, name, {{u"tag", CConversions::int_to_string(parameter.GetParameterId())}});
    if (editable == Editable::No)
        control.setAttribute(u"enabled", u"0");
    return control;
}

void AddNumericControl(const IXMLDOMNode& view, const CNumericParameter& parameter, Editable editable) {
    IXMLDOMNode control = AddSimpleControl(view, u"FdtNumericControl", parameter, editable);
    if (!parameter.GetEditFormat().empty())
        control.setAttribute(u"editFormat", parameter.GetEditFormat());
}

/// The layout never disables these controls.
void AddBitEnumerationControl(const IXMLDOMNode& view, const CBitEnumParameter& parameter) {
    const bool lamps = parameter.GetDisplayStyle() == BitEnumStyle::Lamps;
    const IXMLDOMNode control = AddSimpleControl(view, lamps ? u"FdtLEDControl" : u"FdtBitEnumeratedControl",
                                                 parameter, Editable::Yes);
    const IXMLDOMNode bits = AddElement(control, u"BitEnumeratorList");
    for (const CPossibleEnumValue& entry : parameter.GetPossibleValues())
        AddElement(bits, u"BitEnumerator",
                   {{u"label", InBraces(entry.textKey)},
                    {u"value", CConversions::uint_to_string(entry.value)},
                    {u"tooltip", entry.helpKey.empty() ? std::u16string() : InBraces(entry.helpKey)},
                    {u"status", u"ok"}});
}

} // namespace

void CGenericViewWriter::WriteGenericView(const CMenuItemBase& item, const IXMLDOMNode& applicationArea) {
    m_view = AddElement(
        applicationArea, u"GenericView",
        {{u"viewId", CConversions::int_to_string(item.GetId())}, {u"layoutManager", u"SingleColumnLayout"}});
    AddElement(m_view, u"FdtCaptionControl", {{u"label", item.GetLabel()}});
    if (item.GetEntryCount() == 0)
        AddImageControl(m_branding ? m_branding->GetLargeDevicePicturePath({}) : std::u16string());
    for (int32_t index = 0; index < item.GetEntryCount(); ++index)
        if (const MenuEntry& entry = *item.GetEntry(index); entry.visibility == Visibility::Visible)
            AddEntryControl(entry);
}

void CGenericViewWriter::AddEntryControl(const MenuEntry& entry) const {
    switch (entry.kind) {
    case MenuEntryKind::Parameter:
        AddParameterControl(m_dataSet.GetParameter(entry.id), entry.editable);
        break;
    case MenuEntryKind::IndexedArrayElement: {
        const auto resolve = [&] { return ResolveIndexedParameter(entry.id, m_dataSet, entry.indexes); };
        AddParameterControl(LogErrors<CParameterBase*>(nullptr, resolve), entry.editable);
        break;
    }
    case MenuEntryKind::Button:
        AddButtonControl(entry.text);
        break;
    case MenuEntryKind::Caption:
        AddElement(m_view, u"FdtCaptionControl", {{u"label", entry.text}});
        break;
    case MenuEntryKind::StaticText:
        AddElement(m_view, u"FdtStaticTextControl", {{u"label", entry.text}});
        break;
    case MenuEntryKind::Image:
        AddImageControl(entry.text);
        break;
    case MenuEntryKind::None:
        break;
    }
}

void CGenericViewWriter::AddParameterControl(CParameterBase* parameter, Editable editable) const {
    const CPrimitiveParameter* primitive = AsPrimitiveParameter(parameter);
    if (!primitive || !primitive->IsVisible())
        return;
    switch (DescribeValueType(primitive->GetValueType()).family) {
    case ValueFamily::Number:
        AddNumericControl(m_view, dynamic_cast<const CNumericParameter&>(*primitive), editable);
        break;
    case ValueFamily::Enumeration:
        AddSimpleControl(m_view, u"FdtComboBoxControl", *primitive, editable);
        break;
    case ValueFamily::BitEnumeration:
        AddBitEnumerationControl(m_view, dynamic_cast<const CBitEnumParameter&>(*primitive));
        break;
    case ValueFamily::PackedAscii:
        AddSimpleControl(m_view, u"FdtPackedAsciiControl", *primitive, editable);
        break;
    case ValueFamily::Date:
        AddSimpleControl(m_view, u"FdtDatePickerControl", *primitive, editable);
        break;
    case ValueFamily::Ascii:
    case ValueFamily::Time:
    case ValueFamily::FieldbusText:
        AddSimpleControl(m_view, u"FdtTextControl", *primitive, editable);
        break;
    case ValueFamily::Other:
        break;
    }
}

void CGenericViewWriter::AddButtonControl(std::u16string_view methodName) const {
    const IMethod* method = m_operations ? m_operations->GetMethodByName(methodName) : nullptr;
    if (method && method->IsAvailable())
        AddElement(m_view, u"FdtButtonControl", {{u"tag", methodName}});
}

void CGenericViewWriter::AddImageControl(std::u16string_view path) const {
    AddElement(m_view, u"FdtImageControl", {{u"imagePath", path}});
}
