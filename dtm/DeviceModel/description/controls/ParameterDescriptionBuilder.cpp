/*
 * Builds the element that describes one parameter: the attributes common to all kinds first, then
 * what its value type needs, such as limits, choices, bits or a string length. CreateControlData
 * gathers the state and passes primitive parameters on to AddTypeDetails, which chooses by value
 * family and leaves the families it does not handle to a virtual hook.
 * GetTypedParameterDescription derives the kind of control from the same families and takes the
 * text from the base class, which comes back to CreateControlData. The only state kept between
 * calls is the maximum value age.
 */
#include "dtm/DeviceModel/description/controls/ParameterDescriptionBuilder.h"

#include "dtm/DeviceModel/description/common/ValueTypeDescription.h"
#include "dtm/DeviceModel/parameters/BitEnumParameter.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/documents/Elements.h"
#include "platform/text/Format.h"

#include <chrono>
#include <cmath>

namespace {

std::u16string Translate(std::u16string_view key) { return GetLanguageSupport().GetText(key); }

std::u16string_view Flag(bool value) { return value ? u"1" : u"0"; }

// The names stand in the order of the enumerators' numbers. A number beyond the array falls back
// to the first name, so nothing is read past the end.
std::u16string_view GetParameterTypeName(ParameterKind kind) {
    constexpr std::u16string_view names[] = {u"EUnspecifiedParameterType", u"EPrimitive", u"EReferenceArray",
                                             u"EValueStruct", u"EReferenceStruct"};
    const auto index = static_cast<size_t>(kind);
    return names[index < std::size(names) ? index : 0];
}

/// The time of day in UTC: hour, minute, second and millisecond, each right-aligned in four places.
std::u16string FormatTimeStamp(int64_t secondsSince1970) {
    // The remainder drops the whole days: 90061 seconds are one day and 3661 seconds, which leaves
    // hour 1, minute 1, second 1. The last place is 0 because the source counts whole seconds.
    const std::chrono::hh_mm_ss time(std::chrono::seconds(secondsSince1970) % std::chrono::days(1));
    return FormatText(u"%4d%4d%4d%4d",
                      {time.hours().count(), time.minutes().count(), time.seconds().count(), 0});
}

void AddRange(IXMLDOMNode& element, const CNumericParameter& parameter) {
    // Read once, so that the element and its Validator carry the same limits.
    const std::u16string minimum = parameter.GetMinimumText();
    const std::u16string maximum = parameter.GetMaximumText();
    // A scaled whole number that is shown with decimals is typed with them too.
    const bool decimals = IsFloatingType(parameter.GetValueType()) ||
                          parameter.GetDisplayFormat().find(u'f') != std::u16string_view::npos;
    SetAttributes(element, {{u"min", minimum}, {u"max", maximum}});
    AddElement(element, u"Validator",
               {{u"type", decimals ? u"numericRange_double" : u"numericRange"},
                {u"min", minimum},
                {u"max", maximum}});
}

void AddChoices(IXMLDOMNode& element, const CEnumParameter& parameter) {
    const IXMLDOMNode choices = AddElement(element, u"ChoiceCollection");
    // No entry is skipped, so a position in the parameter's list is also the position of the
    // Choice. The tag holds the entry's value, which may differ from that position.
    for (const CPossibleEnumValue& entry : parameter.GetPossibleValues())
        AddElement(
            choices, u"Choice",
            {{u"caption", Translate(entry.textKey)}, {u"tag", CConversions::uint_to_string(entry.value)}});
    element.setAttribute(u"selectedIndex", CConversions::uint_to_string(parameter.GetCurrentIndex()));
}

std::u16string_view GetStatusName(int32_t statusClass) {
    constexpr int32_t Warning = 1;
    constexpr int32_t Error = 2;
    // Class 1 is a warning and 2 an error; any other number, negative ones included, reads as ok.
    if (statusClass == Warning)
        return u"warning";
    return statusClass == Error ? u"error" : u"ok";
}

void AddBits(IXMLDOMNode& element, const CBitEnumParameter& parameter) {
    const IXMLDOMNode bits = AddElement(element, u"BitEnumeratorList");
    // The help key is looked up only when there is one; a bit without help gets an empty tooltip.
    for (const CPossibleEnumValue& entry : parameter.GetPossibleValues())
        AddElement(bits, u"BitEnumerator",
                   {{u"label", Translate(entry.textKey)},
                    {u"value", CConversions::uint_to_string(entry.value)},
                    {u"tooltip", entry.helpKey.empty() ? std::u16string() : Translate(entry.helpKey)},
                    {u"status", GetStatusName(entry.statusClass)}});
}

/// Nothing was read, or not in this unit, or the device itself has no number. A live measurement shows that
/// as the state of its sensor.
bool HasNoNumber(const CPrimitiveParameter& parameter) {
    // Not a number in an offline data set makes the parameter unavailable, while the same value in
    // an online parameter that is being refreshed does not. The type is tested before GetFloat, so
    // that no other type is read as a float.
    const bool isLive = parameter.GetDataSet().IsOnlineDataSet() && parameter.IsRefreshing();
    return !isLive && parameter.GetValueType() == ValueType::Float &&
           std::isnan(parameter.GetValueWrapper().GetFloat());
}

/// A configured number counts as edited with its unit, because it is not converted.
bool IsEdited(const CPrimitiveParameter& parameter) {
    // The unit counts only for a writable parameter outside the online data set. A limit of 5 that
    // nobody touched is thus marked as modified once its unit has been changed. A parameter
    // without a unit depends on its own value alone.
    const CPrimitiveParameter* unit = parameter.GetUnitParameter();
    return !parameter.GetValueWrapper().IsUnchanged() ||
           (unit && parameter.IsWritable() && !parameter.GetDataSet().IsOnlineDataSet() &&
            !unit->GetValueWrapper().IsUnchanged());
}

} // namespace

