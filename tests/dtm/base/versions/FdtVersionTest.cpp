#include "dtm/base/versions/FdtVersionExtender_1_2.h"
#include "dtm/base/versions/FdtVersionExtender_1_2_1.h"
#include "dtm/base/versions/SchemaVersion.h"
#include "platform/text/Utf.h"
#include "tests/support/DtmStatusDouble.h"
#include "tests/support/ProcessLog.h"

#include <gmock/gmock.h>

#include <string>

using testing::HasSubstr;

namespace {

TEST(FdtVersion, DecidesWhenTheFrameMayBeCalled) {
    DtmStatusDouble status;
    const CFdtVersionExtender_1_2 old(status);
    const CFdtVersionExtender_1_2_1 current(status);
    // One letter for each state, in the order of their numbers; upper case where the call is allowed.
    const struct {
        FrameCall call;
        std::u16string_view name;
        std::string states;
    } cases[] = {
        {FrameCall::GetXMLSchemaPath, u"IFdtContainer::GetXMLSchemaPath", "unNERCFOGdSz"},
        {FrameCall::SaveRequest, u"IFdtContainer::SaveRequest", "unneRCFOGdSz"},
        {FrameCall::OnPreparedToRelease, u"IDtmEvents::OnPreparedToRelease", "unnercfogdsZ"},
        {FrameCall::OnProgress, u"IDtmEvents::OnProgress", "unnerCFOGdSz"},
        {FrameCall::OnUploadFinished, u"IDtmEvents::OnUploadFinished", "unnercfOgdsz"},
        {FrameCall::BulkData, u"IFdtBulkData", "unNeRCFOGdSz"},
        {FrameCall::OnReadResponse, u"IDtmSingleDeviceDataAccessEvents::OnReadResponse", "unnercfOGdSz"},
        {static_cast<FrameCall>(30), u"? Unknown Condition ?", "unnercfogdsz"},
        {static_cast<FrameCall>(-1), u"? Unknown Condition ?", "unnercfogdsz"},
    };
    for (const auto& [call, name, states] : cases) {
        EXPECT_EQ(current.GetConditionName(call), name);
        std::string allowed = "unnercfogdsz";
        for (size_t i = 0; i < allowed.size(); ++i) {
            status.state = static_cast<DTMState>(i);
            EXPECT_TRUE(old.IsOutgoingCallAllowed(call));
            if (current.IsOutgoingCallAllowed(call))
                allowed[i] = static_cast<char>(allowed[i] - 'a' + 'A');
        }
        EXPECT_EQ(allowed, states) << ToUtf8(name);
    }
}

TEST(SchemaVersion, IsReadFromFieldsOrDigits) {
    const struct {
        std::u16string_view text;
        SchemaVersion version;
    } cases[] = {
        {u"1.2", {1, 2, 0, 0}},     {u"1.21", {1, 2, 1, 0}},    {u"1.2345", {1, 2, 3, 4}},
        {u"1.2.1.0", {1, 2, 1, 0}}, {u"1.10.3", {1, 10, 3, 0}}, {u"2.0.0.0", {2, 0, 0, 0}},
        {u"1.x1", {1, 0, 1, 0}},
    };
    for (const auto& [text, expected] : cases) {
        SchemaVersion version;
        version.Parse(text);
        EXPECT_EQ(version, expected) << ToUtf8(text);
    }
    EXPECT_LT((SchemaVersion{1, 2, 0, 5}), (SchemaVersion{1, 2, 1, 0}));
    EXPECT_TRUE((SchemaVersion{2, 0, 0, 0}).Compare({1, 9, 9, 9}) > 0);
}

TEST(SchemaVersion, AnInvalidTextChangesNothing) {
    for (const std::u16string_view text : {u"12", u"", u"x.5", u"1.2.x.0", u"1..2", u"99999999999.1"}) {
        const ProcessLog log;
        SchemaVersion version{1, 2, 3, 4};
        version.Parse(text);
        EXPECT_EQ(version, (SchemaVersion{1, 2, 3, 4})) << ToUtf8(text);
        EXPECT_THAT(log.Text(), HasSubstr("Level: 1\nSchemaVersion::Parse")) << ToUtf8(text);
    }
}

} // namespace
