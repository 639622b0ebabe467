// For single parameters: the order of writing, the pause after it, and the dependents to read again.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterId.h"

#include <initializer_list>

namespace Transmitter {

struct TransferRule {
    ParameterId id;
    /// Downloads write the parameters of turn 1 first, then those of turn 2 and so on, and last all that have
    /// none.
    int32_t turn = 0;
    /// The time that the device needs after the write.
    int32_t waitMilliseconds = 0;
    /// The device changes these when the parameter is written, so they are read again.
    std::initializer_list<ParameterId> readAgain = {};
    /// Another mode may bring it into sight, or another value be derived from it.
    bool readWhenHidden = false;
};

/// Ascending by id.
inline constexpr TransferRule TransferRules[] = {
    {.id = polling_address, .readAgain = {xmtr_specific_status_0, xmtr_specific_status_1}},
    {.id = primary_units,
     .turn = 2,
     .waitMilliseconds = 1000,
     .readAgain = {primary_value, primary_efac_value, primary_eoff_value, sensor_units,
                   primary_upper_range_limit, primary_lower_range_limit, primary_upper_range_value,
                   primary_lower_range_value, hrl_upper_trim_point}},
    {.id = varPVRangeUnits,
     .readAgain = {primary_upper_range_value, primary_lower_range_value, hrl_upper_trim_point,
                   hrl_lower_trim_point}},
    {.id = sensor_units,
     .readAgain = {primary_upper_range_limit, primary_lower_range_limit, primary_upper_range_value,
                   primary_lower_range_value, primary_minimum_span}},
    {.id = primary_value,
     .readAgain = {primary_upper_range_value, xmtr_specific_status_0, xmtr_specific_status_1}},
    {.id = primary_output_transfer_function,
     .turn = 1,
     .waitMilliseconds = 500,
     .readAgain = {primary_units, primary_upper_range_limit, primary_upper_range_value}},
    {.id = varPVUserSqrtValue, .turn = 1, .readWhenHidden = true},
    {.id = primary_upper_range_value,
     .turn = 1,
     .waitMilliseconds = 500,
     .readAgain = {analog_value, primary_efac_value, xmtr_specific_status_0, xmtr_specific_status_1,
                   primary_value}},
    {.id = primary_lower_range_value,
     .turn = 1,
     .waitMilliseconds = 500,
     .readAgain = {analog_value, primary_eoff_value, xmtr_specific_status_0, xmtr_specific_status_1}},
    {.id = primary_damping_value, .turn = 1, .waitMilliseconds = 500},
    {.id = primary_efac_value, .turn = 5, .readAgain = {primary_upper_range_value}},
    {.id = primary_eoff_value,
     .turn = 5,
     .waitMilliseconds = 500,
     .readAgain = {xmtr_specific_status_0, xmtr_specific_status_1}},
    {.id = secondary_units,
     .turn = 4,
     .waitMilliseconds = 1000,
     .readAgain = {secondary_value, secondary_efac_value, secondary_eoff_value, sensor_units,
                   varPVRangeUnits}},
    {.id = secondary_output_transfer_function,
     .turn = 3,
     .waitMilliseconds = 500,
     .readAgain = {secondary_units}},
    {.id = varSVUserSqrtValue, .turn = 1, .readWhenHidden = true},
    {.id = secondary_efac_value, .turn = 6},
    {.id = secondary_eoff_value, .turn = 6, .waitMilliseconds = 500},
    {.id = hrl_upper_trim_point, .readWhenHidden = true},
    {.id = analog_alarm_code, .turn = 1},
    {.id = external_zero_code, .waitMilliseconds = 500},
    {.id = sensor_temp_units, .readAgain = {sensor_temp_value}},
    {.id = electr_temp_units, .readAgain = {electr_temp_value}},
    {.id = modelcode, .turn = 1},
    {.id = M1_Display, .readWhenHidden = true},
};

} // namespace Transmitter
