/*
 * Checks that the delivered English texts cover the keys that the program asks for. The fixture
 * reads the XML file anew for each test into a map from key to text. The tests then look keys up
 * there from three sides: the parameter, output and command tables, the string literals in the
 * sources, and the message patterns with the arguments they are given. The XML file and the source
 * folders are named by relative paths, so the working directory has to be the one that contains
 * dtm and ui.
 */
#include "dtm/DtmSpecific/tables/Commands.h"
#include "dtm/DtmSpecific/tables/Outputs.h"
#include "dtm/DtmSpecific/tables/StorageOrder.h"
#include "platform/files/Files.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"
#include "platform/xml/Dom.h"
#include "tests/support/TransmitterDataSets.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <map>

namespace {

using namespace Transmitter;

/// The English texts as they are delivered.
struct LanguageTest : testing::Test {
    LanguageTest() {
        auto document = IXMLDOMDocument2::Create();
        EXPECT_TRUE(document.load(u"dtm/XML/Language.xml")) << ToUtf8(document.parseError().reason);
        for (const IXMLDOMNode& locale : document.selectNodes(u"//locale[@code='en']")) {
            // The code attribute belongs to the locale element, the key to its parent, hence the
            // step upwards.
            const std::u16string key = locale.selectSingleNode(u"../@key").text();
            EXPECT_TRUE(texts.emplace(key, locale.text()).second) << ToUtf8(key) << " stands there twice";
        }
    }

    // An empty key passes, because a parameter need not have a unit or a help text.
    void ExpectText(std::u16string_view key) {
        EXPECT_TRUE(key.empty() || texts.contains(std::u16string(key))) << ToUtf8(key);
    }
    void ExpectTexts(std::span<const CPossibleEnumValue> entries) {
        for (const CPossibleEnumValue& entry : entries) {
            ExpectText(entry.textKey);
            ExpectText(entry.helpKey);
        }
    }

    std::map<std::u16string, std::u16string> texts;
};

TEST_F(LanguageTest, HasEveryTextOfTheTransmitter) {
    const TransmitterDataSets data;
    for (const ParameterId id : StorageOrder) {
        const CPrimitiveParameter& parameter = data.offline.GetPrimitiveParameter(id);
        ExpectText(parameter.GetLabel());
        ExpectText(parameter.GetHelp());
        ExpectText(parameter.GetUnit());
        // The cast gives null for a parameter without coded choices, which then has no further
        // texts to look up.
        if (const auto* choices = dynamic_cast<const CCodedParameter*>(&parameter))
            ExpectTexts(choices->GetPossibleValues());
    }
    for (const OutputRow* output : {&PrimaryOutput, &SecondaryOutput})
        ExpectTexts(output->flowUnits);
    for (const CommandRow& command : Commands)
        for (const CHARTResponseCode& code : command.responseCodes)
            ExpectText(code.description);
}

/// Keys begin with a capital and have underscores; few other words of the code do. One that ends with an
/// underscore is completed at run time.
bool IsKey(std::string_view word) {
    // The character is taken as unsigned because std::isalnum is undefined for negative values,
    // which bytes of UTF-8 text can be where char is signed.
    const auto isWordCharacter = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
    // For example, ERROR_WRITING_PARAM is a key, while Offline has no underscore and primary_units
    // no capital at its start. The excluded prefixes belong to words that look like keys but have
    // no entry among the texts.
    return !word.empty() && std::isupper(static_cast<unsigned char>(word.front())) &&
           std::ranges::all_of(word, isWordCharacter) && word.find('_') != word.npos &&
           !word.ends_with('_') && !word.starts_with("LOG_LEVEL_") && !word.starts_with("VARIANT_") &&
           !word.starts_with("KelvaneSatellite_");
}

TEST_F(LanguageTest, HasEveryTextThatTheCodeAsksFor) {
    std::vector<std::filesystem::directory_entry> files;
    for (const char* const folder : {"dtm", "ui"})
        std::ranges::copy(std::filesystem::recursive_directory_iterator(folder), std::back_inserter(files));
    for (const auto& entry : files) {
        if (!entry.is_regular_file())
            continue;
        const std::string code = ReadFileContent(entry.path().u16string()).value();
        // Each hit is moved past the two characters u and quote inside the call that looks for the
        // closing quote, so the word lies between begin and end. The next search starts at the
        // word itself, which guarantees progress.
        for (size_t begin = 0; (begin = code.find("u\"", begin)) != code.npos;) {
            const size_t end = code.find('"', begin += 2);
            const std::string word = code.substr(begin, end - begin);
            if (IsKey(word))
                ExpectText(FromUtf8(word));
        }
    }
}

TEST_F(LanguageTest, PatternsTakeTheirArguments) {
    struct Pattern {
        const char16_t* key;
        std::initializer_list<FormatArgument> arguments;
    };
    const Pattern patterns[] = {
        {u"COMMUNICATION_SERVICE_ERROR_READING_PARAM", {u"PV URV"}},
        {u"ERROR_WRITING_PARAM", {u"PV URV"}},
        {u"DOWNLOAD_SERVICE_ERROR_WRITING_PARAM", {u"tag"}},
        {u"COMMUNICATION_SERVICE_PARAM_NOT_EXIST", {1}},
        {u"PARAMETER_ID_DUPLICATE", {1}},
        {u"PARAMETER_ID_NOT_FOUND", {1}},
        {u"EDMERROR_ENGINEERING_VALUE_STRING_LENGTH_EXCEEDED", {1}},
        {u"UPLOAD_SERVICE_ERROR_READING_PARAM", {u"tag", 2}},
        {u"EDMERROR_ENGINEERING_VALUE_OUT_OF_RANGE", {1.5, 2.5}},
    };
    for (const auto& [key, arguments] : patterns) {
        // A key that is missing gets an empty text here. The count of percent signs below then
        // reports it, since each pattern in the list has at least one argument.
        const std::u16string& text = texts[key];
        bool fits = false;
        FormatText(text, arguments, &fits);
        EXPECT_TRUE(fits) << ToUtf8(key);
        // Counting the signs also rules out a literal percent sign written as %%, which would
        // count twice.
        EXPECT_EQ(std::ranges::count(text, u'%'), std::ssize(arguments)) << ToUtf8(key);
    }
    // The code appends the subject to these texts.
    EXPECT_TRUE(texts[u"EXPORT_SERVICE_UNKNOWN_PARAM"].ends_with(u' '));
    EXPECT_TRUE(texts[u"EXPORT_SERVICE_ERROR_SETTING_PARAM"].ends_with(u' '));
}

} // namespace
