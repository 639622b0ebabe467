// COM's tagged union, and a class that owns one.
#pragma once

#include "platform/com/Bstr.h"
#include "platform/com/Unknown.h"

#include <concepts>

using VARTYPE = uint16_t;

/// The numbers are part of stored files.
enum VARENUM : VARTYPE {
    VT_EMPTY = 0,
    VT_NULL = 1,
    VT_I2 = 2,
    VT_I4 = 3,
    VT_R4 = 4,
    VT_R8 = 5,
    VT_CY = 6,
    VT_DATE = 7,
    VT_BSTR = 8,
    VT_DISPATCH = 9,
    VT_ERROR = 10,
    VT_BOOL = 11,
    VT_UNKNOWN = 13,
    VT_I1 = 16,
    VT_UI1 = 17,
    VT_UI2 = 18,
    VT_UI4 = 19,
    VT_I8 = 20,
    VT_UI8 = 21,
    VT_INT = 22,
    VT_UINT = 23,
};

constexpr bool IsObject(VARTYPE kind) { return kind == VT_UNKNOWN || kind == VT_DISPATCH; }

/// The plain structure of interface signatures; it owns nothing. As an argument it belongs to the caller.
struct VARIANT {
    VARTYPE vt = VT_EMPTY;
    union {
        uint64_t ullVal = 0;
        int64_t llVal;
        uint32_t ulVal;
        int32_t lVal;
        uint16_t uiVal;
        int16_t iVal;
        uint8_t bVal;
        int8_t cVal;
        float fltVal;
        double dblVal;
        VARIANT_BOOL boolVal;
        /// An error number.
        HRESULT scode;
        /// An amount of money in ten-thousandths.
        int64_t cyVal;
        /// Days since 30 December 1899; the time of day is the fraction, without the sign.
        double date;
        BSTR bstrVal;
        /// An object, for VT_DISPATCH too.
        IUnknown* punkVal;
    };
};

/// Owns the text or the reference that the value holds. Copies are deep.
class Variant {
public:
    Variant() = default;
    explicit Variant(std::u16string_view text);
    explicit Variant(int32_t value);
    explicit Variant(double value);
    /// Constrained to bool itself, because a pointer would convert to bool too.
    explicit Variant(std::same_as<bool> auto value) {
        m_value.vt = VT_BOOL;
        m_value.boolVal = value ? VARIANT_TRUE : VARIANT_FALSE;
    }
    /// The pointer may be null.
    explicit Variant(IUnknown* object);
    /// Makes a deep copy. A type that VARENUM does not list throws the COM error DISP_E_BADVARTYPE.
    explicit Variant(const VARIANT& value);
    Variant(const Variant& other)
        : Variant(other.m_value) {}
    Variant(Variant&& other) noexcept
        : m_value(std::exchange(other.m_value, {})) {}
    ~Variant();

    Variant& operator=(Variant other) noexcept {
        std::swap(m_value, other.m_value);
        return *this;
    }

    /// Takes ownership of the value's string or reference.
    static Variant Attach(const VARIANT& value);

    /// Converts the value to another type. Throws the COM error DISP_E_OVERFLOW for a number out of range,
    /// and DISP_E_TYPEMISMATCH if there is no conversion. Fractions round to the nearest integer, halves to
    /// the even one. Texts use the C locale, dates the form "2008-04-03 15:30:00".
    Variant As(VARTYPE kind) const;
    std::u16string Text() const;

    VARTYPE Kind() const { return m_value.vt; }
    /// The Variant keeps ownership.
    const VARIANT& Get() const { return m_value; }

    /// For an out argument: clears the current value first.
    VARIANT* Out() {
        *this = {};
        return &m_value;
    }
    [[nodiscard]] VARIANT Detach() { return std::exchange(m_value, {}); }

private:
    VARIANT m_value;
};
