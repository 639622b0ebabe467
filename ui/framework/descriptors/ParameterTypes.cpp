/*
 * Translates the type names found in a description into enumerators. Both public functions search
 * a constant table through the same template, which lowers the case of the name and throws when no
 * row matches. ParameterDescriptor.cpp calls them with a fallback, so there an unknown name
 * becomes Unknown or Unspecified.
 */
#include "ui/framework/descriptors/ParameterTypes.h"

#include "dtm/base/StringUtilities.h"

#include <algorithm>
#include <stdexcept>

namespace {
// One row of a table; the name views a string literal, so it stays valid for the whole run.
template <class Type>
struct NamedType {
    std::u16string_view name;
    Type type;
};

// Names must be in lower case here, because Find lowers only the name it is given: "eUInt8"
// becomes "euint8" and gives UInt8, but a row spelled "eUInt8" would never match.
constexpr NamedType<EValueType> VALUE_TYPES[] = {
    {u"eunknownvaluetype", EValueType::Unknown},
    {u"euint8", EValueType::UInt8},
    {u"euint16", EValueType::UInt16},
    {u"euint24", EValueType::UInt24},
    {u"euint32", EValueType::UInt32},
    {u"eint8", EValueType::Int8},
    {u"eint16", EValueType::Int16},
    {u"eint24", EValueType::Int24},
    {u"eint32", EValueType::Int32},
    {u"efloat", EValueType::Float},
    {u"edouble", EValueType::Double},
    {u"eenum8", EValueType::Enum8},
    {u"eenum16", EValueType::Enum16},
    {u"eenum24", EValueType::Enum24},
    {u"eenum32", EValueType::Enum32},
    {u"ebitenum8", EValueType::BitEnum8},
    {u"ebitenum16", EValueType::BitEnum16},
    {u"ebitenum24", EValueType::BitEnum24},
    {u"ebitenum32", EValueType::BitEnum32},
    {u"epackedascii", EValueType::PackedAscii},
    {u"eascii", EValueType::Ascii},
    {u"edate", EValueType::Date},
    {u"etime", EValueType::Time},
    {u"effoctet", EValueType::FFOctet},
    {u"effbitstring", EValueType::FFBitString},
    {u"effvisible", EValueType::FFVisible},
    {u"efftimevalue", EValueType::FFTimeValue},
    {u"effdateandtime", EValueType::FFDateAndTime},
    {u"effduration", EValueType::FFDuration},
    {u"effvaluearray", EValueType::FFValueArray},
    {u"eboolean", EValueType::Boolean},
};

constexpr NamedType<eParameterType> PARAMETER_TYPES[] = {
    {u"eunspecifiedparametertype", eParameterType::Unspecified},
    {u"eprimitive", eParameterType::Primitive},
    {u"ereferencearray", eParameterType::ReferenceArray},
    {u"evaluestruct", eParameterType::ValueStruct},
    {u"ereferencestruct", eParameterType::ReferenceStruct},
};

// Takes the table as a reference to an array, so its length is deduced and a new row needs no
// other change.
template <class Type, size_t Count>
Type Find(const NamedType<Type> (&table)[Count], std::u16string_view name, const char* failure) {
    const auto* row = std::ranges::find(table, CStringUtilities::ToLower(name), &NamedType<Type>::name);
    // An empty name has no row either and throws too, unlike "eunknownvaluetype", which is a
    // regular match for Unknown.
    if (row == std::end(table))
        throw std::runtime_error(failure);
    return row->type;
}
} // namespace

EValueType StringToValueType(std::u16string_view name) {
    return Find(VALUE_TYPES, name, "Can't convert the passed string to EValueType");
}

eParameterType StringToParameterType(std::u16string_view name) {
    return Find(PARAMETER_TYPES, name, "Can't convert the passed string to eParameterType");
}
