// The DTM's real module in a frame with a simulated transmitter, on held time.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "frame/host/Documents.h"
#include "frame/host/Frame.h"
#include "frame/host/Installation.h"
#include "platform/com/Apartment.h"
#include "platform/com/Classes.h"
#include "platform/com/Library.h"
#include "platform/com/Registry.h"
#include "platform/fdt/EditSession.h"
#include "platform/fdt/IDTMBaseServices.h"
#include "platform/fdt/IParameterAccess.h"
#include "platform/fdt/IUpdateUI.h"
#include "platform/fdt/NotificationKind.h"
#include "platform/text/Utf.h"
#include "platform/threads/Clock.h"
#include "tests/support/Modules.h"

#include <gmock/gmock.h>

#include <filesystem>

/// Stands in for a user interface and keeps what the DTM tells it.
class RecordingControl final : public ComObject<IDtmActiveXControl, IUpdateUI> {
public:
    HRESULT Init(BSTR, BSTR, IDtm*, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT PrepareToRelease(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT Notify(int32_t kind, VARIANT text) override {
        told.emplace_back(kind, ToUtf8(TextOf(text.bstrVal)));
        if (inNotify)
            inNotify(kind, told.back().second);
        return S_OK;
    }

    /// The texts of the notifications of one kind.
    std::vector<std::string> Texts(NotificationKind kind) const {
        std::vector<std::string> texts;
        for (const auto& [toldKind, text] : told)
            if (toldKind == kind)
                texts.push_back(text);
        return texts;
    }

    std::vector<std::pair<int32_t, std::string>> told;
    std::function<void(int32_t kind, const std::string& text)> inNotify;
};

/// Knows the DTM through COM alone. A rule of FDT that the DTM breaks fails the test.
class HostedDtm : public testing::Test, protected Host::FrameListener {
protected:
    using Transfer = Host::Transfer;
    using Action = EditSessionAction;

    explicit HostedDtm(Host::FrameVersion version = Host::FrameVersion::Fdt_1_2_1,
                       std::u16string_view userLevel = u"planningEngineer")
        : frame({.schemaFolder = FromUtf8(SchemaFolder().string()),
                 .version = version,
                 .userLevel = std::u16string(userLevel),
                 .inspects = true},
                *this, line) {
        SetRegistryFile({});
        EXPECT_EQ(RegisterLibrary(ModulePath(u"VatnorDtm.dll")), S_OK);
        line.observer = [this](uint8_t command, auto, auto) {
            commands.push_back(command);
            if (const auto hook = afterExchange)
                hook(command);
        };
    }
    void TearDown() override {
        afterExchange = nullptr;
        inDialog = inStore = inTransferFinished = inStateChange = nullptr;
        EXPECT_TRUE(frame.Release());
        Settle();
    }

    static std::filesystem::path SchemaFolder() { return std::filesystem::absolute("platform/fdt/schemas"); }
    static ComPtr<IDtm> CreateDtm() { return CreateInstance<IDtm>(u"VantorDtm.DTMCore"); }
    void Start() { frame.InitNew(CreateDtm()); }
    void StartOnline() {
        Start();
        ASSERT_TRUE(frame.Connect());
    }
    void StartUploaded() {
        StartOnline();
        ASSERT_TRUE(frame.Run(Transfer::Upload));
        Settle();
        finished.clear();
        commands.clear();
    }
    /// Releases the DTM, and loads a new one from what the frame has stored.
    void Reload() {
        ASSERT_TRUE(frame.Release());
        frame.Load(CreateDtm(), std::string(stored));
    }
    /// Lets the DTM finish what it has queued.
    void Settle() { clock.Turn(10 * 60 * 1000); }

    /// Another transmitter of the same type takes the place of the one on the line. A connection is made to
    /// one device, so let it end too.
    Simulation::TransmitterState& FitSpare() {
        Simulation::TransmitterSettings settings = (spare ? spare->State() : state).settings;
        ++settings.deviceId;
        line.Replace(spare.emplace(settings));
        commands.clear();
        return spare->State();
    }
    /// Runs the action once, when so many more exchanges have reached the device and before the last of them
    /// is answered.
    void AfterExchanges(size_t count, std::function<void()> action) {
        afterExchange = [this, due = commands.size() + count, action = std::move(action)](uint8_t) {
            if (commands.size() == due)
                action();
        };
    }
    /// Makes the worker wait for the channel, so that requests pile up behind it until ResumeWorker.
    void BlockWorker() {
        frame.Channel().SetStalled(true);
        ASSERT_TRUE(Manage(OnlineView, Action::ReadParameter, u"7"));
        clock.Turn(100);
    }
    void ResumeWorker() {
        frame.Channel().SetStalled(false);
        Settle();
    }
    /// Disconnects while the worker is blocked, and resumes it once the queue has been flushed.
    void DisconnectBlocked() {
        VARIANT_BOOL started = VARIANT_FALSE;
        frame.Dtm()->PrepareToReleaseCommunication(&started);
        ASSERT_EQ(started, VARIANT_TRUE);
        clock.Turn(100);
        frame.Channel().SetStalled(false);
        ASSERT_TRUE(frame.Disconnect());
        Settle();
    }

    /// A number of the offline configuration, as the frame sees it.
    double Configured(std::u16string_view name) const {
        return std::stod(
            ToUtf8(Host::ValueOf(FindVariable(frame.GetParameters(), name), u"fdt:Value//@number")));
    }
    bool Configure(std::u16string_view name, std::u16string_view number) const {
        const IXMLDOMDocument2 parameters = frame.GetParameters();
        SetVariable(parameters, name, number);
        return frame.SetParameters(parameters);
    }
    static void SetVariable(const IXMLDOMDocument2& parameters, std::u16string_view name,
                            std::u16string_view number) {
        const IXMLDOMNode variable = FindVariable(parameters, name);
        variable.selectSingleNode(u"fdt:Value//fdt:NumberData").setAttribute(u"number", number);
        variable.selectSingleNode(u"fdt:StatusInformation").setAttribute(u"writeAccess", u"1");
    }
    static IXMLDOMNode FindVariable(const IXMLDOMDocument2& parameters, std::u16string_view name) {
        return parameters.selectSingleNode(u"//fdt:DtmVariable[@name='" + std::u16string(name) + u"']");
    }

    // What a user interface does.

    ComPtr<IDTMBaseServices> Services() const { return frame.Dtm().As<IDTMBaseServices>(); }
    ComPtr<IParameterAccess> Access() const { return frame.Dtm().As<IParameterAccess>(); }

    void OpenView(ViewMode view) {
        const bool online = view == OnlineView;
        VARIANT_BOOL locked = VARIANT_FALSE;
        Services()->RegisterActiveXControl(
            Bstr(online ? u"VANTORDTMGUI.PressureConfigView" : u"VANTOROFFLINEGUI.PressureConfig").Get(),
            Bstr(InvokeIdOf(view)).Get(), control.Get(), VARIANT_TRUE, &locked);
        int32_t mode = 0;
        Access()->GetViewMode(Bstr(Host::FunctionCallDocument(online ? 3 : 2)).Get(), &mode);
        EXPECT_EQ(mode, view);
        SetItem(online ? u"SetOnlineView" : u"SetOfflineView");
    }
    /// Opens it and waits until the online values are read.
    void OpenOnlineView() {
        OpenView(OnlineView);
        Manage(OnlineView, Action::Refresh);
        Settle();
        control->told.clear();
        commands.clear();
    }
    void CloseView(ViewMode view) {
        Manage(view, Action::DiscardEdits);
        VARIANT_BOOL unlocked = VARIANT_FALSE;
        Services()->UnregisterActiveXControl(Bstr(InvokeIdOf(view)).Get(), VARIANT_TRUE, &unlocked);
    }

    bool Manage(int32_t view, Action action, std::u16string_view data = {}) const {
        VARIANT_BOOL accepted = VARIANT_FALSE;
        EXPECT_EQ(
            Access()->ManageEditSession(view, static_cast<int32_t>(action), Bstr(data).Get(), &accepted),
            S_OK);
        return accepted == VARIANT_TRUE;
    }
    void Edit(ViewMode view, Transmitter::ParameterId id, std::u16string_view value) const {
        Bstr error;
        EXPECT_EQ(Access()->SetEngineeringValue(view, id, Bstr(value).Get(), error.Out()), S_OK);
        EXPECT_EQ(ToUtf8(error.View()), "");
    }
    /// Applies the edits and waits until that is done.
    void Apply(ViewMode view) {
        EXPECT_TRUE(Manage(view, Action::ApplyEdits));
        Settle();
    }
    IXMLDOMDocument2 Describe(ViewMode view, Transmitter::ParameterId id) const {
        int32_t kind = 0;
        Bstr description;
        EXPECT_EQ(Access()->GetParameterDescription(view, id, &kind, description.Out()), S_OK);
        return Host::Parse(description.View());
    }
    /// The value that a user interface shows, edits included.
    std::string Shown(ViewMode view, Transmitter::ParameterId id) const {
        return ToUtf8(Host::ValueOf(Describe(view, id), u"//@value"));
    }

    std::string Item(std::u16string_view name) const {
        Variant value;
        EXPECT_EQ(Services()->GetItem(Bstr(name).Get(), value.Out()), S_OK);
        return ToUtf8(value.Text());
    }
    /// The entries of the activity log, without date, time and category.
    std::vector<std::string> LogEntries() const {
        const std::string log = Item(u"OnlineActivityLog"), separator = "|~%~|";
        std::vector<std::string> entries;
        size_t start = 0, field = 0;
        for (size_t end; (end = log.find(separator, start)) != log.npos; start = end + separator.size())
            if (++field % 4 == 0)
                entries.push_back(log.substr(start, end - start));
        return entries;
    }
    HRESULT SetItem(std::u16string_view name, std::u16string_view value = {}) const {
        VARIANT_BOOL result = VARIANT_FALSE;
        return Services()->SetItem(Bstr(name).Get(), Variant(value).Get(), &result);
    }

    // What the frame hears.

    void OnError(std::u16string_view message) override { errors.push_back(ToUtf8(message)); }
    UserAnswer Ask(const Host::UserMessage& message) override {
        dialogs.push_back(ToUtf8(message.text));
        EXPECT_TRUE(message.buttons == Buttons::Ok || message.defaultButton == Button::No ||
                    message.defaultButton == Button::Cancel)
            << "A key that is pressed by accident writes or loses something: " << dialogs.back();
        if (inDialog)
            inDialog();
        return UserAnswer::Ok;
    }
    bool Store(std::string_view stream) override {
        stored = stream;
        if (const auto hook = std::exchange(inStore, nullptr)) // the hook may have the DTM save again
            hook();
        return true;
    }
    void OnTransferFinished(Transfer, std::u16string_view invokeId, bool success) override {
        finished.emplace_back(invokeId, success);
        if (inTransferFinished)
            inTransferFinished();
    }
    bool CloseControl(std::u16string_view invokeId) override {
        CloseView(invokeId == InvokeIdOf(OnlineView) ? OnlineView : OfflineView);
        return true;
    }
    void OnOnlineStateChanged(bool) override {
        if (inStateChange)
            inStateChange();
    }
    void OnViolation(std::u16string_view what) override { ADD_FAILURE() << ToUtf8(what); }

    static std::u16string_view InvokeIdOf(ViewMode view) {
        return view == OnlineView ? u"online" : u"offline";
    }

    TestClock clock;
    ComScope com;
    Simulation::SimulatedTransmitter device{Host::InstalledTransmitter()};
    Simulation::TransmitterState& state = device.State();
    std::optional<Simulation::SimulatedTransmitter> spare;
    Simulation::HartLine line{device};
    const ComPtr<RecordingControl> control = MakeObject<RecordingControl>();

    std::vector<int> commands;
    std::vector<std::string> errors;
    std::vector<std::string> dialogs;
    std::vector<std::pair<std::u16string, bool>> finished;
    std::string stored;

    // Run on the frame's thread while a thread of the DTM waits for it.
    std::function<void(uint8_t command)> afterExchange;
    std::function<void()> inDialog;
    std::function<void()> inStore;
    std::function<void()> inTransferFinished;
    std::function<void()> inStateChange;

    Host::Frame frame;
};
