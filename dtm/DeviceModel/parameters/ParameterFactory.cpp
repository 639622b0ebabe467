#include "dtm/DeviceModel/parameters/ParameterFactory.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/parameters/BitEnumParameter.h"
#include "dtm/DeviceModel/parameters/DateParameter.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/HARTIndexArray.h"
#include "dtm/DeviceModel/parameters/IndexParameter.h"
#include "dtm/DeviceModel/parameters/StandardCollectionParameter.h"
#include "dtm/DeviceModel/parameters/StringAsciiParameter.h"
#include "dtm/DeviceModel/parameters/StringPackedAsciiParameter.h"

namespace {
bool IsOneOf(ValueType type, ValueType first, ValueType last) { return first <= type && type <= last; }

bool IsNumber(ValueType type) {
    return IsOneOf(type, ValueType::UInt8, ValueType::UInt32) ||
           IsOneOf(type, ValueType::Int8, ValueType::Int32) || IsFloatingType(type);
}
} // namespace

template <class Parameter, class... Arguments>
Parameter* CParameterFactory::Create(int32_t id, std::u16string_view name, Arguments... arguments) {
    auto parameter = std::make_unique<Parameter>(arguments..., m_dataSet, id, name);
    Parameter* created = parameter.get();
    m_dataSet.AddParameter(std::move(parameter));
    if (m_commonServices && !name.empty())
        m_commonServices->GetLookupService().RegisterName(id, name);
    return created;
}

CDateParameter* CParameterFactory::CreateDateParameter(int32_t id, std::u16string_view name) {
    auto* parameter = Create<CDateParameter>(id, name);
    parameter->ApplyDefaultValue();
    return parameter;
}

CStringParameter* CParameterFactory::CreateStringParameter(int32_t id, std::u16string_view name,
                                                           ValueType type, uint32_t length) {
    // A new string parameter has no default to apply.
    switch (type) {
    case ValueType::PackedAscii:
        return Create<CStringPackedAsciiParameter>(id, name, length);
    case ValueType::Ascii:
        return Create<CStringAsciiParameter>(id, name, length);
    default:
        return nullptr;
    }
}

CEnumParameter* CParameterFactory::CreateEnumParameter(int32_t id, std::u16string_view name, ValueType type) {
    return IsOneOf(type, ValueType::Enum8, ValueType::Enum32) ? Create<CEnumParameter>(id, name, type)
                                                              : nullptr;
}

CBitEnumParameter* CParameterFactory::CreateBitEnumParameter(int32_t id, std::u16string_view name,
                                                             ValueType type) {
    return IsOneOf(type, ValueType::BitEnum8, ValueType::BitEnum32)
               ? Create<CBitEnumParameter>(id, name, type)
               : nullptr;
}

CNumericParameter* CParameterFactory::CreateNumericParameter(int32_t id, std::u16string_view name,
                                                             ValueType type) {
    return IsNumber(type) ? Create<CNumericParameter>(id, name, type) : nullptr;
}

CNumericParameter* CParameterFactory::CreateNumericParameterWithDefault(int32_t id, std::u16string_view name,
                                                                        ValueType type,
                                                                        int32_t defaultValue) {
    auto* parameter = CreateNumericParameter(id, name, type);
    if (parameter) {
        parameter->SetDefaultValue(defaultValue);
        parameter->ApplyDefaultValue();
    }
    return parameter;
}

CNumericParameter* CParameterFactory::CreateRangedNumericParameter(int32_t id, std::u16string_view name,
                                                                   ValueType type, double minimum,
                                                                   double maximum) {
    auto* parameter = CreateNumericParameter(id, name, type);
    if (parameter)
        parameter->AddRangeValues(minimum, maximum);
    return parameter;
}

CNumericParameter* CParameterFactory::CreateScaledNumericParameter(int32_t id, std::u16string_view name,
                                                                   ValueType type, double minimum,
                                                                   double maximum, double scale) {
    auto* parameter = CreateRangedNumericParameter(id, name, type, minimum, maximum);
    if (parameter)
        parameter->SetScale(scale);
    return parameter;
}

CNumericParameter* CParameterFactory::CreateNumericParameterWithRange(int32_t id, std::u16string_view name,
                                                                      ValueType type, double minimum,
                                                                      double maximum, double scale,
                                                                      double defaultValue) {
    auto* parameter = CreateScaledNumericParameter(id, name, type, minimum, maximum, scale);
    if (parameter) {
        parameter->SetDefaultValue(defaultValue);
        parameter->ApplyDefaultValue();
    }
    return parameter;
}

CIndexParameter* CParameterFactory::CreateIndexParameter(int32_t id, std::u16string_view name,
                                                         uint32_t byteSize) {
    if (byteSize < 1 || byteSize > 4)
        return nullptr;
    const auto type = static_cast<ValueType>(static_cast<uint32_t>(ValueType::UInt8) + byteSize - 1);
    return Create<CIndexParameter>(id, name, type);
}

CHARTIndexArray* CParameterFactory::CreateHARTIndexArray(int32_t id, std::u16string_view name) {
    return Create<CHARTIndexArray>(id, name);
}

CStandardCollectionParameter* CParameterFactory::CreateStandardCollectionParameter(int32_t id,
                                                                                   std::u16string_view name) {
    return Create<CStandardCollectionParameter>(id, name);
}
