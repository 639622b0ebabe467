/*
 * Checks the printable document that the documentation service builds for a function, either from
 * sections and parameters added by hand, from the menus or a layout file, or from a text
 * registered as it is. Documentation is first added under a function id, then Print asks for the
 * result, and Outline reduces the XML to nested lists that are easy to compare. Device stands in
 * for the communication and records which parameters are read before printing. Errors are looked
 * up in the fixture's base and services, which record what they are told.
 */
#include "dtm/DeviceModel/description/documentation/DocumentationService.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/description/menus/AccessMask.h"
#include "dtm/DeviceModel/description/service/UIService.h"
#include "dtm/documents/DeviceType.h"
#include "dtm/documents/UIManager.h"
#include "dtm/documents/functions/FunctionActiveX.h"
#include "dtm/documents/functions/FunctionCall.h"
#include "dtm/documents/functions/FunctionManagerImpl.h"
#include "platform/threads/Wait.h"
#include "tests/dtm/DeviceModel/description/DescriptionFixture.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

namespace {
/// "list(list(...) variable=value)"
std::string Outline(const IXMLDOMNode& node) {
    // An element without a name throws here, since value() is called on an empty optional.
    const std::string name = ToUtf8(node.getAttribute(u"fdt:name").value());
    // An element with a display text is a variable and ends the recursion. The others are lists,
    // and one without children gives "name()".
    if (const auto display = node.getAttribute(u"fdt:display"))
        return name + "=" + ToUtf8(*display);
    std::string children;
    for (const IXMLDOMNode& child : node.childNodes())
        children += (children.empty() ? "" : " ") + Outline(child);
    return name + "(" + children + ")";
}
/// The same for a whole document, which must be valid.
std::string Outline(std::u16string_view document) {
    // Validation needs the schemas that the fixture loads, so this overload works just while they
    // are in place.
    return Outline(
        GetXMLLoader().LoadFromString(document, Validation::On).selectSingleNode(u"//DocumentVariables"));
}

// Answers reads and treats writes or raw requests as test failures, because printing must not
// change the device.
struct Device final : ICommunication {
    void ReadParameter(int32_t id, WhenHidden) override {
        // Recorded before the answer, so that a read which throws still appears in the list.
        read.push_back(id);
        answer(id);
    }
    void WriteParameter(int32_t, Dependents) override { ADD_FAILURE(); }
    void HandleCommunicationRequest(const CommunicationRequest*) override { ADD_FAILURE(); }
    ICommunicationOptimizer* GetCommunicationOptimizer() override { return nullptr; }

    std::vector<int32_t> read;
    std::function<void(int32_t)> answer = [](int32_t) {};
};

struct DocumentationServiceTest : DescriptionFixture {
    static constexpr int32_t Function = 3;

    // Function 3 is printable and tied to the menu "Gui". Function 4 is neither, which the tests
    // for failures and for printing rely on.
    DocumentationServiceTest() {
        functions.LoadTemplate(
            u"<FDT><Function functionId='3' printable='1'/><Function functionId='4'/></FDT>");
        functions.RegisterFunction(std::make_unique<CFunctionActiveX>(Function, u"Gui", uiManager));
        documentation.SetUIService(&service);
    }

    // Builds Setup with Unit, a button, Count and the submenu Range, and then Factory, which needs
    // OEM service rights. The button leaves no trace in the document.
    void AddMenu() {
        menus.AddMenu(u"Gui", NavigationTree::Shown);
        menus.BeginSubMenu(u"Setup", u"");
        menus.AddParameter(Unit);
        menus.AddButton(u"zero_trim");
        menus.AddParameter(Count);
        menus.BeginSubMenu(u"Range", u"");
        menus.AddParameter(Limit);
        menus.EndSubMenu();
        menus.EndSubMenu();
        menus.BeginSubMenu(u"Factory", u"");
        menus.AddAccessMask(Access::OemService);
        menus.EndSubMenu();
    }
    std::u16string Print(UploadBeforePrint upload = UploadBeforePrint::No, const UserRights& user = {}) {
        return documentation.GetDocumentation(Function, upload, user);
    }

