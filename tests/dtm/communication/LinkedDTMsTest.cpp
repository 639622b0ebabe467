#include "dtm/base/CatchOrder.h"
#include "dtm/communication/LinkedDTMListImpl.h"
#include "dtm/communication/topology/DTMProxy.h"
#include "dtm/communication/topology/LinkedDTM.h"
#include "platform/fdt/HartProtocol.h"
#include "tests/dtm/communication/ChildDtm.h"
#include "tests/support/RecordingContainerServices.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct LinkedDTMsTest : testing::Test {
    LinkedDTMsTest() {
        struct Mute final : ComObject<IDispatch> {};
        frame.otherDtms = {
            {u"a", MakeObject<ChildDtm>(u"FV-1")}, {u"b", child}, {u"mute", MakeObject<Mute>()}};
        list.SetContainerServices(&frame);
    }
    template <class Body>
    static ErrorCode ErrorOf(Body body) {
        return KeepError(body).GetErrorCode();
    }

    ComPtr<ChildDtm> child = MakeObject<ChildDtm>(u"FV-2");
    RecordingContainerServices frame;
    CLinkedDTMListImpl list;
};

TEST_F(LinkedDTMsTest, ChildrenThatCanBeReadAreListedAndEveryOneIsHandedBack) {
    frame.linkedDtms = {u"b", u"unknown", u"mute", u"a"};
    list.Refresh(u"system-1", u"path", HartProtocolId);
    ASSERT_EQ(list.GetCount(), 2);
    EXPECT_EQ(list.GetAt(0).GetTag(), u"FV-2");
    EXPECT_EQ(list.GetAt(1).GetTag(), u"FV-1");
    EXPECT_EQ(list.GetAt(1).GetDeviceTypeName(), u"Valve");
    EXPECT_THAT(frame.TakeTold("release"),
                ElementsAre("release DTM b", "release DTM unknown", "release DTM mute", "release DTM a"));
    for (const int32_t index : {-1, 2})
        EXPECT_EQ(ErrorOf([&] { list.GetAt(index); }), ErrorCode::InvalidIndex);

    EXPECT_EQ(ErrorOf([&] { list.Refresh(u"", u"", u"no protocol"); }), ErrorCode::ProtocolNotSupported);
    EXPECT_EQ(list.GetCount(), 0);
    EXPECT_EQ(ErrorOf([] { CLinkedDTMListImpl().Refresh(u"", u"", u""); }), ErrorCode::NotInitialized);
}

TEST_F(LinkedDTMsTest, AnAddressCountsOnlyWhenTheChildReportsItBack) {
    frame.linkedDtms = {u"b"};
    list.Refresh(u"system-1", u"path", HartProtocolId);
    CLinkedDTM& linked = list.GetAt(0);
    const auto readdress = [&] {
        linked.SetBusInformation(u"<BusInformation><SlaveAddress slaveAddress='7'/></BusInformation>");
    };
    for (const auto writes : {ChildDtm::Writes::Refused, ChildDtm::Writes::Ignored}) {
        child->writes = writes;
        EXPECT_EQ(ErrorOf(readdress), ErrorCode::ParameterDocumentNotAccepted);
        EXPECT_THAT(ToUtf8(linked.GetBusInformation()), HasSubstr(R"(slaveAddress="3")"));
    }
    child->writes = ChildDtm::Writes::Taken;
    readdress();
    EXPECT_THAT(ToUtf8(linked.GetBusInformation()), HasSubstr(R"(slaveAddress="7")"));
}

TEST_F(LinkedDTMsTest, AProxyAsksTheFrameOnceAndOnlyWhenItMust) {
    { const CDTMProxy unused(&frame, u"a"); }
    {
        CDTMProxy proxy(&frame, u"mute");
        proxy.LoadDTM();
        EXPECT_EQ(ErrorOf([&] { proxy.GetRequiredProtocols(); }), ErrorCode::InterfaceNotSupported);
    }
    EXPECT_THAT(frame.TakeTold(), ElementsAre("get DTM mute", "release DTM mute"));
    EXPECT_EQ(ErrorOf([] { CDTMProxy(nullptr, u"a").LoadDTM(); }), ErrorCode::NotInTopology);
}

} // namespace
