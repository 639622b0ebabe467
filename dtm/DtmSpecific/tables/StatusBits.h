// The transmitter's status bytes, bit by bit.
#pragma once

#include "dtm/DtmSpecific/tables/EntryLists.h"

namespace Transmitter {

// Each number is the mask of a single bit, not a running code, so several entries can hold for one
// byte: 40 is 32 + 8, which is overrun_error together with longitudinal_parity_error. Masks 1, 4
// and 128 have no entry, so a byte with only those bits set is not zero and yet matches nothing
// here.
inline constexpr auto CommunicationErrors = List({
    {2, u"buffer_overflow"},
    {8, u"longitudinal_parity_error"},
    {16, u"framing_error"},
    {32, u"overrun_error"},
    {64, u"vertical_parity_error"},
});

// Only the three lowest bits have names: 5 is 4 + 1, so protocol_bridge_device and Multisens_Dev.
// A new entry needs an unused power of two, because a number such as 3 would overlap the first
// two.
inline constexpr auto DeviceFlags = List({
    {1, u"Multisens_Dev"},
    {2, u"EEPROM_Ctrl"},
    {4, u"protocol_bridge_device"},
});

// The masks run from the highest bit to the lowest and cover the whole byte. Each text repeats the
// number of the byte and the mask, so the two must change together: the compiler accepts a text
// that names another bit.
inline constexpr auto DeviceStatus0 = List({
    {128, u"xmtr_specific_status_0_128_BitEnumDescr"},
    {64, u"xmtr_specific_status_0_64_BitEnumDescr"},
    {32, u"xmtr_specific_status_0_32_BitEnumDescr"},
    {16, u"xmtr_specific_status_0_16_BitEnumDescr"},
    {8, u"xmtr_specific_status_0_8_BitEnumDescr"},
    {4, u"xmtr_specific_status_0_4_BitEnumDescr"},
    {2, u"xmtr_specific_status_0_2_BitEnumDescr"},
    {1, u"xmtr_specific_status_0_1_BitEnumDescr"},
});

// The masks are the same as in DeviceStatus0, and only the digit after "status_" tells the texts
// apart. A mask therefore means nothing without the byte it was read from.
inline constexpr auto DeviceStatus1 = List({
    {128, u"xmtr_specific_status_1_128_BitEnumDescr"},
    {64, u"xmtr_specific_status_1_64_BitEnumDescr"},
    {32, u"xmtr_specific_status_1_32_BitEnumDescr"},
    {16, u"xmtr_specific_status_1_16_BitEnumDescr"},
    {8, u"xmtr_specific_status_1_8_BitEnumDescr"},
    {4, u"xmtr_specific_status_1_4_BitEnumDescr"},
    {2, u"xmtr_specific_status_1_2_BitEnumDescr"},
    {1, u"xmtr_specific_status_1_1_BitEnumDescr"},
});

// Two set bits give two texts: 129 is 128 + 1, the first and the last entry.
inline constexpr auto DeviceStatus2 = List({
    {128, u"xmtr_specific_status_2_128_BitEnumDescr"},
    {64, u"xmtr_specific_status_2_64_BitEnumDescr"},
    {32, u"xmtr_specific_status_2_32_BitEnumDescr"},
    {16, u"xmtr_specific_status_2_16_BitEnumDescr"},
    {8, u"xmtr_specific_status_2_8_BitEnumDescr"},
    {4, u"xmtr_specific_status_2_4_BitEnumDescr"},
    {2, u"xmtr_specific_status_2_2_BitEnumDescr"},
    {1, u"xmtr_specific_status_2_1_BitEnumDescr"},
});

// All eight bits are named, so no value of this byte except 0 is without a matching entry.
inline constexpr auto DeviceStatus3 = List({
    {128, u"xmtr_specific_status_3_128_BitEnumDescr"},
    {64, u"xmtr_specific_status_3_64_BitEnumDescr"},
    {32, u"xmtr_specific_status_3_32_BitEnumDescr"},
    {16, u"xmtr_specific_status_3_16_BitEnumDescr"},
    {8, u"xmtr_specific_status_3_8_BitEnumDescr"},
    {4, u"xmtr_specific_status_3_4_BitEnumDescr"},
    {2, u"xmtr_specific_status_3_2_BitEnumDescr"},
    {1, u"xmtr_specific_status_3_1_BitEnumDescr"},
});

// The entries do not exclude each other: 6 is 4 + 2 and matches two of them, though no entry has
// the number 6.
inline constexpr auto DeviceStatus4 = List({
    {128, u"xmtr_specific_status_4_128_BitEnumDescr"},
    {64, u"xmtr_specific_status_4_64_BitEnumDescr"},
    {32, u"xmtr_specific_status_4_32_BitEnumDescr"},
    {16, u"xmtr_specific_status_4_16_BitEnumDescr"},
    {8, u"xmtr_specific_status_4_8_BitEnumDescr"},
    {4, u"xmtr_specific_status_4_4_BitEnumDescr"},
    {2, u"xmtr_specific_status_4_2_BitEnumDescr"},
    {1, u"xmtr_specific_status_4_1_BitEnumDescr"},
});

// This is the last of the status bytes in which all eight bits have a text.
inline constexpr auto DeviceStatus5 = List({
    {128, u"xmtr_specific_status_5_128_BitEnumDescr"},
    {64, u"xmtr_specific_status_5_64_BitEnumDescr"},
    {32, u"xmtr_specific_status_5_32_BitEnumDescr"},
    {16, u"xmtr_specific_status_5_16_BitEnumDescr"},
    {8, u"xmtr_specific_status_5_8_BitEnumDescr"},
    {4, u"xmtr_specific_status_5_4_BitEnumDescr"},
    {2, u"xmtr_specific_status_5_2_BitEnumDescr"},
    {1, u"xmtr_specific_status_5_1_BitEnumDescr"},
});

// Bits 2 and 1 have no text in this byte. The named masks add up to 252, so the values 1, 2 and 3
// match no entry.
inline constexpr auto DeviceStatus6 = List({
    {128, u"xmtr_specific_status_6_128_BitEnumDescr"},
    {64, u"xmtr_specific_status_6_64_BitEnumDescr"},
    {32, u"xmtr_specific_status_6_32_BitEnumDescr"},
    {16, u"xmtr_specific_status_6_16_BitEnumDescr"},
    {8, u"xmtr_specific_status_6_8_BitEnumDescr"},
    {4, u"xmtr_specific_status_6_4_BitEnumDescr"},
});

// As in DeviceStatus6, the two lowest bits are left out: 7 matches only the entry for 4.
inline constexpr auto DeviceStatus7 = List({
    {128, u"xmtr_specific_status_7_128_BitEnumDescr"},
    {64, u"xmtr_specific_status_7_64_BitEnumDescr"},
    {32, u"xmtr_specific_status_7_32_BitEnumDescr"},
    {16, u"xmtr_specific_status_7_16_BitEnumDescr"},
    {8, u"xmtr_specific_status_7_8_BitEnumDescr"},
    {4, u"xmtr_specific_status_7_4_BitEnumDescr"},
});

// Here the lowest bit comes first. Output n has the mask 1 << (n - 1), so ao6 is 1 << 5 = 32.
inline constexpr auto OutputsSaturated1 = List({
    {1, u"ao1_out_rnge_lim"},
    {2, u"ao2_out_rnge_lim"},
    {4, u"ao3_out_rnge_lim"},
    {8, u"ao4_out_rnge_lim"},
    {16, u"ao5_out_rnge_lim"},
    {32, u"ao6_out_rnge_lim"},
    {64, u"ao7_out_rnge_lim"},
    {128, u"ao8_out_rnge_lim"},
});

// The numbering of the outputs goes on from the first byte while the masks start again at 1:
// output n has the mask 1 << (n - 9), so ao13 is 1 << 4 = 16.
inline constexpr auto OutputsSaturated2 = List({
    {1, u"ao9_out_rnge_lim"},
    {2, u"ao10_out_rnge_lim"},
    {4, u"ao11_out_rnge_lim"},
    {8, u"ao12_out_rnge_lim"},
    {16, u"ao13_out_rnge_lim"},
    {32, u"ao14_out_rnge_lim"},
    {64, u"ao15_out_rnge_lim"},
    {128, u"ao16_out_rnge_lim"},
});

// Output n has the mask 1 << (n - 17), so ao22 is 1 << 5 = 32, the same mask as ao6 and ao14 in
// the two bytes before.
inline constexpr auto OutputsSaturated3 = List({
    {1, u"ao17_out_rnge_lim"},
    {2, u"ao18_out_rnge_lim"},
    {4, u"ao19_out_rnge_lim"},
    {8, u"ao20_out_rnge_lim"},
    {16, u"ao21_out_rnge_lim"},
    {32, u"ao22_out_rnge_lim"},
    {64, u"ao23_out_rnge_lim"},
    {128, u"ao24_out_rnge_lim"},
});

// The bits are laid out as in OutputsSaturated1, so one mask means the same output in both lists:
// 4 is ao3 here and there.
inline constexpr auto OutputsFixed1 = List({
    {1, u"ao1_in_fixed_mode"},
    {2, u"ao2_in_fixed_mode"},
    {4, u"ao3_in_fixed_mode"},
    {8, u"ao4_in_fixed_mode"},
    {16, u"ao5_in_fixed_mode"},
    {32, u"ao6_in_fixed_mode"},
    {64, u"ao7_in_fixed_mode"},
    {128, u"ao8_in_fixed_mode"},
});

// Matches OutputsSaturated2 bit for bit; a change to the numbering in one of them has to be made
// in the other.
inline constexpr auto OutputsFixed2 = List({
    {1, u"ao9_in_fixed_mode"},
    {2, u"ao10_in_fixed_mode"},
    {4, u"ao11_in_fixed_mode"},
    {8, u"ao12_in_fixed_mode"},
    {16, u"ao13_in_fixed_mode"},
    {32, u"ao14_in_fixed_mode"},
    {64, u"ao15_in_fixed_mode"},
    {128, u"ao16_in_fixed_mode"},
});

// Matches OutputsSaturated3 in the same way: 128 is ao24 in both.
inline constexpr auto OutputsFixed3 = List({
    {1, u"ao17_in_fixed_mode"},
    {2, u"ao18_in_fixed_mode"},
    {4, u"ao19_in_fixed_mode"},
    {8, u"ao20_in_fixed_mode"},
    {16, u"ao21_in_fixed_mode"},
    {32, u"ao22_in_fixed_mode"},
    {64, u"ao23_in_fixed_mode"},
    {128, u"ao24_in_fixed_mode"},
});

} // namespace Transmitter
