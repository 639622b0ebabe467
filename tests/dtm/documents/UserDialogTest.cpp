#include "dtm/documents/UserDialog.h"
#include "dtm/documents/AuditTrailEvent.h"
#include "tests/dtm/documents/WithSchemas.h"
#include "tests/support/RecordingContainerServices.h"

namespace {
using UserDialog = WithSchemas;
using AuditTrailEvent = WithSchemas;

struct Frame final : RecordingContainerServices {
    std::u16string shown;
    std::u16string answer;

    std::u16string UserDialog(std::u16string_view message) override {
        shown = message;
        return answer;
    }
    std::u16string Shown(std::u16string_view pattern) const {
        return CXMLUtilities::GetNodeValue(GetXMLLoader().LoadFromString(shown), pattern);
    }
};
} // namespace

TEST_F(UserDialog, AsksTheFrameAndReadsItsAnswer) {
    Frame frame;
    frame.answer = u"<FDT><FDTUserMessage resultMessage='buttonYes'/></FDT>";
    CUserDialog dialog(frame);
    EXPECT_EQ(dialog.ShowDialog(MessageType::Question, u"5 < 6 'n \"so\"", u"a & b\r\n<c>", Buttons::YesNo,
                                Button::No),
              UserAnswer::Yes);
    EXPECT_EQ(frame.Shown(u"//FDTUserMessage/@title"), u"5 < 6 'n \"so\"");
    EXPECT_EQ(frame.Shown(u"//TextLine/@fdt:string"), u"a & b\r\n<c>");
    EXPECT_EQ(frame.Shown(u"//@messageType"), u"messageQuestion");
    EXPECT_EQ(frame.Shown(u"//@messageButtons"), u"buttonsYesNo");
    EXPECT_EQ(frame.Shown(u"//@messageDefault"), u"buttonNo");

    for (const auto answer : {u"", u"no document", u"<FDT/>", u"<FDT resultMessage='nobutton'/>"}) {
        frame.answer = answer;
        EXPECT_EQ(dialog.ShowDialog(MessageType::Stop, u"t", u"x", Buttons::Ok, Button::Ok),
                  UserAnswer::None);
        EXPECT_NO_THROW(dialog.ShowOkDialog(MessageType::Stop, u"t", u"x"));
    }
    EXPECT_EQ(frame.Shown(u"//@messageDefault"), u"buttonOk");
}

TEST_F(AuditTrailEvent, HoldsTheLatestEventOnly) {
    CAuditTrailEvent event;
    EXPECT_EQ(KeepError([&] { event.GetXML(); }).GetErrorCode(), ErrorCode::NotInitialized);

    event.InitFunctionEvent(u"Download started.");
    EXPECT_NE(event.GetXML().find(u"<AuditTrailFunctionEvent fdt:display=\"Download started.\"/>"),
              std::u16string::npos);

    event.InitVariableEvent(u"Upper range", u"1 <bar>", u"2 bar");
    const auto document = GetXMLLoader().LoadFromString(event.GetXML());
    const auto value = [&](std::u16string_view pattern) {
        return CXMLUtilities::GetNodeValue(document, pattern);
    };
    EXPECT_EQ(value(u"//AuditTrailVariableEvent/@fdt:name"), u"Upper range");
    EXPECT_EQ(value(u"//ChangedFrom/AuditTrailVariable/@fdt:display"), u"1 <bar>");
    EXPECT_EQ(value(u"//ChangedTo/AuditTrailVariable/@fdt:display"), u"2 bar");
    EXPECT_FALSE(NodeExists(document, u"//AuditTrailFunctionEvent"));

    event.Create(static_cast<CAuditTrailEvent::Kind>(3));
    EXPECT_EQ(KeepError([&] { event.GetXML(); }).GetErrorCode(), ErrorCode::NotInitialized);
}
