// The forms in which pages show values, for values that a sound transmitter rarely sends.
#include "ui/pages/ValueFormats.h"

#include "platform/text/Utf.h"
#include "ui/framework/controls/FieldControl.h"
#include "ui/framework/utilities/GlobalUtilities.h"

#include <gtest/gtest.h>

TEST(ValueFormats, CopeWithOddValues) {
    using namespace ValueFormats;
    const struct {
        ValueFormat format;
        std::u16string_view value;
        std::string shown;
    } cases[] = {
        {ShortDate, u"1900-00-00", ""},
        {ShortDate, u"2155-255-255", ""},
        {ShortDate, u"", ""},
        {PlainNumber, u"16.00", "16"},
        {PlainNumber, u"none", "0"},
        {ShortNumber, u"249.966324", "249.9663"},
        {ShortNumber, u"-0.000125", "-0.000125"},
        {ShortNumber, u"2500000.250000", "2500000"},
        {ShortNumber, u"-100000.500000", "-100000.5"},
        {ChoiceCaption, u"1", "Yes"},
        {ChoiceCaption, u"251", "251"},
    };
    const auto controlData = CGlobalUtilities::LoadXMLFromString(
        u"<ControlData><ChoiceCollection><Choice tag='1' caption='Yes'/></ChoiceCollection></ControlData>");
    for (const auto& [format, value, shown] : cases)
        EXPECT_EQ(ToUtf8(format(value, controlData)), shown) << ToUtf8(value);
}