    // Declared first, so the schemas are in place before the other members are built and are
    // removed after those are gone.
    ScopedSchemas schemas;
    Device device;
    CUIManager uiManager;
    CFunctionManagerImpl functions;
    CDeviceType deviceType{u"<fdt:DtmDeviceType xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
                           u"<fdt:VersionInformation name='Gauge' vendor='Maker' version='1.2' "
                           u"date='2020-03-04'/></fdt:DtmDeviceType>",
                           nullptr};
    CDocumentationService documentation{{parameters, services, device, base, base, functions, &deviceType}};
};
} // namespace

TEST_F(DocumentationServiceTest, ASingleSectionIsTheRootListAndShowsTheOfflineValues) {
    ASSERT_TRUE(documentation.AddDocumentation(Function, u"", u"All"));
    // Tag is hidden below, Limits is an array and Missing does not exist. All three are left out
    // of the outline without an error.
    for (const int32_t id : {Unit, Limit, Count, Alarms, Day, Tag, Limits, Missing})
        documentation.AddParameter(id, Function, 0);
    Offline(Tag).SetVisible(false);
    Offline(Count).GetValueWrapper().SetUInt8(9);
    // This range is the full span of an 8-bit value, and the document gives no numbers for it.
    Offline<CNumericParameter>(Count).SetRange({0, 255});
    Offline<CNumericParameter>(Limit).AddRange({30, 40});

    const std::u16string document = Print();
    EXPECT_EQ(Outline(document), "All(##unit=##bar ##limit=2.5 ##count=9 ##alarms=0x0104 ##day=2000-01-01)");
    // The documentation was added without a title, so the title is made of the name and version of
    // the device type.
    EXPECT_EQ(Values(document, u"/FDT/@title | /FDT/fdt:VersionInformation/@*"),
              "Gauge 1.2 Gauge Maker 1.2 2020-03-04");
    EXPECT_EQ(Values(document, u"//fdt:EnumeratorEntry/@name | //@number"), "##bar -1.0 20.0 -1.0 20.0");
}

TEST_F(DocumentationServiceTest, TheWorkerLeavesTheDeviceTypeToTheFramesThread) {
    documentation.AddDocumentation(Function, u"", u"");
    std::u16string document;
    // Print needs the device type, which belongs to this thread, so the worker has to call over
    // and wait for an answer.
    const Thread worker([&] { document = Print(); });

    // Until the worker calls this thread, which does not answer yet.
    const Waitable* const ended[] = {&worker};
    // Returns when a call arrives, without handling it. The worker is in the list as well, so the
    // wait also ends if it finishes without calling.
    MsgWaitForMultipleObjects(ended, /*all=*/false, INFINITE);
    // Changed while the worker is still waiting. A worker that read the device type by itself
    // would have seen 1.2, so "Gauge 2.0" shows that the data was fetched here, during the pumping
    // wait.
    deviceType.SetVersionInfo(u"Gauge", u"Maker", u"2.0", u"2021-01-01");
    WaitPumpingMessages(worker, INFINITE);
    EXPECT_EQ(Values(document, u"/FDT/@title"), "Gauge 2.0");
}

