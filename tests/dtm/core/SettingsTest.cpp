#include "dtm/core/Settings.h"

#include "dtm/base/XMLLoader.h"
#include "platform/files/Files.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

TEST(Settings, TheFirstBadValueEndsTheReadingButNeverCostsTheAccessCodes) {
    struct Case {
        std::string logger, interval;
        std::u16string truncate;
        uint32_t cyclicInterval;
    };
    const Case cases[] = {
        {"LogLevel='4' LogFilename='a.log' Truncate='1'", "250", u"1", 250},
        {"LogLevel='4' LogFilename='a.log'", "250", u"", 5000},
        {"LogLevel='4' LogFilename='a.log' Truncate='1'", "abc", u"1", 5000},
    };
    const TemporaryFolder folder;
    const std::u16string file = folder.File(u"settings.xml");
    EXPECT_EQ(ReadSettings(file).cyclicInterval, 5000U);

    for (const Case& test : cases) {
        ASSERT_TRUE(ReplaceFileContent(
            file, "<configuration><add key='Logger' " + test.logger +
                      "/><add key='CyclicParameterReading' TimeInterval='" + test.interval +
                      "'/><add key='AccessCodes' A='0102' B=''/></configuration>"));
        const Settings settings = ReadSettings(file);
        EXPECT_EQ(settings.logFileName, u"a.log");
        EXPECT_EQ(settings.truncate, test.truncate);
        EXPECT_EQ(settings.cyclicInterval, test.cyclicInterval);
        EXPECT_EQ(settings.accessCodes.a, (AccessCodes::Code{1, 2}));
    }
}

TEST(Settings, AMalformedAccessCodeIsNamedAndLeavesTheOther) {
    const TemporaryFolder folder;
    const std::u16string file = folder.File(u"settings.xml");
    for (const std::string wrong : {"5D6", "5D6E7F", "0x5D", "5D 6E"}) {
        ASSERT_TRUE(ReplaceFileContent(file, "<add key='AccessCodes' A='" + wrong + "' B='0304'/>"));
        const Settings settings = ReadSettings(file);
        EXPECT_EQ(settings.accessCodes.a, AccessCodes::Code());
        EXPECT_EQ(settings.accessCodes.b, (AccessCodes::Code{3, 4}));
        EXPECT_EQ(settings.malformedCodes, u"A") << wrong;
    }
}

TEST(Settings, AnyFolderNameReachesTheLogger) {
    Settings settings;
    settings.logFileName = u"a.log";
    const auto configuration =
        GetXMLLoader().LoadFromString(BuildLoggerConfiguration(settings, u"/home/O'Neill & <Sons>"));
    EXPECT_EQ(configuration.documentElement().getAttribute(u"outFile"), u"/home/O'Neill & <Sons>\\a.log");
}

} // namespace
