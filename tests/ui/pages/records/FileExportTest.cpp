#include "ui/pages/records/FileExport.h"

#include <gtest/gtest.h>

TEST(FileExport, OnlyCellsThatWouldBreakTheirLineAreQuoted) {
    EXPECT_EQ(CsvLine({u"", u"12.5 bar ", u"", u"a;b"}), u",12.5 bar ,,a;b\n");
    EXPECT_EQ(CsvLine({u"a,b", u"2\" pipe", u"one\r\ntwo"}), u"\"a,b\",\"2\"\" pipe\",\"one\r\ntwo\"\n");
}
