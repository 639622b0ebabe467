/*
 * Checks how text parameters turn engineering text into field bytes and back, for packed ASCII and
 * for 8-bit text. Text goes in through the parameter or its value wrapper, and the tests compare
 * the stored bytes, the text read back and the number of updater runs. Both kinds refuse text that
 * does not fit, but they pad, fold case and treat defaults differently.
 */
#include "dtm/DeviceModel/parameters/StringParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "tests/support/DataSetFixture.h"
#include "tests/support/RecordingUpdater.h"

using namespace std::string_literals;

namespace {
class StringParameterTest : public DataSetFixture {
protected:
    // Each call takes a new id, so one test can hold several parameters. The factory's result is
    // dereferenced unchecked, so the type has to be one of the text types.
    CStringParameter& Create(ValueType type, uint32_t length) {
        return *factory.CreateStringParameter(++lastId, u"text", type, length);
    }

    std::u16string error;
    int32_t lastId = 0;
};
} // namespace

TEST_F(StringParameterTest, PacksFourCharactersIntoThreeBytes) {
    CStringParameter& tag = Create(ValueType::PackedAscii, 8);
    EXPECT_EQ(tag.GetEngineeringValue(), u"????????");
    EXPECT_TRUE(tag.SetFromEngineeringValue(u"abcd", error));
    // Each character takes six bits: A to D are the codes 1 to 4, which pack into 04 20 C4. The
    // four missing characters are filled with spaces, code 32, which pack into 82 08 20.
    EXPECT_EQ(MainBytes(), u"0420C4820820");
    EXPECT_EQ(tag.GetEngineeringValue(), u"ABCD    ");
}

TEST_F(StringParameterTest, APackedTextNotifiesOnlyWhenItChanges) {
    CStringParameter& tag = Create(ValueType::PackedAscii, 8);
    std::vector<std::string> runs;
    tag.AddUpdater(std::make_unique<RecordingUpdater>(dataSet, runs));
    tag.SetFromEngineeringValue(u"ABC", error);
    // Lower case is folded to upper case before packing, so this stores the same bytes as the line
    // before and the updater does not run again.
    tag.SetFromEngineeringValue(u"abc", error);
    EXPECT_EQ(runs.size(), 1U);
}

TEST_F(StringParameterTest, RefusesWhatTheFieldCannotHold) {
    const struct {
        ValueType type;
        std::u16string_view text;
        std::u16string_view error;
    } cases[] = {
        {ValueType::PackedAscii, u"ABCDE", u"##EDMERROR_ENGINEERING_VALUE_STRING_LENGTH_EXCEEDED"},
        {ValueType::PackedAscii, u"A~", u"##EDMERROR_INVALID_PACKED_ASCII_STRING"},
        {ValueType::PackedAscii, u"\u00C4", u"##EDMERROR_INVALID_PACKED_ASCII_STRING"},
        {ValueType::Ascii, u"ABCDE", u"##EDMERROR_ENGINEERING_VALUE_STRING_LENGTH_EXCEEDED"},
        {ValueType::Ascii, u"\u20AC", u"##EDMERROR_INVALID_ASCII_STRING"},
    };
    for (const auto& [type, text, expectedError] : cases) {
        CStringParameter& parameter = Create(type, 4);
        const std::u16string before = parameter.GetEngineeringValue();
        EXPECT_FALSE(parameter.SetFromEngineeringValue(text, error));
        EXPECT_EQ(error, expectedError);
        // The same text fails on both paths, but the parameter returns false with an error key
        // while the wrapper throws. Neither may leave a partly written field.
        EXPECT_THROW(parameter.GetValueWrapper().SetValueFromString(text), std::range_error);
        EXPECT_EQ(parameter.GetEngineeringValue(), before);
    }
    // Six characters are 36 bits, which do not fill whole bytes; a packed length has to be a
    // multiple of four.
    EXPECT_THROW(Create(ValueType::PackedAscii, 6), std::range_error);
}

TEST_F(StringParameterTest, An8BitTextFillsItsFieldWithZeros) {
    CStringParameter& model = Create(ValueType::Ascii, 4);
    EXPECT_TRUE(model.SetFromEngineeringValue(u"ABCD", error));
    // The longer text before it shows that the rest of the field is overwritten: C and D must not
    // survive behind AB.
    EXPECT_TRUE(model.SetFromEngineeringValue(u"AB", error));
    EXPECT_EQ(MainBytes(), u"41420000");
    EXPECT_EQ(model.GetEngineeringValue(), u"AB\0\0"s);

    // The literal is split because B is a hexadecimal digit and would otherwise join the escape
    // before it. Reading drops the byte FF, so four bytes give three characters.
    model.GetValueWrapper().SetRawValue(reinterpret_cast<const uint8_t*>("A\xFF\xE4"
                                                                         "B"));
    EXPECT_EQ(model.GetEngineeringValue(), u"A\u00E4B");
}

TEST_F(StringParameterTest, AppliesADefaultThatFits) {
    CStringParameter& tag = Create(ValueType::PackedAscii, 4);
    EXPECT_THROW(tag.SetDefaultText(u"TOOLONG"), std::invalid_argument);
    // A packed default is not folded to upper case as entered text is, so lower case is refused
    // here.
    EXPECT_THROW(tag.SetDefaultText(u"abc"), std::invalid_argument);
    tag.SetDefaultText(u"TAG");
    tag.ApplyDefaultValue();
    EXPECT_EQ(tag.GetEngineeringValue(), u"TAG ");

    CStringParameter& model = Create(ValueType::Ascii, 4);
    // For 8-bit text a default that is too long is accepted without an exception, and applying it
    // leaves the field at zeros.
    model.SetDefaultText(u"TOOLONG");
    model.ApplyDefaultValue();
    EXPECT_EQ(model.GetEngineeringValue(), u"\0\0\0\0"s);
}
