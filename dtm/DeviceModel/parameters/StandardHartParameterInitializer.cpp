#include "dtm/DeviceModel/parameters/StandardHartParameterInitializer.h"

#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/DeviceModel/parameters/ParameterFactory.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"

namespace {
constexpr uint32_t TagLength = 8;

constexpr CPossibleEnumValue PollingAddresses[] = {
    {0, u"DIGIT_0"},   {1, u"DIGIT_1"},   {2, u"DIGIT_2"},   {3, u"DIGIT_3"},
    {4, u"DIGIT_4"},   {5, u"DIGIT_5"},   {6, u"DIGIT_6"},   {7, u"DIGIT_7"},
    {8, u"DIGIT_8"},   {9, u"DIGIT_9"},   {10, u"DIGIT_10"}, {11, u"DIGIT_11"},
    {12, u"DIGIT_12"}, {13, u"DIGIT_13"}, {14, u"DIGIT_14"}, {15, u"DIGIT_15"},
};

/// The single bits: a status with several of them set matches no entry.
constexpr CPossibleEnumValue DeviceStatusBits[] = {
    {0, u"Success"},
    {1, u"PV_out_of_limits"},
    {2, u"Non_PV_out_of_limits"},
    {4, u"PV_analog_output_saturated"},
    {8, u"PV_analog_output_fixed"},
    {16, u"more_status_available"},
    {32, u"cold_start"},
    {64, u"configuration_changed"},
    {128, u"device_malfunction"},
};

void Describe(CPrimitiveParameter& parameter, std::u16string_view label, std::u16string_view help,
              AccessMode access) {
    parameter.SetLabel(label);
    parameter.SetHelp(help);
    parameter.SetAccessMode(access);
}
} // namespace

void CStandardHartParameterInitializer::Initialize() {
    CParameterFactory factory(m_dataSet, m_commonServices);

    CEnumParameter& address =
        *factory.CreateEnumParameter(PollingAddressParameter, u"polling_address", ValueType::Enum8);
    address.SetPossibleValues(PollingAddresses);
    Describe(address, u"STANDARD_HART_ADDRESS_LABEL", u"STANDARD_HART_ADDRESS_HELP", AccessMode::ReadWrite);

    Describe(*factory.CreateStringParameter(TagParameter, u"tag", ValueType::PackedAscii, TagLength),
             u"STANDARD_HART_TAG_LABEL", u"STANDARD_HART_TAG_HELP", AccessMode::ReadWrite);

    CEnumParameter& status =
        *factory.CreateEnumParameter(DeviceStatusParameter, u"device_status", ValueType::Enum8);
    status.SetPossibleValues(DeviceStatusBits);
    Describe(status, u"STANDARD_HART_DEVICE_STATUS_LABEL", u"FIELD_DEVICE_STATUS_HELP", AccessMode::ReadOnly);
}
