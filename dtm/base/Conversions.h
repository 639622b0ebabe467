// Converts numbers, booleans, bytes and times to text and back, always in the C locale.
#pragma once

#include "platform/com/Types.h"
#include "platform/threads/LocalTime.h"

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

enum class Blanks : bool { Refuse, Ignore };

/// The parsing functions throw std::invalid_argument "Input is empty", and std::runtime_error "Input format
/// is not valid" or "Value is out of range". The whole text must be the number. Only decimal notation counts:
/// "nan", "inf" and hexadecimal floats are format errors.
class CConversions {
public:
    static std::u16string bool_to_string(bool value);
    static std::u16string VARIANT_BOOL_to_string(VARIANT_BOOL value);
    static std::u16string int_to_string(int32_t value);
    static std::u16string long_to_string(int32_t value);
    static std::u16string uint_to_string(uint32_t value);
    static std::u16string ulong_to_string(uint32_t value);
    /// The low 8 bits.
    static std::u16string byte_to_string(int64_t value);
    /// 18 significant digits.
    static std::u16string double_to_string(double value);
    static std::u16string int64_to_string(int64_t value);
    static std::u16string uint64_to_string(uint64_t value);
    static std::u16string double_to_fixed_string(double value, int precision);
    static std::u16string systemtime_to_string(const SYSTEMTIME* time);
    /// Two upper-case digits for each byte.
    static std::u16string to_hex_string(std::span<const uint8_t> bytes);
    static std::u16string remove_spaces(std::u16string_view text);

    static bool to_bool(std::u16string_view text);
    static int32_t to_BOOL(std::u16string_view text);
    static VARIANT_BOOL bool_to_VARIANT_BOOL(bool value);
    static bool VARIANT_BOOL_to_bool(VARIANT_BOOL value);

    static int32_t to_long(std::u16string_view text, int radix = 10);
    static int32_t to_int(std::u16string_view text, int radix = 10);
    static int16_t to_short(std::u16string_view text, int radix = 10);
    static int8_t to_char(std::u16string_view text, int radix = 10);
    static uint32_t to_ulong(std::u16string_view text, int radix = 10);
    static uint32_t to_uint(std::u16string_view text, int radix = 10);
    static uint16_t to_ushort(std::u16string_view text, int radix = 10);
    static uint8_t to_byte(std::u16string_view text, int radix = 10);
    static double to_double(std::u16string_view text);
    static uint64_t to_uint64(std::u16string_view text);
    /// Takes a leading number and ignores the rest.
    static int64_t to_int64(std::u16string_view text);
    /// These parse a leading number and set `end` to the position after it.
    static int32_t to_long_prefix(std::u16string_view text, size_t& end, int radix = 10);
    static double to_double_prefix(std::u16string_view text, size_t& end);

    /// Throws std::invalid_argument for an odd number of digits.
    static std::vector<uint8_t> to_byte_array(std::u16string_view text, Blanks blanks = Blanks::Refuse);
};
