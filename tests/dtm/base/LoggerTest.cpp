/*
 * Checks which entries a logger writes, what they look like, how XML configures it and whether
 * entries stay whole when threads log at once. Until Start or Configure has succeeded, Log and
 * Write refuse entries by returning false. The tests then read the log file back from a temporary
 * folder, with the changing time and thread id cut off by WithoutPrefixes.
 */
#include "dtm/base/DefaultLogger.h"
#include "platform/files/Files.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <thread>
#include <vector>

namespace {
std::string WithoutPrefixes(std::string log) {
    // The time in brackets has 25 characters. The terminating zero makes sizeof 26, which covers
    // the space before "[TID=" as well.
    constexpr size_t timeLength = sizeof "[2010-03-02  9:05:03.007]";
    for (size_t id; (id = log.find("[TID=")) != log.npos;) {
        // The replacement holds no "[TID=", so each round removes one prefix and the loop ends. A
        // message containing that text would be cut wrongly.
        const size_t begin = id - timeLength;
        log.replace(begin, log.find("] ", id) + 2 - begin, "> ");
    }
    return log;
}
} // namespace

TEST(Logger, WritesWhatIsWantedOnceItIsStarted) {
    const TemporaryFolder folder;
    const auto file = folder.File(u"dtm.log");
    CDefaultLogger logger;
    EXPECT_FALSE(logger.Log(LOG_LEVEL_ERROR, u"too early", u"", u"", u""));
    EXPECT_FALSE(logger.Write(u"too early"));
    // The subfolder does not exist, so the start fails, and the logger can still be started
    // afterwards.
    EXPECT_FALSE(logger.Start({.file = folder.File(u"none\\dtm.log")}));

    EXPECT_TRUE(logger.Start({.file = file}));
    // A second start reports success but changes nothing: the INFO entry below is still refused
    // and second.log is never created.
    EXPECT_TRUE(logger.Start({.file = folder.File(u"second.log"), .level = LOG_LEVEL_TRACE}));
    EXPECT_TRUE(logger.Log(LOG_LEVEL_ERROR, u"x", u"A", u"B", u"\u00b0C"));
    // Without a message the comma after the level goes too, while empty details keep their lines.
    EXPECT_TRUE(logger.Log(LOG_LEVEL_WARNING, u"", u"A", u"", u""));
    EXPECT_FALSE(logger.Log(LOG_LEVEL_INFO, u"unwanted", u"", u"", u""));
    EXPECT_TRUE(logger.Write(u"always"));
    EXPECT_EQ(WithoutPrefixes(*ReadFileContent(file)),
              "> Level: 1, x\nA\nB\n\u00b0C\n> Level: 2\nA\n\n\n> always\n");
    EXPECT_FALSE(PathExists(folder.File(u"second.log")));

    EXPECT_EQ(CDefaultLogger::FormatPrefix({2010, 3, 2, 2, 9, 5, 3, 7}, 12),
              u"[2010-03-02  9:05:03.007] [TID=12] ");
}

TEST(Logger, ReadsItsConfiguration) {
    const TemporaryFolder folder;
    const auto highestLevel = [&](std::u16string_view attributes) {
        CDefaultLogger logger;
        EXPECT_TRUE(logger.Configure(u"<Configuration outFile='" + folder.File(u"a.log") + u"' " +
                                     std::u16string(attributes) + u"/>"));
        int32_t level = 0;
        // Counts up until a level is off, which gives the highest level because a level includes
        // those below it.
        while (logger.IsOn(level + 1))
            ++level;
        return level;
    };
    // A missing attribute means level 2, but an unknown value means 1. Names must match in case,
    // and numbers may have leading spaces and zeros.
    EXPECT_EQ(highestLevel(u""), 2);
    EXPECT_EQ(highestLevel(u"logLevel='LOG_LEVEL_TRACE'"), 4);
    EXPECT_EQ(highestLevel(u"logLevel='log_level_trace'"), 1);
    EXPECT_EQ(highestLevel(u"logLevel='3'"), 3);
    EXPECT_EQ(highestLevel(u"logLevel=' 05'"), 5);
    for (const auto unknown : {u"logLevel='7'", u"logLevel='-1'", u"logLevel=''"})
        EXPECT_EQ(highestLevel(unknown), 1);

    ASSERT_TRUE(ReplaceFileContent(folder.File(u"a.log"), "old\n"));
    // The value 'true' does not empty the file, as the old content shows; '1' does.
    highestLevel(u"truncate='true'");
    EXPECT_EQ(ReadFileContent(folder.File(u"a.log")), "old\n");
    highestLevel(u"truncate='1'");
    EXPECT_EQ(ReadFileContent(folder.File(u"a.log")), "");

    CDefaultLogger logger;
    EXPECT_FALSE(logger.Configure(u"no configuration"));
    // An empty file name is refused, yet leaving the attribute out is accepted.
    EXPECT_FALSE(logger.Configure(u"<Configuration outFile=''/>"));
    EXPECT_TRUE(logger.Configure(u"<Configuration/>"));
}

TEST(Logger, KeepsTheEntriesOfSeveralThreadsWhole) {
    const TemporaryFolder folder;
    CDefaultLogger logger;
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i)
        threads.emplace_back([&logger] {
            for (int k = 0; k < 50; ++k)
                logger.Log(LOG_LEVEL_ERROR, u"a", u"b", u"c", u"d");
        });
    // The threads are already logging, so entries before this point may be refused and the final
    // number of entries is open.
    logger.Start({.file = folder.File(u"dtm.log")});
    // Destroying the threads joins them. The entry logged afterwards ensures that the file is not
    // empty.
    threads.clear();
    logger.Log(LOG_LEVEL_ERROR, u"a", u"b", u"c", u"d");

    auto log = WithoutPrefixes(*ReadFileContent(folder.File(u"dtm.log")));
    const std::string entry = "> Level: 1, a\nb\nc\nd\n";
    // As the entries are identical, the file must be a whole number of copies; a mixed or torn
    // entry shows up in the loop.
    ASSERT_EQ(log.size() % entry.size(), 0U);
    for (; !log.empty(); log.erase(0, entry.size()))
        ASSERT_TRUE(log.starts_with(entry)) << log;
}
