#include "dtm/DeviceModel/export/DtmVariable.h"

#include "dtm/DeviceModel/parameters/BitEnumParameter.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/documents/FdtTexts.h"

namespace {
IXMLDOMNode Add(const IXMLDOMNode& parent, std::u16string_view name) {
    return parent.appendChild(parent.ownerDocument().createElement(name));
}

void AddEntry(const IXMLDOMNode& parent, std::u16string_view index, std::u16string_view name) {
    IXMLDOMNode entry = Add(parent, u"fdt:EnumeratorEntry");
    entry.setAttribute(u"index", index);
    entry.setAttribute(u"name", name);
}

void AddNumber(const IXMLDOMNode& parent, std::u16string_view number) {
    Add(parent, u"fdt:NumberData").setAttribute(u"number", number);
}

/// The families of value types, by how a variable shows them.
enum class Form { None, Number, Enumeration, BitEnumeration, Text, Time };

Form FormOf(ValueType type) {
    if (IsNumericType(type))
        return Form::Number;
    switch (type) {
    case ValueType::Enum8:
        return Form::Enumeration;
    case ValueType::BitEnum8:
    case ValueType::BitEnum16:
    case ValueType::BitEnum32:
        return Form::BitEnumeration;
    case ValueType::PackedAscii:
    case ValueType::Ascii:
        return Form::Text;
    case ValueType::Date:
        return Form::Time;
    default:
        return Form::None;
    }
}

/// Integers are Int here, the unsigned ones too.
DataType DataTypeOf(ValueType type) {
    switch (type) {
    case ValueType::Float:
        return DataType::Float;
    case ValueType::Double:
        return DataType::Double;
    case ValueType::PackedAscii:
        return DataType::PackedAscii;
    case ValueType::Ascii:
        return DataType::Ascii;
    case ValueType::Date:
        return DataType::Date;
    case ValueType::Enum8:
        return DataType::Enumerator;
    default:
        return IsNumericType(type) ? DataType::Int : DataType::BitEnumerator;
    }
}

void WriteRanges(const IXMLDOMNode& variable, const CNumericParameter& parameter) {
    IXMLDOMNode ranges;
    for (const CNumericRange& range : parameter.GetRanges()) {
        if (range == CNumericRange{})
            continue;
        if (!ranges)
            ranges = Add(variable, u"fdt:Ranges");
        const IXMLDOMNode element = Add(ranges, u"fdt:Range");
        AddNumber(Add(element, u"fdt:LowerRange"), parameter.GetMinimumText(range));
        AddNumber(Add(element, u"fdt:UpperRange"), parameter.GetMaximumText(range));
    }
}

void WriteNumber(IXMLDOMNode variable, const IXMLDOMNode& variant, const CNumericParameter& parameter) {
    std::u16string error;
    const bool valid = parameter.CheckValue(error);
    AddNumber(variant, valid ? parameter.GetEngineeringValue() : u"0");
    if (!valid)
        variable.setAttribute(u"statusFlag", u"invalid");
    WriteRanges(variable, parameter);
}

/// The current value and the choices. Enumerations carry texts in the user's language, bit enumerations text
/// keys.
void WriteChoices(const IXMLDOMNode& variant, const CCodedParameter& parameter) {
    const bool bits = FormOf(parameter.GetValueType()) == Form::BitEnumeration;
    const auto name = [&](uint32_t value) {
        const std::u16string_view key = parameter.GetEnumText(value);
        return bits ? std::u16string(key) : GetLanguageSupport().GetText(key);
    };
    const IXMLDOMNode choice = Add(variant, bits ? u"fdt:BitEnumeratorVariable" : u"fdt:EnumeratorVariable");
    AddEntry(Add(choice, bits ? u"fdt:BitVariable" : u"fdt:Variable"), parameter.GetEngineeringValue(),
             name(parameter.GetValue()));
    const IXMLDOMNode entries = Add(choice, u"fdt:EnumeratorEntries");
    for (const CPossibleEnumValue& entry : parameter.GetPossibleValues())
        AddEntry(entries, CConversions::uint_to_string(entry.value), name(entry.value));
}

void WriteValue(const IXMLDOMNode& variable, IXMLDOMNode variant, const CPrimitiveParameter& parameter) {
    const ValueType type = parameter.GetValueType();
    switch (FormOf(type)) {
    case Form::Number:
        WriteNumber(variable, variant, dynamic_cast<const CNumericParameter&>(parameter));
        break;
    case Form::Enumeration:
    case Form::BitEnumeration:
        WriteChoices(variant, dynamic_cast<const CCodedParameter&>(parameter));
        break;
    case Form::Text:
        Add(variant, u"fdt:StringData").setAttribute(u"string", parameter.GetEngineeringValue());
        break;
    case Form::Time:
        Add(variant, u"fdt:TimeData").setAttribute(u"time", parameter.GetEngineeringValue());
        break;
    case Form::None:
        break;
    }
    variant.setAttribute(u"dataType", DataTypeToString(DataTypeOf(type)));
    variant.setAttribute(u"byteLength", CConversions::uint_to_string(parameter.GetRawSize()));
}

void WriteUnit(const IXMLDOMNode& variable, std::u16string_view unit) {
    if (!unit.empty())
        AddEntry(Add(Add(Add(variable, u"fdt:Unit"), u"fdt:EnumeratorVariable"), u"fdt:Variable"), u"1",
                 unit);
}
} // namespace

