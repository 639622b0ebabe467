#include "platform/com/Bstr.h"
#include "platform/com/Guid.h"

#include <gtest/gtest.h>

TEST(Bstr, HoldsNulCharactersAndTreatsNullAsEmpty) {
    const std::u16string text(u"a\0b", 3);
    EXPECT_EQ(Bstr(text).Text(), text);
    EXPECT_EQ(Bstr().View(), u"");
    EXPECT_EQ(SysStringLen(nullptr), 0U);
    const Bstr odd = [] {
        Bstr b;
        *b.Out() = SysAllocStringByteLen("abc", 3);
        return b;
    }();
    EXPECT_EQ(SysStringByteLen(odd.Get()), 3U);
    EXPECT_EQ(SysStringLen(odd.Get()), 1U);
}

TEST(Guid, WritesItsTwoTextForms) {
    constexpr GUID id = MakeGuid("{B8464836-297A-4AD8-9862-E5A5B78FBB18}");
    EXPECT_EQ(GuidToText(id), u"b8464836-297a-4ad8-9862-e5a5b78fbb18");
    EXPECT_EQ(StringFromCLSID(id), u"{B8464836-297A-4AD8-9862-E5A5B78FBB18}");
    EXPECT_NE(UuidCreate(), UuidCreate());
}
