// What the transmitter's own enumerations offer.
#pragma once

#include "dtm/DtmSpecific/tables/EntryLists.h"

namespace Transmitter {

/// What the transmitter has in place of a code for something that it does not use, such as the unit of an SV.
/// In the display setting it stands for one that no transmitter has told.
inline constexpr uint8_t NotUsed = 250;

/// Revision 1 of the transmitter lacks the last one.
inline constexpr auto TransferFunctions = List({
    {0, u"linear"},
    {240, u"primary_output_transfer_function_240_EnumDescr"},
    {241, u"primary_output_transfer_function_241_EnumDescr"},
    {242, u"primary_output_transfer_function_242_EnumDescr"},
});

inline constexpr auto AlarmDirections = List({{0, u"high"}, {1, u"low"}});

inline constexpr auto ExternalZeroStates = List({
    {0, u"external_zero_code_0_EnumDescr"},
    {1, u"external_zero_code_1_EnumDescr"},
});

inline constexpr auto TemperatureFailureActions = List({
    {0, u"temp_fail_code_0_EnumDescr"},
    {1, u"temp_fail_code_1_EnumDescr"},
});

inline constexpr auto SilModes = List({
    {0, u"sil_mode_state_0_EnumDescr"},
    {1, u"sil_mode_state_1_EnumDescr"},
    {2, u"sil_mode_state_2_EnumDescr"},
    {3, u"sil_mode_state_3_EnumDescr"},
});

inline constexpr auto SilDatabaseStates = List({
    {0, u"sil_dbase_verify_state_0_EnumDescr"},
    {1, u"sil_dbase_verify_state_1_EnumDescr"},
    {2, u"sil_dbase_verify_state_2_EnumDescr"},
});

inline constexpr auto UniqueDeviceTypes = List({
    {0, u"ascii_term"},
    {253, u"special"},
    {254, u"expansion"},
});

inline constexpr auto ResponseCodes = List({{0, u"success"}});

inline constexpr auto OwnManufacturer = List({{20, u"manufacturer_id_20_EnumDescr"}});

inline constexpr auto OwnDeviceType = List({{46, u"device_type_46_EnumDescr"}});

inline constexpr auto PhysicalSignaling = List({
    {0, u"bell_202_current"},
    {1, u"bell_202_voltage"},
    {2, u"rs_485"},
});

inline constexpr auto WriteProtection = ListWithGeneralCodes({{0, u"no"}, {1, u"yes"}});

inline constexpr auto NormalOperation = List({{0, u"normal"}});

inline constexpr auto NotApplicable = List({{0, u"not_applicable"}});

inline constexpr auto DisplayModes = List({{0, u"M1_EGU"}, {128, u"LIN_PCT"}});

inline constexpr auto OutputOverrides = List({
    {0, u"Analog_Overide_Dup_0_EnumDescr"},
    {1, u"Analog_Overide_Dup_1_EnumDescr"},
});

inline constexpr auto RerangePoints = List({{0, u"4mA_(LRV)"}, {1, u"20mA_(URV)"}});

inline constexpr auto LowerPointActions = List({
    {0, u"Set_4mA"},
    {1, u"Read_new_4mA"},
    {2, u"Leave_as_found"},
});

inline constexpr auto UpperPointActions = List({
    {0, u"Set_20mA"},
    {1, u"Read_new_20mA"},
    {2, u"Leave_as_found"},
});

} // namespace Transmitter
