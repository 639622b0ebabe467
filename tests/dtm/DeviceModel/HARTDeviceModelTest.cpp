/*
 * Starts a device model whose device-specific steps do little more than log their names, and
 * compares the log, the errors told to the base and the services present with what is expected.
 * SomeDevice fills the creation hooks and can throw at one chosen step, while its services log
 * their own destruction. Messages of the model and of the steps end up in the same log, so one
 * list of lines shows the order of the whole start-up and shutdown.
 */
#include "dtm/DeviceModel/HARTDeviceModel.h"

#include "dtm/DeviceModel/common/IInitializer.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/transfers/DownloadService.h"
#include "dtm/DeviceModel/transfers/HartUploadService.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Paths.h"
#include "tests/support/ProcessLog.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/ScriptedHartAccess.h"

#include <gmock/gmock.h>

#include <sstream>

using testing::ElementsAre;

namespace {
// Uses the shared logger, so these lines fall between the model's own messages in the order in
// which things happen.
void Note(std::u16string_view text) { GetLogger().Log(LOG_LEVEL_INFO, {}, {}, text, {}); }

/// Logs when its owner is destroyed.
struct DestructionLog {
    explicit DestructionLog(std::u16string_view who)
        : text(std::u16string(who) + u" gone") {}
    ~DestructionLog() { Note(text); }
    std::u16string text;
};

struct Identification : IIdentificationService {
    DeviceIdentity Identify() override { return DeviceIdentity::Expected; }
    DestructionLog destruction{u"identification"};
};
// A member is destroyed before the base class, so the line appears before the real service begins
// to clean up.
struct Upload : CHartUploadService {
    using CHartUploadService::CHartUploadService;
    DestructionLog destruction{u"upload"};
};
struct Download : CDownloadService {
    using CDownloadService::CDownloadService;
    DestructionLog destruction{u"download"};
};

/// Logs each device-specific step of the start-up, and fails at one of them.
class SomeDevice final : public CHARTDeviceModel {
public:
    // The empty default matches no step, as each step has a name, so nothing fails.
    explicit SomeDevice(std::u16string_view failing = {})
        : m_failing(failing) {}

private:
    // Throws before it logs, so a step that fails leaves no line of its own.
    void Pass(std::u16string_view step) const {
        if (step == m_failing)
            throw std::runtime_error("broken");
        Note(step);
    }

    // Runs later than it is made, so it keeps its own copy of the name. The device is held by
    // reference and must outlive the step.
    struct Step : IInitializer {
        Step(const SomeDevice& device, std::u16string_view name)
            : owner(device)
            , step(name) {}
        // The line, or the failure, comes when the model runs the step and not when it asks for
        // it.
        void Initialize() override { owner.Pass(step); }
        const SomeDevice& owner;
        std::u16string step;
    };
    std::unique_ptr<IInitializer> MakeStep(std::u16string_view name) {
        return std::make_unique<Step>(*this, name);
    }

    std::unique_ptr<IIdentificationService> Callback_CreateIdentificationService() override {
        // There is no initializer to run later here, so the step logs or fails while the service
        // is being created.
        Pass(u"identification");
        return std::make_unique<Identification>();
    }
    std::unique_ptr<IUploadService>
    Callback_CreateUploadService(const CUpDownLoadEnvironment& environment) override {
        // Neither transfer service passes a step, so they cannot be made to fail and show up in
        // the log only when they are destroyed.
        return std::make_unique<Upload>(environment);
    }
    std::unique_ptr<IDownloadService>
    Callback_CreateDownloadService(const CUpDownLoadEnvironment& environment) override {
        return std::make_unique<Download>(environment);
    }
    std::unique_ptr<IExportService> Callback_CreateExportService() override {
        // Logs first and then leaves the work to the base class, so the model gets its usual
        // export service.
        Pass(u"export");
        return CHARTDeviceModel::Callback_CreateExportService();
    }

    std::unique_ptr<IInitializer> CreateMethodInitializer(CHARTMethodEnvironment&) override {
        return MakeStep(u"methods");
    }
    std::unique_ptr<IInitializer> CreateParameterInitializer(IVirtualMemory& dataSet,
                                                             ICommonServices*) override {
        // The hook serves both data sets. Their names become the steps, so a test can let either
        // of them fail.
        return MakeStep(dataSet.GetName());
    }
    std::unique_ptr<IInitializer> CreateCommandInitializer(CCommandAssembler&, CCommandSelector&) override {
        return MakeStep(u"commands");
    }
    std::unique_ptr<IInitializer> CreateCommunicationServiceInitializer(IUploadService&,
                                                                        IDownloadService&) override {
        return MakeStep(u"transfer lists");
    }
    std::unique_ptr<IInitializer> CreateMenuInitializer(IMenuBuilder&) override { return MakeStep(u"menus"); }
    std::unique_ptr<IInitializer> CreateDeviceModelServicesInitializer() override {
        return MakeStep(u"services");
    }

    std::u16string m_failing;
};

struct DeviceModelStartTest : testing::Test {
    void Start(SomeDevice& device) {
        device.Initialize(base, access, UIServiceVariant::MenuBuilder, nullptr, u"Offline", u"Online");
    }

    /// What was logged, without the lines that say when and by whom.
    std::vector<std::string> Log() const {
        std::vector<std::string> lines;
        std::istringstream text(log.Text());
        for (std::string line; std::getline(text, line);)
            if (!line.empty() && line.front() != '[')
                lines.push_back(line);
        return lines;
    }

    // Declared first, so it is there before the base and the access and is destroyed after them.
    ProcessLog log;
    RecordingDTMBase base;
    ScriptedHartAccess access;
};
} // namespace