TEST_F(DocumentationServiceTest, SectionsKeepTheOrderInWhichTheyWereAdded) {
    // Before a documentation exists for the function, there is nothing that sections or parameters
    // could be added to.
    EXPECT_FALSE(documentation.AddSection(5, u"Five", Function));
    EXPECT_FALSE(documentation.AddParameter(Count, Function, 0));
    documentation.AddDocumentation(Function, u"Title", u"");
    // A function has one documentation, so a second is refused whatever its kind.
    EXPECT_FALSE(documentation.AddLayoutDocumentation(Function, OnlineDataSet, u"Again", u""));
    EXPECT_TRUE(documentation.AddSection(5, u"Five", Function));
    EXPECT_TRUE(documentation.AddSection(3, u"Three", Function));
    EXPECT_FALSE(documentation.AddSection(5, u"Again", Function));
    // Section 8 was never added. The parameter is accepted but does not appear in the document,
    // and removing it below returns false. Count is added twice to section 3 and is printed twice.
    for (const auto& [id, section] : {std::pair(Count, 3), {Limit, 3}, {Count, 3}, {Unit, 5}, {Day, 8}})
        EXPECT_TRUE(documentation.AddParameter(id, Function, section));
    // Five comes before Three because it was added first; the ids do not sort them. Section 0
    // exists from the start and is called "General" when it has no title and is not alone.
    EXPECT_EQ(Outline(Print()), "(General() Five(##unit=##bar) Three(##count=0 ##limit=2.5 ##count=0))");

    // Removes both entries of Count, as the next outline shows.
    EXPECT_TRUE(documentation.RemoveParameter(Count, Function, 3));
    EXPECT_FALSE(documentation.RemoveParameter(Day, Function, 8));
    EXPECT_TRUE(documentation.RemoveSection(5, Function));
    EXPECT_FALSE(documentation.RemoveSection(5, Function));
    documentation.SetFirstSectionTitle(u"First", Function);
    EXPECT_EQ(Outline(Print()), "(First() Three(##limit=2.5))");
    // With one section left, that section becomes the root list itself, and with none the root is
    // empty.
    documentation.RemoveSection(0, Function);
    EXPECT_EQ(Outline(Print()), "Three(##limit=2.5)");
    documentation.RemoveSection(3, Function);
    EXPECT_EQ(Outline(Print()), "()");
}

TEST_F(DocumentationServiceTest, AUserDocumentationComesFirstAndIsReturnedAsItIs) {
    EXPECT_EQ(Print(), u"");
    documentation.AddDocumentation(Function, u"", u"Own");
    // Registered although it is not valid: the failure is logged, and the text is later returned
    // unchanged. The second registration is refused because one is already there, and it adds no
    // log entry.
    EXPECT_TRUE(documentation.RegisterUserDocumentation(Function, u"<not valid"));
    EXPECT_FALSE(documentation.RegisterUserDocumentation(Function, u"<second/>"));
    EXPECT_EQ(documentation.GetDocumentationForFunctionCall(WriteFunctionCall(Function), {}, {}),
              u"<not valid");
    EXPECT_THAT(services.log, ElementsAre(StartsWith("0 Failed to validate user documentation XML")));
    // A call that names no function gives an empty text.
    EXPECT_EQ(documentation.GetDocumentationForFunctionCall(u"<FDT/>", {}, {}), u"");

    EXPECT_TRUE(documentation.UnregisterUserDocumentation(Function));
    EXPECT_EQ(Outline(Print()), "Own()");
    // Neither a function without documentation nor a call without a function counts as an error
    // for the user.
    EXPECT_THAT(base.TakeTold(), IsEmpty());
}

TEST_F(DocumentationServiceTest, ALayoutDocumentationFollowsTheMenusOrTheLayoutFile) {
    AddMenu();
    documentation.AddLayoutDocumentation(Function, OnlineDataSet, u"Online UI", u"online section");
    Online(Count).GetValueWrapper().SetUInt8(5);
    // Sublists come before the variables of their list, although Range was added last. Count is 5
    // because the online set was chosen, and Factory is missing because the default user has no
    // OEM service rights.
    EXPECT_EQ(Outline(Print()), "(Setup(Range(##limit=2.5) ##unit=##bar ##count=5))");
    EXPECT_THAT(Outline(Print(UploadBeforePrint::No, {.oemService = true})),
                testing::EndsWith(" Factory())"));

    // Entry A points to view 7, whose control has tag 3, which is Count. Entry B has no view and
    // gives an empty list.
    CUIService fromFile(environment,
                        WriteFile("<UILayoutDescription><NavigationArea><Entry label='A' "
                                  "assignedApplicationViewId='7'/><Entry label='B'/></NavigationArea>"
                                  "<ApplicationArea><GenericView viewId='7'><C tag='3'/></GenericView>"
                                  "</ApplicationArea></UILayoutDescription>"));
    documentation.SetUIService(&fromFile);
    EXPECT_EQ(Outline(Print()), "(A(##count=5) B())");
}

