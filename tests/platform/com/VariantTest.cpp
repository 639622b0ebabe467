#include "platform/com/Variant.h"
#include "platform/com/ComError.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace {
template <class Value>
Variant Make(VARTYPE kind, Value VARIANT::*member, Value held) {
    VARIANT value;
    value.vt = kind;
    value.*member = held;
    return Variant::Attach(value);
}

HRESULT ErrorOf(const Variant& value, VARTYPE kind) {
    try {
        (void)value.As(kind);
        return S_OK;
    } catch (const _com_error& error) {
        return error.Error();
    }
}
} // namespace

TEST(Variant, CopiesTextsWithTheirNulCharacters) {
    const std::u16string text(u"a\0b", 3);
    Variant first(text);
    const Variant copy = first;
    first = Variant(1);
    EXPECT_EQ(copy.Text(), text);
    VARIANT unknown;
    unknown.vt = 0x2011;
    EXPECT_THROW(Variant{unknown}, _com_error);
}

TEST(Variant, WritesTexts) {
    const struct {
        Variant value;
        std::u16string_view text;
    } cases[] = {
        {Variant(), u""},
        {Variant(-42), u"-42"},
        {Variant(true), u"-1"},
        {Variant(0.1), u"0.1"},
        {Variant(1e20), u"1E+20"},
        {Make(VT_R4, &VARIANT::fltVal, 12.3F), u"12.3"},
        {Make<uint64_t>(VT_UI8, &VARIANT::ullVal, std::numeric_limits<uint64_t>::max()),
         u"18446744073709551615"},
        {Make<int64_t>(VT_I8, &VARIANT::llVal, std::numeric_limits<int64_t>::min()), u"-9223372036854775808"},
        {Make<int64_t>(VT_CY, &VARIANT::cyVal, -125000), u"-12.5"},
        {Make<int64_t>(VT_CY, &VARIANT::cyVal, std::numeric_limits<int64_t>::max()), u"922337203685477.5807"},
        {Make(VT_DATE, &VARIANT::date, 39541.0), u"2008-04-03"},
        {Make(VT_DATE, &VARIANT::date, -1.25), u"1899-12-29 06:00:00"},
    };
    for (const auto& [value, text] : cases)
        EXPECT_EQ(value.Text(), text);
}

TEST(Variant, ReadsTexts) {
    const auto text = [](std::u16string_view t) { return Variant(t); };
    EXPECT_EQ(text(u" +12 ").As(VT_I4).Get().lVal, 12);
    EXPECT_EQ(text(u"2.5").As(VT_I2).Get().iVal, 2);
    EXPECT_EQ(text(u"-1.5E3").As(VT_R8).Get().dblVal, -1500);
    EXPECT_EQ(text(u"0.1").As(VT_CY).Get().cyVal, 1000);
    EXPECT_EQ(text(u"18446744073709551615").As(VT_UI8).Get().ullVal, std::numeric_limits<uint64_t>::max());
    EXPECT_EQ(text(u"True").As(VT_BOOL).Get().boolVal, VARIANT_TRUE);
    EXPECT_EQ(text(u"0").As(VT_BOOL).Get().boolVal, VARIANT_FALSE);
    EXPECT_EQ(text(u"2008-04-03").As(VT_DATE).Get().date, 39541);
    EXPECT_EQ(text(u"2008-04-03T12:00").As(VT_DATE).Get().date, 39541.5);
}

TEST(Variant, RefusesWhatDoesNotFit) {
    const struct {
        Variant value;
        VARTYPE kind;
        HRESULT error;
    } cases[] = {
        {Variant(u""), VT_I4, DISP_E_TYPEMISMATCH},
        {Variant(u"12 bar"), VT_R8, DISP_E_TYPEMISMATCH},
        {Variant(u"nan"), VT_R8, DISP_E_TYPEMISMATCH},
        {Variant(u"0x10"), VT_I4, DISP_E_TYPEMISMATCH},
        {Variant(u"+-1"), VT_I4, DISP_E_TYPEMISMATCH},
        {Variant(u"2008-02-30"), VT_DATE, DISP_E_TYPEMISMATCH},
        {Variant(u"03/04/2008"), VT_DATE, DISP_E_TYPEMISMATCH},
        {Variant(u"1e400"), VT_R8, DISP_E_OVERFLOW},
        {Variant(256), VT_UI1, DISP_E_OVERFLOW},
        {Variant(-1), VT_UI4, DISP_E_OVERFLOW},
        {Variant(1e39), VT_R4, DISP_E_OVERFLOW},
        {Variant(9223372036854775808.0), VT_I8, DISP_E_OVERFLOW},
        {Variant(std::nan("")), VT_I4, DISP_E_OVERFLOW},
        {Variant(static_cast<IUnknown*>(nullptr)), VT_BSTR, DISP_E_TYPEMISMATCH},
        {Variant(1), VT_UNKNOWN, DISP_E_TYPEMISMATCH},
    };
    for (const auto& [value, kind, error] : cases)
        EXPECT_EQ(ErrorOf(value, kind), error) << "kind " << value.Kind() << " as " << kind;
}