TEST_F(DeviceModelStartTest, ServicesAreCreatedAndDestroyedInOrder) {
    {
        // The inner block ends the device's life before the log is read; otherwise the shutdown
        // lines would be missing.
        SomeDevice device;
        Start(device);

        IParameters& parameters = device.GetParameters();
        EXPECT_EQ(parameters.GetCurrentDataSetId(), OnlineDataSet);
        using Buffer = IVirtualMemory::Buffer;
        for (const auto& [id, hasEdits] :
             {std::pair(OfflineDataSet, true), std::pair(OnlineDataSet, false)}) {
            const IVirtualMemory& dataSet = parameters.GetDataSet(id);
            // Different addresses mean that the data set has an edit buffer of its own. The online
            // one is expected to return its main buffer for both.
            EXPECT_EQ(&dataSet.GetBuffer(Buffer::Edit) != &dataSet.GetBuffer(Buffer::Main), hasEdits);
            EXPECT_EQ(dataSet.GetPrimitiveParameter(2).GetName(), u"tag");
        }
        EXPECT_EQ(device.GetCommonServices().GetLookupService().GetIDForName(u"tag"), 2);
        EXPECT_NE(device.GetOnlineConsistencyService(), nullptr);
        // A start that succeeds must not tell the base of any error.
        EXPECT_THAT(base.TakeTold(), testing::IsEmpty());
    }
    // ElementsAre wants exactly these lines in this order, so a new message in the model or a
    // moved step must be entered here too. The online parameters come before the offline ones, and
    // the identification service is destroyed only after the logger has ended.
    EXPECT_THAT(
        Log(), ElementsAre(
                   "Device Model Logger created.", "Initializing Device Model!",
                   "Diagnosis Parameters are up and running!", "Configuration Parameters are up and running!",
                   "Communication is up and running!", "identification", "FDT Services are up and running!",
                   "methods", "Method Layer is up and ready!", "UI Service is up and running!", "export",
                   "OnlineParameters", "OfflineParameters", "commands", "transfer lists", "menus", "services",
                   "Device Model is up and running!", "Shutting down Device Model ...", "upload gone",
                   "download gone", "Device Model Logger terminated.", "identification gone"));
}

TEST_F(DeviceModelStartTest, AFailureNamesItsStepAndKeepsTheEarlierServices) {
    struct Case {
        std::u16string_view step;
        const char* method;
        // In the order in which they are told: the error of the step, if it has one, comes before
        // that of the whole model.
        std::vector<std::string> errors;
        bool hasUpload;
        bool hasExport;
    };
    const std::string whole = "error: ##ERROR_CREATING_DEVICE_MODEL";
    // Each case fails later than the one before, so more services exist: at identification there
    // is no upload service yet, at methods there is one but no export service, and at the offline
    // parameters both are there.
    const Case cases[] = {
        {u"identification", "CreateIdentificationService", {whole}, false, false},
        {u"methods", "CreateOperations", {"error: ##ERROR_CREATING_OPERATIONS", whole}, true, false},
        {u"export", "CreateExportService", {"error: ##ERROR_CREATING_EXPORT_SERVICE", whole}, true, false},
        {u"OfflineParameters", "Callback_RunInitializers", {whole}, true, true},
    };
    for (const Case& example : cases) {
        SCOPED_TRACE(ToUtf8(example.step));
        // A new device for each case, so no service is left over from the previous one.
        SomeDevice device(example.step);
        // The source of the error must name the method in which the start broke off.
        EXPECT_THAT(ToUtf8(KeepError([&] { Start(device); }).GetSource()),
                    testing::HasSubstr(example.method));
        // Compared with the errors of this case alone, so taking them must also clear them for the
        // next round.
        EXPECT_EQ(base.TakeTold(), example.errors);
        // Communication starts before the earliest step that fails here, so it is present in every
        // case.
        EXPECT_NE(device.GetCommunicationService(), nullptr);
        EXPECT_EQ(device.GetUploadService() != nullptr, example.hasUpload);
        EXPECT_EQ(device.GetExportService() != nullptr, example.hasExport);
        // Missing in every case, even in the last one, which gets as far as the initializers.
        EXPECT_EQ(device.GetOnlineConsistencyService(), nullptr);
    }
    // The log covers the whole test, so the four cases together leave the line four times.
    EXPECT_THAT(Log(), testing::Contains("Could not create Device Model").Times(4));
}

TEST_F(DeviceModelStartTest, ALayoutFileIsLookedForBesideTheDtm) {
    const TemporaryFolder folder;
    // Expressed from the module's directory, so the file is found only if the model resolves the
    // name against that directory and not against the current one.
    const auto relative =
        std::filesystem::relative(folder.Path() / "Layout.xml", NativePath(GetModuleDirectory()));
    ReplaceFileContent(folder.File(u"Layout.xml"), "<UILayoutDescription progId='Online'/>");
    SomeDevice device;
    // The name must be set before Initialize, which chooses the layout file variant.
    device.SetLayoutFileName(relative.u16string());
    // Called directly, because Start asks for the menu builder.
    device.Initialize(base, access, UIServiceVariant::LayoutFile, nullptr, u"Offline", u"Online");
    // The file describes the same id that is asked for here, so finding its attribute in the
    // answer shows that the file was read.
    EXPECT_THAT(ToUtf8(device.GetUIService()->GetLayoutDescription({}, u"Online", OnlineDataSet)),
                testing::HasSubstr("progId"));
    // With a layout file the step that builds menus must not run, though the device offers it.
    EXPECT_THAT(Log(), testing::Not(testing::Contains("menus")));
}
