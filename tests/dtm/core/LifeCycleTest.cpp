#include "dtm/core/IDTMCore.h"
#include "platform/com/PersistStreamInit.h"
#include "platform/fdt/IDtmDocumentation.h"
#include "platform/fdt/IDtmInformation2.h"
#include "platform/fdt/IDtmOnlineDiagnosis.h"
#include "platform/fdt/IDtmOnlineParameter.h"
#include "platform/fdt/IMethodInteraction.h"
#include "platform/fdt/IUserInteraction.h"
#include "tests/support/HostedDtm.h"

#include <random>

using namespace testing;
using namespace Transmitter;

namespace {

class WholeJob : public WithParamInterface<Host::FrameVersion>, public HostedDtm {
protected:
    WholeJob()
        : HostedDtm(GetParam()) {}
};

TEST_P(WholeJob, AConfigurationIsUploadedEditedStoredAndDownloadedByAnotherInstance) {
    StartOnline();
    EXPECT_TRUE(frame.IsOnline());
    ASSERT_TRUE(frame.Run(Transfer::Upload));
    EXPECT_EQ(Host::ValueOf(frame.GetParameters(), u"//DtmDevice/@fdt:tag").substr(0, 7), u"PT-1001");
    ASSERT_TRUE(frame.Disconnect());
    EXPECT_FALSE(frame.Channel().IsConnected());

    Edit(OfflineView, primary_damping_value, u"4");
    Edit(OfflineView, primary_upper_range_value, u"250");
    Apply(OfflineView);
    Reload();
    EXPECT_FALSE(frame.IsDirty());

    ASSERT_TRUE(frame.Connect());
    ASSERT_TRUE(frame.Run(Transfer::Download));
    EXPECT_EQ(state.damping, 4);
    EXPECT_NEAR(state.upperRange, 25000, 0.01);
    EXPECT_THAT(errors, IsEmpty());
    EXPECT_THAT(dialogs, IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Frames, WholeJob,
                         Values(Host::FrameVersion::Fdt_1_2, Host::FrameVersion::Fdt_1_2_1));

} // namespace
