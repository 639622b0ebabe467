#include "platform/fdt/IUserInteraction.h"
#include "tests/support/HostedDtm.h"

using namespace testing;

namespace {

using Items = HostedDtm;

TEST_F(Items, DescribeTheInstallation) {
    Start();
    for (const char16_t* file : {u"CompanyLogoPath", u"DeviceImagePath", u"ABOUT_VIEW_URL"})
        EXPECT_TRUE(PathExists(FromUtf8(Item(file)))) << ToUtf8(file);
    EXPECT_THAT(Item(u"DTMVersion"), MatchesRegex("[0-9.]+"));
    EXPECT_THAT(Item(u"Manufacturer"), Not(StartsWith("##")));

    const std::pair<const char16_t*, VARTYPE> kinds[] = {
        {u"CyclicTimeInterval", VT_UINT}, {u"UserLevel", VT_BOOL},
        {u"OEMUserLevel", VT_BOOL},       {u"IsDirty", VT_BSTR},
        {u"isdirty", VT_EMPTY},
    };
    for (const auto& [name, kind] : kinds) {
        Variant value;
        EXPECT_EQ(Services()->GetItem(Bstr(name).Get(), value.Out()), S_OK);
        EXPECT_EQ(value.Kind(), kind) << ToUtf8(name);
    }
    EXPECT_EQ(SetItem(u"SignalSaveRequest"), HresultFromErrorCode(524));
}

TEST_F(Items, ThatAUserInterfaceStoresAreSavedWithTheDtm) {
    Start();
    Variant unset;
    EXPECT_TRUE(FAILED(Services()->GetItem(Bstr(u"ScratchPad").Get(), unset.Out())));
    SetItem(u"ScratchPad", u"Valve replaced");
    SetItem(u"PVGraphValue", u"0");
    EXPECT_EQ(Item(u"PVGraphValue"), "1");
    SetItem(u"SavedFile");
    VARIANT null{};
    null.vt = VT_NULL; // the stream has no place for it
    VARIANT_BOOL taken = VARIANT_FALSE;
    EXPECT_TRUE(FAILED(Services()->SetItem(Bstr(u"ScratchPad").Get(), null, &taken)));
    Reload();
    EXPECT_EQ(Item(u"ScratchPad"), "Valve replaced");
    EXPECT_EQ(Item(u"PVGraphValue"), "0");
}

TEST_F(Items, TheActivityLogOutlivesSavesAndLoadsAndKeepsAHundredRows) {
    StartUploaded();
    EXPECT_THAT(
        Item(u"OnlineActivityLog"),
        ContainsRegex(R"(^[0-9]{2}/[0-9]{2}/[0-9]{4}\|~%~\|[0-9:]{8}\|~%~\|Configuration\|~%~\|Upload)"));
    Reload();
    ASSERT_TRUE(frame.Save());
    Reload();
    EXPECT_THAT(LogEntries(), ElementsAre("Upload Started.", "Upload Finished Successfully."));
    EXPECT_FALSE(frame.IsDirty());

    for (int row = 1; row <= 99; ++row)
        SetItem(u"AuditMethod", u"date|~%~|time|~%~|Calibration|~%~|" + FromUtf8(std::to_string(row)));
    const std::vector<std::string> entries = LogEntries();
    ASSERT_THAT(entries, SizeIs(100));
    EXPECT_EQ(entries.front(), "Upload Finished Successfully.");
    EXPECT_EQ(entries.back(), "99");

    SetItem(u"ClearOnlineActivityLog");
    EXPECT_EQ(Item(u"OnlineActivityLog"), "");
}

using UserInteraction = HostedDtm;

TEST_F(UserInteraction, GoesThroughTheFramesDialog) {
    Start();
    int32_t answer = 0;
    EXPECT_EQ(frame.Dtm().As<IUserInteraction>()->AskUser(
                  static_cast<int32_t>(MessageType::Question), Bstr(u"Trim").Get(), Bstr(u"Go on?").Get(),
                  static_cast<int32_t>(Buttons::OkCancel), static_cast<int32_t>(Button::Cancel), &answer),
              S_OK);
    EXPECT_EQ(static_cast<UserAnswer>(answer), UserAnswer::Ok);
    EXPECT_THAT(dialogs, ElementsAre("Go on?"));
}

} // namespace
