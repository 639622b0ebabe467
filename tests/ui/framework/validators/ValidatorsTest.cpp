#include "platform/com/Variant.h"
#include "platform/text/Utf.h"
#include "ui/framework/texts/TextProvider.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/validators/ValidatorFactory.h"

#include <gtest/gtest.h>

namespace {
std::unique_ptr<IValidator> Create(const std::string& attributes, const std::string& valueType = "EInt32") {
    const auto text =
        "<ControlData valueType='" + valueType + "'><Validator " + attributes + "/></ControlData>";
    return CValidatorFactory::Instance().CreateValidator(
        CGlobalUtilities::LoadXMLFromString(FromUtf8(text)).documentElement());
}

/// The message; empty when the entry passes.
std::string Check(IValidator& validator, std::u16string_view entry) {
    const bool passed = validator.Validate(Variant(entry));
    EXPECT_EQ(passed, validator.GetErrorText().empty());
    return ToUtf8(validator.GetErrorText());
}

TEST(Validators, CheckFormRangeAndStep) {
    CTextProvider texts;
    const auto registration = CValidatorFactory::Instance().SetTextProvider(&texts);
    const std::string whole = "Input is not a valid whole number";
    const std::string floating = "Input is not a valid floating number";
    const std::string range = "Numeric value must be within ";
    const struct {
        std::string attributes;
        std::string valueType;
        std::vector<std::pair<std::u16string, std::string>> entries;
    } cases[] = {
        {"type='numericRange' min='0' max='100'",
         "EInt8",
         {{u"101", range + "0 and 100"},
          {u"100", ""},
          {u"0", ""},
          {u"-1", range + "0 and 100"},
          {u" 12 ", ""},
          {u"12a", whole},
          {u"1.5", whole},
          {u"a", whole},
          {u"", whole}}},
        {"type='numericRange' min='1' step='2'",
         "",
         {{u"3", "Input value must be divisible by 2"}, {u"4", ""}}},
        {"type='numericRange' step='5'", "EInt32", {{u"-10", ""}, {u"9223372036854775810", whole}}},
        {"type='numericRange' step='-1'", "EInt32", {{u"-9223372036854775808", ""}}},
        {"type='numericRange' max=''",
         "EUInt32",
         {{u"-5", whole}, {u"5x", whole}, {u"18446744073709551615", ""}}},
        {"type='numericRange_double' min='0.5' max='1.5' step='x'",
         "EFloat",
         {{u"1.5 ", ""}, {u"2", range + "0.5 and 1.5"}, {u"1,5", floating}, {u"nan", floating}}},
        {"type='numericRange_double'", "EFloat", {{u"-1e300", ""}}},
    };
    for (const auto& each : cases) {
        const auto validator = Create(each.attributes, each.valueType);
        ASSERT_TRUE(validator) << each.attributes;
        for (const auto& [entry, message] : each.entries)
            EXPECT_EQ(Check(*validator, entry), message) << each.attributes << ": " << ToUtf8(entry);
    }
}

TEST(Validators, ADescriptionThatCannotBeUsedGivesNone) {
    for (const auto* attributes : {"type='numericRange' min='low'", "type='other'", ""})
        EXPECT_FALSE(Create(attributes)) << attributes;
}

TEST(Validators, OtherTypesGoToTheCustomFactoryWhileItIsRegistered) {
    struct Custom : ICustomValidatorFactory {
        std::unique_ptr<IValidator> CreateValidator(const IXMLDOMNode& element) override {
            EXPECT_EQ(element.nodeName(), u"ControlData");
            return Create("type='numericRange'");
        }
    } custom;
    auto registration = CValidatorFactory::Instance().SetCustomValidatorFactory(&custom);
    EXPECT_TRUE(Create("type='other'"));
    registration.reset();
    EXPECT_FALSE(Create("type='other'"));
}

TEST(Validators, MessagesComeFromAControlThatIsStillOpen) {
    struct Control : ITextResource {
        explicit Control(std::u16string_view text)
            : message(text) {}
        std::u16string GetText(std::u16string_view) const override { return message; }
        std::u16string GetTextById(TextId) const override { return message; }

        std::u16string message;
        Registration registration = CValidatorFactory::Instance().SetTextProvider(this);
    };
    auto first = std::make_unique<Control>(u"first");
    auto second = std::make_unique<Control>(u"second");
    const auto validator = Create("type='numericRange'");

    EXPECT_EQ(Check(*validator, u"x"), "second");
    second.reset();
    EXPECT_EQ(Check(*validator, u"x"), "first");
    first.reset();
    EXPECT_FALSE(validator->Validate(Variant(u"x")));
    EXPECT_EQ(validator->GetErrorText(), u"");
}
} // namespace