IXMLDOMNode CParameterDescriptionBuilder::CreateControlData(const IXMLDOMDocument2& document,
                                                            const IVirtualMemory& dataSet, int32_t id,
                                                            Editable editable) const {
    // LogErrors is the barrier that keeps the promise not to throw: an exception from any step
    // below discards the element as a whole, and the caller gets the empty node instead of a
    // half-filled one.
    return LogErrors(IXMLDOMNode(), [&] {
        CParameterBase* parameter = dataSet.GetParameter(id);
        if (!parameter)
            return IXMLDOMNode();
        // Arrays and collections have neither a value nor a unit.
        const CPrimitiveParameter* primitive = AsPrimitiveParameter(parameter);
        const std::u16string tag = CConversions::uint_to_string(static_cast<uint32_t>(id));
        // IsAvailable comes before HasNoNumber, so the number is looked at only when there is a
        // value. Arrays and collections can become unavailable only by their age.
        const bool available =
            !IsTooOld(*parameter) && (!primitive || (primitive->IsAvailable() && !HasNoNumber(*primitive)));
        // The layout can only take the permission away: Editable::Yes does not enable a primitive
        // parameter that is not writable.
        const bool enabled = editable == Editable::Yes && (!primitive || primitive->IsWritable());

        IXMLDOMNode element = document.createElement(u"ControlData");
        SetAttributes(element, {{u"tag", tag},
                                {u"name", parameter->GetName()},
                                {u"label", Translate(parameter->GetLabel())},
                                {u"type", u""},
                                {u"value", primitive ? primitive->GetEngineeringValue() : std::u16string()},
                                {u"unit", primitive ? primitive->GetUnitText() : std::u16string()},
                                {u"dynamic", u"0"},
                                {u"available", Flag(available)},
                                {u"enabled", Flag(enabled)},
                                {u"modified", Flag(primitive && IsEdited(*primitive))},
                                {u"parameterID", tag}});
        // Without help the attribute is left out, not written empty.
        if (!parameter->GetHelp().empty())
            element.setAttribute(u"tooltip", Translate(parameter->GetHelp()));
        SetAttributes(element, {{u"timestamp", FormatTimeStamp(parameter->GetTimeStamp())},
                                {u"parameterType", GetParameterTypeName(parameter->GetParameterType())}});
        if (primitive) {
            // Present only when it applies, unlike the flags above, which are written as 0 or 1. A
            // reader has to take its absence as no.
            if (primitive->IsRefreshing() && dataSet.IsOnlineDataSet())
                element.setAttribute(u"refreshing", u"1");
            element.setAttribute(u"visible", Flag(primitive->IsVisible()));
            // This step can throw when the parameter's class does not fit its value type; the
            // element is then lost with all the attributes set so far.
            AddTypeDetails(element, *primitive);
        }
        return element;
    });
}

