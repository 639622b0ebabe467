// Which parameters belong together, and how commands address them.
#pragma once

#include "dtm/DeviceModel/parameters/HARTIndexArray.h"
#include "dtm/DeviceModel/parameters/StandardCollectionParameter.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"

namespace Transmitter {

/// The member ids, which mean the same in every measure.
enum MeasureMember : int32_t {
    Units,
    Value,
    PercentOfRange,
    LimitUnits,
    UpperLimit,
    LowerLimit,
    MinimumSpan,
    TransferFunction,
    RangeUnits,
    UpperRangeValue,
    LowerRangeValue,
    Offset,
    Factor,
    Damping,
    SerialNumber,
    LoopCurrent,
    AlarmCode,
    ExternalZero,
    TemperatureFailure,
    UpperTrimPoint,
    LowerTrimPoint,
};

/// A variable that lacks a value refers to one of the two dummies instead.
inline constexpr CCollectionMember PrimaryMeasure[] = {
    {Units, primary_units},
    {Value, primary_value},
    {PercentOfRange, primary_percent_range},
    {LimitUnits, sensor_units},
    {UpperLimit, primary_upper_range_limit},
    {LowerLimit, primary_lower_range_limit},
    {MinimumSpan, primary_minimum_span},
    {TransferFunction, primary_output_transfer_function},
    {RangeUnits, varPVRangeUnits},
    {UpperRangeValue, primary_upper_range_value},
    {LowerRangeValue, primary_lower_range_value},
    {Offset, primary_eoff_value},
    {Factor, primary_efac_value},
    {Damping, primary_damping_value},
    {SerialNumber, sensor_serial_number},
    {LoopCurrent, analog_value},
    {AlarmCode, analog_alarm_code},
    {ExternalZero, external_zero_code},
    {TemperatureFailure, temp_fail_code},
    {UpperTrimPoint, hrl_upper_trim_point},
    {LowerTrimPoint, hrl_lower_trim_point},
};

inline constexpr CCollectionMember SecondaryMeasure[] = {
    {Units, secondary_units},        {Value, secondary_value},
    {PercentOfRange, dummy_float},   {LimitUnits, secondary_units},
    {UpperLimit, dummy_float},       {LowerLimit, dummy_float},
    {MinimumSpan, dummy_float},      {TransferFunction, secondary_output_transfer_function},
    {RangeUnits, secondary_units},   {UpperRangeValue, dummy_float},
    {LowerRangeValue, dummy_float},  {Offset, secondary_eoff_value},
    {Factor, secondary_efac_value},  {Damping, dummy_float},
    {SerialNumber, dummy_int},       {LoopCurrent, dummy_float},
    {AlarmCode, dummy_int},          {ExternalZero, dummy_int},
    {TemperatureFailure, dummy_int}, {UpperTrimPoint, dummy_float},
    {LowerTrimPoint, dummy_float},
};

inline constexpr CCollectionMember SensorTemperatureMeasure[] = {
    {Units, sensor_temp_units},      {Value, sensor_temp_value},     {PercentOfRange, dummy_float},
    {LimitUnits, dummy_int},         {UpperLimit, dummy_float},      {LowerLimit, dummy_float},
    {MinimumSpan, dummy_float},      {TransferFunction, dummy_int},  {RangeUnits, dummy_int},
    {UpperRangeValue, dummy_float},  {LowerRangeValue, dummy_float}, {Offset, dummy_float},
    {Factor, dummy_float},           {Damping, dummy_float},         {SerialNumber, dummy_int},
    {LoopCurrent, dummy_float},      {AlarmCode, dummy_int},         {ExternalZero, dummy_int},
    {TemperatureFailure, dummy_int}, {UpperTrimPoint, dummy_float},  {LowerTrimPoint, dummy_float},
};

inline constexpr CCollectionMember ElectronicsTemperatureMeasure[] = {
    {Units, electr_temp_units},     {Value, electr_temp_value},      {PercentOfRange, dummy_float},
    {LimitUnits, dummy_int},        {UpperLimit, dummy_float},       {LowerLimit, dummy_float},
    {MinimumSpan, dummy_float},     {TransferFunction, dummy_int},   {RangeUnits, dummy_int},
    {UpperRangeValue, dummy_float}, {LowerRangeValue, dummy_float},  {Damping, dummy_float},
    {SerialNumber, dummy_int},      {LoopCurrent, dummy_float},      {AlarmCode, dummy_int},
    {ExternalZero, dummy_int},      {TemperatureFailure, dummy_int}, {UpperTrimPoint, dummy_float},
    {LowerTrimPoint, dummy_float},
};

inline constexpr CArrayElement DynamicVariables[] = {
    {1, primary_measure},
    {2, secondary_measure},
    {3, hrl_sensor_temperature},
    {4, hrl_electronics_temperature},
};

inline constexpr CArrayElement TransmitterVariables[] = {
    {0, primary_measure},
    {1, secondary_measure},
    {2, hrl_sensor_temperature},
    {3, hrl_electronics_temperature},
};

/// The parameters that affect the loop current when they are changed.
inline constexpr CArrayElement LoopWarningVariables[] = {
    {0, polling_address},
    {1, tag},
    {2, primary_units},
    {3, primary_upper_range_value},
    {4, primary_lower_range_value},
    {5, primary_efac_value},
    {6, primary_eoff_value},
    {7, primary_damping_value},
    {8, primary_output_transfer_function},
    {9, secondary_units},
    {10, secondary_efac_value},
    {11, secondary_eoff_value},
    {12, secondary_output_transfer_function},
    {13, response_preambles},
    {14, temp_fail_code},
    {15, analog_alarm_code},
};

struct MeasureRow {
    ParameterId id;
    std::u16string_view name;
    std::span<const CCollectionMember> members;
};

/// Indexed by the device variable code that commands use, from 0.
inline constexpr MeasureRow Measures[] = {
    {PARAMETER(primary_measure), .members = PrimaryMeasure},
    {PARAMETER(secondary_measure), .members = SecondaryMeasure},
    {PARAMETER(hrl_sensor_temperature), .members = SensorTemperatureMeasure},
    {PARAMETER(hrl_electronics_temperature), .members = ElectronicsTemperatureMeasure},
};

struct ArrayRow {
    ParameterId id;
    std::u16string_view name;
    std::span<const CArrayElement> elements;
};

inline constexpr ArrayRow Arrays[] = {
    {PARAMETER(dynamic_variables), .elements = DynamicVariables},
    {PARAMETER(transmitter_variables), .elements = TransmitterVariables},
    {PARAMETER(loop_warning_variables), .elements = LoopWarningVariables},
};

} // namespace Transmitter
