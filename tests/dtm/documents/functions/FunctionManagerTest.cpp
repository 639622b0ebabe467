#include "dtm/documents/IDTMBaseCallback.h"
#include "dtm/documents/UIManager.h"
#include "dtm/documents/functions/FunctionActiveX.h"
#include "dtm/documents/functions/FunctionCall.h"
#include "dtm/documents/functions/FunctionManagerImpl.h"
#include "platform/com/Registry.h"
#include "tests/dtm/documents/WithSchemas.h"
#include "tests/support/RecordingContainerServices.h"
#include "tests/support/RecordingNotification.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {
// 2 is a user interface, 5 a command for service only, 6 has no object, 7 is disabled.
constexpr std::u16string_view Functions =
    uR"(<FDT xmlns='x-schema:DTMFunctionsSchema.xml' xmlns:appId='x-schema:FDTApplicationIdSchema.xml'>
    <Functions label='{NO_SUCH_KEY}'>
      <StandardFunction functionId='2' printableStandardFunction='1'>
        <Status enabled='0' checked='1'/><appId:ApplicationId applicationId='fdtOfflineParameterize'/>
      </StandardFunction>
      <Function functionId='5' label='' printable='1'><Status enabled='1' visible='0'/></Function>
      <Function functionId='6' label='' printable='0'><Status enabled='1'/></Function>
      <Function functionId='7' label=''><Status enabled='0'/></Function>
    </Functions></FDT>)";

std::u16string Phase(std::u16string_view word) {
    return u"<FDT xmlns='x-schema:FDTOperationPhaseSchema.xml' operationPhase='" + std::u16string(word) +
           u"'/>";
}

struct ServiceCommand final : CFunctionBase, IFunctionCommand {
    ServiceCommand()
        : CFunctionBase(5, {OperationPhase::Service}) {}
    void Execute(std::u16string_view invokeId, IDTMNotification* sink) override {
        sink->SignalFunctionFinished(invokeId, true);
    }
};

struct Dtm final : RecordingNotification, RecordingContainerServices, IDTMBaseCallback {
    std::function<void(const IXMLDOMDocument2&)> update = [](const IXMLDOMDocument2&) {};
    std::function<bool(bool&)> execute = [](bool&) { return false; };

    void Callback_ConfigureLogging() override {}
    void Callback_UpdateFunctions(const IXMLDOMDocument2& functions, OperationPhase) override {
        update(functions);
    }
    bool Callback_ExecuteFunction(int32_t, std::u16string_view, std::u16string&, bool& handled) override {
        return execute(handled);
    }
};

class FunctionManager : public WithSchemas {
protected:
    FunctionManager() {
        uiManager.Initialize({&dtm, [](auto*) {}}, dtm, nullptr);
        manager.Init(dtm, dtm);
        manager.LoadTemplate(Functions);
        manager.RegisterFunction(std::make_unique<CFunctionActiveX>(2, u"Test.Control", uiManager));
        manager.RegisterFunction(std::make_unique<ServiceCommand>());
    }
    std::string Enabled(std::u16string_view phase) {
        return Selected(Valid(manager.GetXML(Phase(phase))), u"//@enabled");
    }
    CBaseException Execute(int32_t id) {
        return KeepError([&] { manager.ExecuteFunction(u"call", WriteFunctionCall(id)); });
    }

    Dtm dtm;
    CUIManager uiManager;
    CFunctionManagerImpl manager;
};
} // namespace

TEST_F(FunctionManager, TheListFollowsPhaseOpenControlsAndTheCallback) {
    EXPECT_EQ(Enabled(u"service"), "1 1 1 0");
    EXPECT_EQ(Enabled(u"runtime"), "1 0 1 0");
    uiManager.RegisterControl(u"Test.Control", u"1", nullptr);
    EXPECT_EQ(Enabled(u"notSupported"), "0 1 1 0");
    uiManager.UnregisterControl(u"1");
    dtm.update = [](const IXMLDOMDocument2& list) {
        SetNodeValueByXPath(list, u"//Function/Status/@enabled", u"0");
    };
    EXPECT_EQ(Enabled(u"service"), "1 0 1 0");
    EXPECT_EQ(Selected(manager.GetDocument(), u"//Functions/@label | //@checked | //@visible"),
              "##NO_SUCH_KEY 0 1");

    EXPECT_EQ(ErrorOf([&] { manager.GetXML(u"<FDT operationPhase='service'/>"); }), ErrorCode::InvalidXml);
    EXPECT_EQ(ErrorOf([&] { manager.RegisterFunction(std::make_unique<ServiceCommand>()); }),
              ErrorCode::InvalidKey);
    manager.Clear();
    EXPECT_EQ(ErrorOf([&] { Enabled(u"service"); }), ErrorCode::NotInitialized);
}