// The age must exceed the limit: with a limit of 60 an age of 60 still passes and 61 does not.
// Parameters that are not uploadable, and those outside the online data set, never become too old.
bool CParameterDescriptionBuilder::IsTooOld(const CParameterBase& parameter) const {
    return parameter.IsUploadable() && parameter.GetDataSet().IsOnlineDataSet() &&
           parameter.GetAge() > m_maximumValueAge;
}

void CParameterDescriptionBuilder::AddTypeDetails(IXMLDOMNode& element,
                                                  const CPrimitiveParameter& parameter) const {
    const ValueTypeDescription& type = DescribeValueType(parameter.GetValueType());
    // Written before the choice by family, so that dates, times and unknown types carry it too.
    element.setAttribute(u"valueType", type.name);
    switch (type.family) {
    case ValueFamily::Number:
        // The casts to references throw std::bad_cast when the parameter's class is not the one
        // its family demands. The table of value types and the parameter classes therefore have to
        // agree.
        return AddRange(element, dynamic_cast<const CNumericParameter&>(parameter));
    case ValueFamily::Enumeration:
        return AddChoices(element, dynamic_cast<const CEnumParameter&>(parameter));
    case ValueFamily::BitEnumeration:
        return AddBits(element, dynamic_cast<const CBitEnumParameter&>(parameter));
    case ValueFamily::PackedAscii:
    case ValueFamily::Ascii:
        return element.setAttribute(
            u"stringLength",
            CConversions::uint_to_string(dynamic_cast<const CStringParameter&>(parameter).GetLength()));
    case ValueFamily::Date: // Its value text is year-month-day already.
    case ValueFamily::Time:
        return;
    // A derived builder adds what its own types need here; the default adds nothing.
    case ValueFamily::FieldbusText:
    case ValueFamily::Other:
        return AddCustomAttributes(element, parameter);
    }
}

std::u16string CParameterDescriptionBuilder::GetTypedParameterDescription(const IVirtualMemory& dataSet,
                                                                          int32_t id,
                                                                          DescriptionKind& kind) const {
    // The kind is set before the description is built, so it holds even if that fails. The test
    // for the id guards the dereference. An unknown id gives None, and the text is then
    // EmptyControlData.
    kind =
        dataSet.ContainsParameter(id) ? GetDescriptionKind(*dataSet.GetParameter(id)) : DescriptionKind::None;
    return GetParameterDescription(dataSet, id, Editable::Yes);
}

DescriptionKind CParameterDescriptionBuilder::GetDescriptionKind(CParameterBase& parameter) const {
    const CPrimitiveParameter* primitive = AsPrimitiveParameter(&parameter);
    // The comparison relies on the order of the enumerators: each kind after StandardCollection is
    // Custom, and StandardCollection and those before it give None. A new enumerator has to be
    // placed accordingly.
    if (!primitive)
        return parameter.GetParameterType() > ParameterKind::StandardCollection ? DescriptionKind::Custom
                                                                                : DescriptionKind::None;
    // This choice mirrors the one in AddTypeDetails. A new family needs a case in both, or the
    // kind of control and the attributes written for it no longer match.
    switch (DescribeValueType(primitive->GetValueType()).family) {
    case ValueFamily::Number:
        return DescriptionKind::Numeric;
    case ValueFamily::Enumeration:
        return DescriptionKind::Enumeration;
    case ValueFamily::BitEnumeration:
        return DescriptionKind::BitEnumeration;
    case ValueFamily::PackedAscii:
    case ValueFamily::Ascii:
        return DescriptionKind::String;
    case ValueFamily::Date:
    case ValueFamily::Time:
        return DescriptionKind::DateOrTime;
    case ValueFamily::FieldbusText:
    case ValueFamily::Other:
        break;
    }
    return GetCustomDescriptionKind(*primitive);
}
