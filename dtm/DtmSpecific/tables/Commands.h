// The transmitter's HART commands: what is sent, what comes back, and the codes it may answer with.
#pragma once

#include "dtm/DtmSpecific/tables/CommandRow.h"
#include "dtm/DtmSpecific/tables/ResponseCodes.h"

namespace Transmitter {

/// Ascending by number. Items are in the order of the bytes.
inline constexpr CommandRow Commands[] = {
    // Read unique identifier.
    {.number = 0,
     .transactions = {{.reply = {Byte(254), manufacturer_id, device_type, request_preambles,
                                 universal_revision, transmitter_revision, software_revision,
                                 Bits(hardware_revision, 0xF8), Bits(physical_signaling_code, 0x07),
                                 device_flags, device_id}}},
     .responseCodes = {Success, DeviceSpecificError, AccessRestricted}},
    // Read primary variable.
    {.number = 1,
     .transactions = {{.reply = {primary_units, primary_value}}},
     .responseCodes = {Success, DeviceSpecificError, UpdateFailure, AccessRestricted}},
    // Read loop current and percent of range.
    {.number = 2,
     .transactions = {{.reply = {analog_value, primary_percent_range}}},
     .responseCodes = {Success, DeviceSpecificError, UpdateFailure, AccessRestricted}},
    // Read dynamic variables and loop current.
    {.number = 3,
     .transactions = {{.reply = {analog_value, primary_units, primary_value, secondary_units, secondary_value,
                                 sensor_temp_units, sensor_temp_value, electr_temp_units,
                                 electr_temp_value}}},
     .responseCodes = {Success, DeviceSpecificError, UpdateFailure, AccessRestricted}},
    // Write polling address.
    {.number = 6,
     .transactions = {{.request = {polling_address}, .reply = {polling_address}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       AccessRestricted}},
    // Read unique identifier associated with tag.
    {.number = 11,
     .transactions = {{.request = {tag},
                       .reply = {Byte(254), manufacturer_id, device_type, request_preambles,
                                 universal_revision, transmitter_revision, software_revision,
                                 Bits(hardware_revision, 0xF8), Bits(physical_signaling_code, 0x07),
                                 device_flags, device_id}}},
     .responseCodes = {Success, TooFewDataBytes, DeviceSpecificError, AccessRestricted}},
    // Read message.
    {.number = 12,
     .transactions = {{.reply = {message}}},
     .responseCodes = {Success, DeviceSpecificError, AccessRestricted}},
    // Read tag, descriptor, date.
    {.number = 13,
     .transactions = {{.reply = {tag, descriptor, date}}},
     .responseCodes = {Success, DeviceSpecificError, AccessRestricted}},
    // Read primary variable transducer information.
    {.number = 14,
     .transactions = {{.reply = {sensor_serial_number, sensor_units, primary_upper_range_limit,
                                 primary_lower_range_limit, primary_minimum_span}}},
     .responseCodes = {Success, DeviceSpecificError, AccessRestricted}},
    // Read device information.
    {.number = 15,
     .transactions = {{.reply = {analog_alarm_code, primary_output_transfer_function, varPVRangeUnits,
                                 primary_upper_range_value, primary_lower_range_value, primary_damping_value,
                                 write_protect, private_label_distributor}}},
     .responseCodes = {Success, DeviceSpecificError, AccessRestricted}},
    // Read final assembly number.
    {.number = 16,
     .transactions = {{.reply = {final_assembly_number}}},
     .responseCodes = {Success, DeviceSpecificError, AccessRestricted}},
    // Write message.
    {.number = 17,
     .transactions = {{.request = {message}, .reply = {message}}},
     .responseCodes = {Success, TooFewDataBytes, DeviceSpecificError, WriteProtected, AccessRestricted}},
    // Write tag, descriptor, date.
    {.number = 18,
     .transactions = {{.request = {tag, descriptor, date}, .reply = {tag, descriptor, date}}},
     .responseCodes = {Success, TooFewDataBytes, DeviceSpecificError, WriteProtected, AccessRestricted}},
    // Write final assembly number.
    {.number = 19,
     .transactions = {{.request = {final_assembly_number}, .reply = {final_assembly_number}}},
     .responseCodes = {Success, TooFewDataBytes, DeviceSpecificError, WriteProtected, AccessRestricted}},
    // Write primary variable damping value.
    {.number = 34,
     .transactions = {{.request = {primary_damping_value}, .reply = {primary_damping_value}}},
     .responseCodes = {Success, ValueTooLarge, ValueTooSmall, TooFewDataBytes, DeviceSpecificError,
                       WriteProtected, SetToNearestValue, AccessRestricted}},
    // Write primary variable range values.
    {.number = 35,
     .transactions = {{.request = {varPVRangeUnits, primary_upper_range_value, primary_lower_range_value},
                       .reply = {varPVRangeUnits, primary_upper_range_value, primary_lower_range_value}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       LowerRangeValueTooHigh, LowerRangeValueTooLow, UpperRangeValueTooHigh,
                       UpperRangeValueTooLow, RangeValuesOutOfLimits, SpanTooSmall, AccessRestricted,
                       InvalidSpan}},
    // Reset configuration changed flag.
    {.number = 38,
     .transactions = {{}},
     .responseCodes = {Success, DeviceSpecificError, WriteProtected, AccessRestricted}},
    // Enter or exit fixed current mode.
    {.number = 40,
     .transactions = {{.request = {analog_value_Override}, .reply = {analog_value}}},
     .responseCodes = {Success, ValueTooLarge, ValueTooSmall, TooFewDataBytes, DeviceSpecificError,
                       WriteProtected, InMultidropMode, AccessRestricted}},
    // Perform device reset.
    {.number = 42, .transactions = {{}}, .responseCodes = {Success, DeviceSpecificError, AccessRestricted}},
    // Set primary variable zero.
    {.number = 43,
     .transactions = {{}},
     .responseCodes = {Success, DeviceSpecificError, WriteProtected, ProcessTooHigh, ProcessTooLow,
                       AccessRestricted}},
    // Write primary variable units.
    {.number = 44,
     .transactions = {{.request = {primary_units}, .reply = {primary_units}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       InvalidPrimaryUnits, AccessRestricted, DeviceBusy}},
    // Trim loop current zero.
    {.number = 45,
     .transactions = {{.request = {Reference_Meter}, .reply = {analog_value}}},
     .responseCodes = {Success, ValueTooLarge, ValueTooSmall, TooFewDataBytes, DeviceSpecificError,
                       WriteProtected, NotInProperCurrentMode, InMultidropMode, AccessRestricted}},
    // Trim loop current gain.
    {.number = 46,
     .transactions = {{.request = {Reference_Meter}, .reply = {analog_value}}},
     .responseCodes = {Success, ValueTooLarge, ValueTooSmall, TooFewDataBytes, DeviceSpecificError,
                       WriteProtected, NotInProperCurrentMode, InMultidropMode, AccessRestricted}},
    // Write primary variable transfer function.
    {.number = 47,
     .transactions = {{.request = {primary_output_transfer_function},
                       .reply = {primary_output_transfer_function}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       AccessRestricted}},
    // Read additional device status.
    {.number = 48,
     .transactions = {{.reply = {xmtr_specific_status_0, xmtr_specific_status_1, xmtr_specific_status_2,
                                 xmtr_specific_status_3, xmtr_specific_status_4, xmtr_specific_status_5,
                                 operating_mode_1, operating_mode_2, analog_output_saturated1,
                                 analog_output_saturated2, analog_output_saturated3, analog_output_fixed1,
                                 analog_output_fixed2, analog_output_fixed3, xmtr_specific_status_6,
                                 xmtr_specific_status_7}}},
     .responseCodes = {Success, DeviceSpecificError, UpdateInProgress, AccessRestricted}},
    // Write device variable units.
    {.number = 53,
     .transactions = {{.request = {transmitter_variable_code, SelectedVariable(Units)},
                       .reply = {transmitter_variable_code, SelectedVariable(Units)}}},
     .responseCodes = {Success, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       InvalidTransmitterVariable, InvalidUnits, AccessRestricted}},
    // Read device variable information.
    {.number = 54,
     .transactions = {{.request = {transmitter_variable_code},
                       .reply = {transmitter_variable_code, SelectedVariable(SerialNumber, 3),
                                 SelectedVariable(LimitUnits), SelectedVariable(UpperLimit),
                                 SelectedVariable(LowerLimit), SelectedVariable(Damping),
                                 SelectedVariable(MinimumSpan)}}},
     .responseCodes = {Success, InvalidVariable, TooFewDataBytes, DeviceSpecificError, AccessRestricted}},
    // Write number of response preambles.
    {.number = 59,
     .transactions = {{.request = {response_preambles}, .reply = {response_preambles}}},
     .responseCodes = {Success, ValueTooLarge, ValueTooSmall, TooFewDataBytes, DeviceSpecificError,
                       WriteProtected, AccessRestricted}},
    // Read all dynamic variables.
    {.number = 110,
     .transactions = {{.reply = {primary_units, primary_value, secondary_units, secondary_value,
                                 sensor_temp_units, sensor_temp_value, electr_temp_units,
                                 electr_temp_value}}},
     .responseCodes = {Success, DeviceSpecificError, UpdateFailure, AccessRestricted}},
    // Read the model code and the display, order the factory mode; each request ends with an access code.
    {.number = 127,
     .transactions = {{.request = {Byte(15), Byte(1), modelcodeparameternumber, AccessCodeA},
                       .reply = {IgnoreTwoBytes, modelcode}},
                      {.request = {Byte(55), Byte(0), AccessCodeA}},
                      {.request = {Byte(15), Byte(1), Byte(25), AccessCodeB},
                       .reply = {IgnoreTwoBytes, M1_Byte}},
                      {.request = {Byte(31), Byte(2), Byte(25), M1_Display, AccessCodeB}}},
     .responseCodes = {Success, AccessCodeRefused, Unnoticed(TooFewDataBytes), Unnoticed(NoInternalReply),
                       AccessCodeRestricted, Unnoticed(NotImplemented)}},
    // Write the unit, factor and offset of a variable.
    {.number = 128,
     .transactions = {{.request = {Byte(0), primary_units, primary_efac_value, primary_eoff_value},
                       .reply = {Byte(0), Byte(0), primary_units, primary_efac_value, primary_eoff_value}},
                      {.request = {Byte(1), secondary_units, secondary_efac_value, secondary_eoff_value},
                       .reply = {Byte(0), Byte(1), secondary_units, secondary_efac_value,
                                 secondary_eoff_value}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, WriteProtected, AccessRestricted}},
    // Write the transfer function of a variable.
    {.number = 129,
     .transactions = {{.request = {transmitter_variable_code, SelectedVariable(TransferFunction)},
                       .reply = {transmitter_variable_code, SelectedVariable(TransferFunction)}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       InvalidTransferFunction, AccessRestricted}},
    // Read the trim points.
    {.number = 130,
     .transactions = {{.reply = {primary_units, hrl_upper_trim_point, hrl_lower_trim_point}}},
     .responseCodes = {Success}},
    // Write the upper trim point.
    {.number = 131,
     .transactions = {{.request = {primary_units, hrl_upper_trim_point},
                       .reply = {primary_units, hrl_upper_trim_point}}},
     .responseCodes = {Success, InvalidSelection, ValueTooLarge, ValueTooSmall, TooFewDataBytes,
                       WriteProtected, PressureOutsideLimits9, PressureOutsideLimits10, AccessRestricted}},
    // Write the lower trim point.
    {.number = 132,
     .transactions = {{.request = {primary_units, hrl_lower_trim_point},
                       .reply = {primary_units, hrl_lower_trim_point}}},
     .responseCodes = {Success, InvalidSelection, ValueTooLarge, ValueTooSmall, TooFewDataBytes,
                       WriteProtected, PressureOutsideLimits9, PressureOutsideLimits10, AccessRestricted}},
    // Read the unit, factor and offset of a variable.
    {.number = 133,
     .transactions = {{.request = {Byte(0)},
                       .reply = {Byte(0), primary_units, primary_efac_value, primary_eoff_value}},
                      {.request = {Byte(1)},
                       .reply = {Byte(1), secondary_units, secondary_efac_value, secondary_eoff_value}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes}},
    // Read the secondary transfer function.
    {.number = 134,
     .transactions = {{.reply = {secondary_output_transfer_function}}},
     .responseCodes = {Success, InvalidSelection}},
    // Write the alarm code.
    {.number = 135,
     .transactions = {{.request = {analog_alarm_code}, .reply = {analog_alarm_code}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       InMultidropMode, AccessRestricted}},
    // Write the external zero code.
    {.number = 136,
     .transactions = {{.request = {external_zero_code}, .reply = {external_zero_code}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       AccessRestricted}},
    // Read the external zero code.
    {.number = 137,
     .transactions = {{.reply = {external_zero_code}}},
     .responseCodes = {Success, InvalidSelection}},
    // Write the temperature failure code.
    {.number = 138,
     .transactions = {{.request = {temp_fail_code}, .reply = {temp_fail_code}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, DeviceSpecificError, WriteProtected,
                       AccessRestricted}},
    // Read the temperature failure code.
    {.number = 139,
     .transactions = {{.reply = {temp_fail_code}}},
     .responseCodes = {Success, InvalidSelection}},
    // Write the square-root cutoff of a variable.
    {.number = 140,
     .transactions = {{.request = {Byte(0), varPVUserSqrtValue}, .reply = {Byte(0), varPVUserSqrtValue}},
                      {.request = {Byte(1), varSVUserSqrtValue}, .reply = {Byte(1), varSVUserSqrtValue}}},
     .responseCodes = {Success, InvalidSelection, TooFewDataBytes, WriteProtected, AccessRestricted}},
    // Read the square-root cutoff of a variable.
    {.number = 141,
     .transactions = {{.request = {Byte(0)}, .reply = {Byte(0), varPVUserSqrtValue}},
                      {.request = {Byte(1)}, .reply = {Byte(1), varSVUserSqrtValue}}},
     .responseCodes = {Success, Unnoticed(InvalidSelection), Unnoticed(TooFewDataBytes),
                       Unnoticed(AccessRestricted), Unnoticed(NotImplemented)}},
    // Read the SIL state and the firmware version.
    {.number = 142,
     .transactions = {{.reply = {sil_mode_state, sil_dbase_verify_state, firmware_version_string}}},
     .responseCodes = {Success, InvalidSelection}},
};

} // namespace Transmitter
