#include "platform/files/Files.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(Files, TranslatesThePathTextsOfTheDtm) {
    EXPECT_EQ(NativePath(u".\\XML\\Gr\u00f6\u00dfe.xml"), "./XML/Gr\u00f6\u00dfe.xml");
    EXPECT_EQ(NativePath(u"C:\\Schemas\\"), "/Schemas/");
    for (const auto absolute : {u"/tmp", u"C:\\Schemas", u"z:/x"})
        EXPECT_TRUE(IsAbsolutePath(absolute));
    for (const auto relative : {u"", u".\\XML", u"C:", u"C:file", u"\\XML", u"1:\\x"})
        EXPECT_FALSE(IsAbsolutePath(relative));
}

TEST(Files, CreatesFoldersWithTheirParentsOnce) {
    const TemporaryFolder folder;
    EXPECT_TRUE(CreateDirectoryPath(folder.File(u"a\\b\\c\\")));
    EXPECT_FALSE(CreateDirectoryPath(folder.File(u"a\\b\\c")));
    EXPECT_TRUE(PathExists(folder.File(u"a\\b\\c")));
    EXPECT_FALSE(PathExists(folder.File(u"a\\d")));

    const auto entries = ListFolder(folder.File(u"a"));
    ASSERT_EQ(entries.size(), 1U);
    EXPECT_EQ(entries.front().name, u"b");
    EXPECT_TRUE(entries.front().isFolder);
    EXPECT_TRUE(ListFolder(folder.File(u"none")).empty());
}

TEST(Files, ReplacesContentWholeOrNotAtAll) {
    const TemporaryFolder folder;
    const auto file = folder.File(u"settings.xml");
    EXPECT_EQ(ReadFileContent(file), std::nullopt);
    EXPECT_EQ(ReadFileContent(folder.File(u"")), std::nullopt);
    EXPECT_TRUE(ReplaceFileContent(file, "first"));
    EXPECT_TRUE(ReplaceFileContent(file, std::string_view("a\0b", 3)));
    EXPECT_EQ(ReadFileContent(file), std::string("a\0b", 3));

    EXPECT_FALSE(ReplaceFileContent(folder.File(u"none\\settings.xml"), "lost"));
    ASSERT_TRUE(CreateDirectoryPath(folder.File(u"taken")));
    EXPECT_FALSE(ReplaceFileContent(folder.File(u"taken"), "lost"));
    EXPECT_EQ(ListFolder(folder.File(u"")).size(), 2U) << "nothing is left beside the file";
}

TEST(Files, FindsTheFolderOfAModule) {
    static const int here = 0;
    const auto folder = FolderOfModule(&here);
    EXPECT_TRUE(IsAbsolutePath(folder));
    EXPECT_TRUE(folder.ends_with(u'\\'));
    EXPECT_TRUE(PathExists(folder));
    EXPECT_EQ(FolderOfModule(nullptr), u"");
}