void WriteDtmVariable(const IXMLDOMNode& variables, CParameterBase& parameter) {
    const auto* primitive = dynamic_cast<const CPrimitiveParameter*>(&parameter);
    if (!primitive || FormOf(primitive->GetValueType()) == Form::None)
        return;
    IXMLDOMNode variable = Add(variables, u"fdt:DtmVariable");
    variable.setAttribute(u"name", parameter.GetName());
    const IXMLDOMNode variant = Add(Add(variable, u"fdt:Value"), u"fdt:Variant");
    WriteUnit(variable, parameter.GetUnitText());
    WriteValue(variable, variant, *primitive);

    IXMLDOMNode status = Add(variable, u"fdt:StatusInformation");
    status.setAttribute(u"readAccess", u"1");
    status.setAttribute(u"writeAccess", u"0");
    AddEntry(status, u"0", {});
}

std::optional<std::u16string> ReadDtmVariable(const IXMLDOMNode& variable,
                                              const CPrimitiveParameter& parameter) {
    const auto read = [&](std::u16string_view element, std::u16string_view attribute) {
        return CXMLUtilities::GetAttributeValue(
            variable, u"./fdt:Value/fdt:Variant/" + std::u16string(element), attribute, Required::Yes);
    };
    switch (FormOf(parameter.GetValueType())) {
    case Form::Number:
        return read(u"fdt:NumberData", u"number");
    case Form::Enumeration:
        return read(u"fdt:EnumeratorVariable/fdt:Variable/fdt:EnumeratorEntry", u"index");
    case Form::BitEnumeration:
        return read(u"fdt:BitEnumeratorVariable/fdt:BitVariable/fdt:EnumeratorEntry", u"index");
    case Form::Text:
        return read(u"fdt:StringData", u"string");
    case Form::Time:
        return read(u"fdt:TimeData", u"time");
    case Form::None:
        break;
    }
    return std::nullopt;
}

std::u16string_view CaptionOfRefusal(const CPrimitiveParameter& parameter) {
    switch (FormOf(parameter.GetValueType())) {
    case Form::Number:
        return u"Error setting numeric parameter";
    case Form::Enumeration:
        return u"Error setting enum parameter";
    case Form::BitEnumeration:
        return u"Error setting bit enum parameter";
    case Form::Text:
        return u"Error setting string parameter";
    case Form::Time:
        return u"Error setting date parameter";
    case Form::None:
        break;
    }
    return {};
}