TEST_F(FunctionManager, RefusesWhatIsUnknownDisabledOrAUserInterface) {
    Enabled(u"service");
    for (const auto& [id, description] : {std::pair{99, u"99"}, {7, u"7"}, {2, u"2 (is user interface!)"}}) {
        const CBaseException error = Execute(id);
        EXPECT_EQ(error.GetErrorCode(), ErrorCode::FunctionNotFound);
        EXPECT_EQ(error.GetDescription(), description);
    }
    EXPECT_EQ(ErrorOf([&] { manager.ExecuteFunction(u"call", Phase(u"service")); }), ErrorCode::InvalidXml);
    EXPECT_THAT(dtm.TakeTold(), IsEmpty());
}

TEST_F(FunctionManager, EveryAcceptedCallEndsOnce) {
    EXPECT_FALSE(Execute(5).IsSet());
    EXPECT_FALSE(Execute(6).IsSet());
    EXPECT_THAT(dtm.TakeTold(), ElementsAre("function call succeeded", "function call failed"));

    dtm.execute = [](bool&) -> bool { throw std::runtime_error("broken"); };
    EXPECT_EQ(Execute(6).GetErrorCode(), ErrorCode::StandardException);
    EXPECT_THAT(dtm.TakeTold(), ElementsAre("function call failed"));

    dtm.execute = [](bool& handled) { return handled = true; };
    EXPECT_FALSE(Execute(6).IsSet());
    EXPECT_THAT(dtm.TakeTold(), IsEmpty());
}

TEST_F(FunctionManager, FindsAndOpensTheControlOfAFunction) {
    const std::u16string call = WriteFunctionCall(2);
    SetRegistryFile({});
    EXPECT_EQ(ErrorOf([&] { manager.FindActiveXClassId(call); }), ErrorCode::InvalidProgId);
    const RegistryValue entry[] = {{u"Test.Control\\CLSID", u"", u"{5a08f1d5-6459-46e5-b3b9-ca48a80d7346}"}};
    RegUpdate(HKEY_CLASSES_ROOT, {}, entry);
    EXPECT_EQ(manager.FindActiveXClassId(call), u"5A08F1D5-6459-46E5-B3B9-CA48A80D7346");
    EXPECT_EQ(ErrorOf([&] { manager.FindActiveXProgId(WriteFunctionCall(5)); }), ErrorCode::FunctionNotFound);

    CFunctionActiveX(2, u"Test.Control", uiManager).Execute(u"call", &dtm);
    EXPECT_THAT(dtm.TakeTold(), ElementsAre("open: " + ToUtf8(call), "function call succeeded"));
}

TEST_F(FunctionManager, WritesCallsForWhatMayBeUsedOrPrinted) {
    const auto print = [&](int32_t id, FunctionCheck check) {
        return manager.CreatePrintFunctionCall(id, check, OperationPhase::Runtime, ApplicationId::Diagnosis);
    };
    constexpr std::u16string_view Content = u"//@func:functionId | //@ops:operationPhase | //@applicationId";
    EXPECT_EQ(Selected(Valid(print(2, FunctionCheck::On)), Content), "2 runtime fdtDiagnosis");
    EXPECT_NO_THROW(print(5, FunctionCheck::On));
    EXPECT_NO_THROW(print(6, FunctionCheck::Off));
    EXPECT_EQ(ErrorOf([&] { print(6, FunctionCheck::On); }), ErrorCode::FunctionNotFound);

    const auto use = [&](int32_t id) {
        return manager.CreateFunctionCall(id, FunctionCheck::On, OperationPhase::NotSupported,
                                          ApplicationId::None);
    };
    EXPECT_EQ(Selected(Valid(use(6)), Content), "6 notSupported");
    EXPECT_EQ(ErrorOf([&] { use(7); }), ErrorCode::FunctionNotFound);
}