TEST_F(DocumentationServiceTest, StaleOnlineValuesAreReadFirstUntilAReadFails) {
    AddMenu();
    documentation.AddLayoutDocumentation(Function, OnlineDataSet, u"", u"");
    // Eleven seconds are enough for a value to count as stale. Unit is left as it is and does not
    // appear among the reads.
    MakeOlder(Online(Count), 11);
    MakeOlder(Online(Limit), 11);
    // Two reasons not to read: the caller did not ask for it, and the device is not online.
    Print(UploadBeforePrint::No);
    base.state = DTMState::Configured;
    Print(UploadBeforePrint::Yes);
    EXPECT_THAT(device.read, IsEmpty());

    base.state = DTMState::Online;
    // The first failure ends the reading, so Limit is not tried. The user is told once, and the
    // document is still made from the values at hand.
    device.answer = [](int32_t) { throw std::runtime_error("no answer"); };
    EXPECT_THAT(Outline(Print(UploadBeforePrint::Yes)), testing::HasSubstr("##limit=2.5"));
    EXPECT_THAT(std::exchange(device.read, {}), ElementsAre(Count));
    EXPECT_THAT(base.TakeTold(), ElementsAre("error: ##ERROR_UPLOAD_PRINT"));

    device.answer = [this](int32_t) {
        // Would hang if printing held the lock of the data sets during a read.
        UseDataSetsFromAnotherThread();
        const uint8_t count = 8;
        online.SetRawValue(Count, &count);
    };
    EXPECT_THAT(Outline(Print(UploadBeforePrint::Yes)), testing::HasSubstr("##count=8"));
    EXPECT_THAT(device.read, ElementsAre(Count, Limit));
}

TEST_F(DocumentationServiceTest, TheOfflineDataSetIsNeverReadFromTheDevice) {
    AddMenu();
    documentation.AddLayoutDocumentation(Function, OfflineDataSet, u"", u"");
    MakeOlder(Offline(Count), 100);
    MakeOlder(Online(Count), 100);
    EXPECT_NE(Print(UploadBeforePrint::Yes), u"");
    EXPECT_THAT(device.read, IsEmpty());
}

TEST_F(DocumentationServiceTest, AFailureIsToldAndGivesNoDocument) {
    // No user interface is registered for this function, so there is no menu to take the layout
    // from.
    constexpr int32_t withoutUserInterface = 4;
    documentation.AddLayoutDocumentation(withoutUserInterface, OfflineDataSet, u"", u"");
    EXPECT_EQ(documentation.GetDocumentation(withoutUserInterface, {}, {}), u"");
    EXPECT_THAT(base.TakeTold(), ElementsAre("error: ##DOCUMENTATION_SERVICE_CONSTRUCTING_ERROR"));
}

TEST_F(DocumentationServiceTest, OnlyAPrintableFunctionIsSentToTheFrame) {
    documentation.RequestPrint(4);
    documentation.RequestPrint(Function);
    // Function 4 is not printable, so its request ends in the log with the id and does not reach
    // the frame.
    EXPECT_THAT(base.TakeTold(), ElementsAre("print 3"));
    EXPECT_THAT(services.log, ElementsAre("0 Error requesting printing.|4"));
}
