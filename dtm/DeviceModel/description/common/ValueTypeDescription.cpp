/*
 * Looks up a value type's name and family in one constant table keyed by the type's numeric code,
 * so that the code writing documents can branch on a family instead of on single types. A code
 * that the table does not list gets a shared fallback entry of the family Other. A second function
 * narrows a parameter to its primitive class, which is where its value type can be asked for.
 */
#include "dtm/DeviceModel/description/common/ValueTypeDescription.h"

#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"

#include <algorithm>

namespace {

using enum ValueFamily;

// clang-format off
constexpr ValueTypeDescription ValueTypes[] = {
    {10, u"EUInt8", Number}, {11, u"EUInt16", Number}, {12, u"EUInt24", Number}, {13, u"EUInt32", Number},
    {14, u"EUInt40", Other}, {15, u"EUInt48", Other},  {16, u"EUInt56", Other},  {17, u"EUInt64", Other},
    {18, u"EInt8", Number},  {19, u"EInt16", Number},  {20, u"EInt24", Number},  {21, u"EInt32", Number},
    {22, u"EInt40", Other},  {23, u"EInt48", Other},   {24, u"EInt56", Other},   {25, u"EInt64", Other},
    {50, u"EFloat", Number}, {51, u"EDouble", Number},

    {60, u"EEnum8", Enumeration},        {61, u"EEnum16", Enumeration},
    {62, u"EEnum24", Enumeration},       {63, u"EEnum32", Enumeration},
    {70, u"EBitEnum8", BitEnumeration},  {71, u"EBitEnum16", BitEnumeration},
    {72, u"EBitEnum24", BitEnumeration}, {73, u"EBitEnum32", BitEnumeration},
    {80, u"EPackedAscii", PackedAscii},  {81, u"EAscii", Ascii},
    {90, u"EDate", Date},                {91, u"ETime", Time},

    {100, u"EFFOctet", FieldbusText},       {101, u"EFFBitString", FieldbusText},
    {102, u"EFFVisible", FieldbusText},     {103, u"EFFTimeValue", FieldbusText},
    {104, u"EFFDateAndTime", FieldbusText}, {105, u"EFFDuration", FieldbusText},
    {106, u"EFFValueArray", Other},         {110, u"EBoolean", Other},
};
// clang-format on

constexpr ValueTypeDescription UnknownType{0, u"EUnknownValueType", Other};

} // namespace

const ValueTypeDescription& DescribeValueType(ValueType type) {
    // The result refers to static data and stays valid. Code 61 gives EEnum16 of the family
    // Enumeration, while 30 stands nowhere in the table and gives UnknownType.
    const auto* found =
        std::ranges::find(ValueTypes, static_cast<uint8_t>(type), &ValueTypeDescription::code);
    return found == std::end(ValueTypes) ? UnknownType : *found;
}

CPrimitiveParameter* AsPrimitiveParameter(CParameterBase* parameter) {
    // The kind is compared first because static_cast checks nothing itself.
    return parameter && parameter->GetParameterType() == ParameterKind::Primitive
               ? static_cast<CPrimitiveParameter*>(parameter)
               : nullptr;
}
