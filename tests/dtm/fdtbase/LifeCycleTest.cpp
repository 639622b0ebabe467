#include "dtm/base/IDTMNotification.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/communication/IChannelAdministration.h"
#include "dtm/communication/IFdtInterfaceAccess.h"
#include "dtm/fdtbase/UserInfo.h"
#include "platform/com/Classes.h"
#include "platform/fdt/IChannelDictionary.h"
#include "platform/fdt/IFdtChannel.h"
#include "tests/dtm/fdtbase/DtmFixture.h"
#include "tests/support/OtherForms.h"

using namespace std::string_literals;
using enum DTMState;
using LifeCycle = DtmFixture;

TEST(LifeInAFrame, FromCreationThroughSavingAndLoadingToRelease) {
    for (const auto version : {Host::FrameVersion::Fdt_1_2, Host::FrameVersion::Fdt_1_2_1}) {
        TestFrame host(InspectingFrame(version));
        bool destroyed = false;
        {
            const auto dtm = SmallDtm::Create();
            dtm->whenDestroyed = [&] { destroyed = true; };
            host.frame.InitNew(dtm);
            EXPECT_TRUE(host.frame.GetFunctions().selectSingleNode(u"//Function"));
            ASSERT_TRUE(host.frame.Connect());
            for (const DTMState state : {GoingOnline, Online, GoingOffline, CommunicationSet})
                dtm->GetDTMStatus().SetState(state, {});
            EXPECT_THAT(host.told.onlineStates, ElementsAre(true, false));
            dtm->tag.SetString(u"PT-7 <&>");
        }
        EXPECT_FALSE(destroyed);
        ASSERT_TRUE(host.frame.Release());
        EXPECT_TRUE(destroyed);
        EXPECT_FALSE(GetXMLLoader().GetSchemaCache()) << "the last DTM of the process leaves nothing behind";
        ASSERT_EQ(host.told.streams.size(), 1U) << "what is not saved yet is saved before the release";

        host.frame.Load(SmallDtm::Create(), host.told.streams.back());
        EXPECT_FALSE(host.frame.IsDirty());
        EXPECT_EQ(Host::ValueOf(host.frame.GetParameters(), u"//@fdt:tag"), u"PT-7 <&>");
        EXPECT_THAT(host.told.errors, IsEmpty());
    }
}

TEST_F(LifeCycle, ACallInTheWrongStateIsRefusedAndLogged) {
    Configure();
    EXPECT_FALSE(Ask(&CDTMBase::_Config, Host::UserInformationDocument(u"observer")));
    EXPECT_THAT(log.Text(), HasSubstr("PT-1"));
    EXPECT_THAT(log.Text(), HasSubstr("IDtm::Config [State:Configured]"));
    EXPECT_EQ(dtm->GetUserInfo().GetUserLevel(), UserLevel::Maintenance);
    EXPECT_EQ(dtm->_InitNew(), E_FAIL);
}

TEST_F(LifeCycle, AMissingOutPointerIsRefusedBeforeAnyWork) {
    Configure();
    CDTMBase& base = *dtm.Get();
    for (const HRESULT result :
         {base._PrepareToRelease(nullptr), base._GetFunctions({}, nullptr), base._GetInformation(nullptr),
          base._GetParameters({}, nullptr), base._SetParameters({}, {}, nullptr), base._GetChannels(nullptr),
          base._GetClassID(nullptr), base._GetSizeMax(nullptr), base._GetText({}, nullptr),
          base._GetDTMInfo(nullptr), base._GetItem({}, nullptr), base._SetItem({}, {}, nullptr),
          base._LockDataSet(nullptr)})
        EXPECT_EQ(result, E_POINTER);
    EXPECT_EQ(dtm->State(), Configured);
    EXPECT_THAT(frame->TakeTold(), IsEmpty());
}

TEST_F(LifeCycle, TheFrameVersionChoosesTheAdapter) {
    const std::pair<std::u16string, std::optional<FdtVersion>> cases[] = {
        {u"<v major='1' minor='2' release='0' build='9'/>", FdtVersion::Fdt_1_2},
        {u"<v major='1' minor='2' release='0'/>", FdtVersion::Fdt_1_2},
        {u"<v major='1' minor='2'/>", FdtVersion::Fdt_1_2_1},
        {u"<v major='256' minor='3' release='0'/>", FdtVersion::Fdt_1_2_1},
        {u"no XML", FdtVersion::Fdt_1_2_1},
        {u"<v major='1' minor='3' release='0' build='0'/>", std::nullopt},
    };
    for (const auto& [text, version] : cases) {
        SCOPED_TRACE(ToUtf8(text));
        StartAnew();
        dtm->_InitNew();
        EXPECT_EQ(Ask(&CDTMBase::_Environment2, u"sys", frame.Get(), text), version.has_value());
        EXPECT_EQ(dtm->GetDTMStatus().GetFdtVersion(), version.value_or(FdtVersion::Fdt_1_2));
        EXPECT_EQ(dtm->GetDTMStatus().GetSystemTag(), version ? u"sys" : u"");
        EXPECT_EQ(dtm->State(), version ? NewEnabled : NewCreated);
    }
}

TEST_F(LifeCycle, EachStepOfTheStartCanFailAndBeTriedAgain) {
    dtm->_InitNew();
    const std::u16string schemas = std::exchange(frame->schemaPath, u"");
    EXPECT_FALSE(Ask(&CDTMBase::_Environment, u"sys", frame.Get()));
    frame->schemaPath = schemas;
    ASSERT_TRUE(Ask(&CDTMBase::_Environment, u"sys", frame.Get()));

    EXPECT_FALSE(InitNew(DeviceTypeNamed(u"Valve")));
    EXPECT_THAT(frame->TakeTold(),
                ElementsAre("OnErrorMessage sys " + MessageOf(ErrorCode::DeviceTypeNotSupported)));
    EXPECT_THAT(log.Text(), HasSubstr("Device type was not accepted!"));
    EXPECT_FALSE(InitNew(u"<broken"));
    ASSERT_TRUE(InitNew(DeviceTypeNamed(u"Gauge")));

    EXPECT_FALSE(Ask(&CDTMBase::_Config, u"<FDT userLevel='planningEngineer' administrator='1'/>"));
    const CUserInfo& user = dtm->GetUserInfo();
    EXPECT_EQ(user.GetUserLevel(), UserLevel::Observer) << "a refused document grants nothing";
    EXPECT_THROW(user.IsAdministrator(), CBaseException);
    ASSERT_TRUE(Ask(&CDTMBase::_Config,
                    u"<FDT xmlns='x-schema:FDTUserInformationSchema.xml'><FDTUserInformation "
                    u"userLevel='operator' administrator='true' oemService='1'/></FDT>"));
    EXPECT_EQ(user.GetUserLevel(), UserLevel::Operator);
    EXPECT_FALSE(user.IsAdministrator());
    EXPECT_TRUE(user.IsOEMService());
}

TEST_F(LifeCycle, TheFrameMayPrefixItsDocumentsAsItLikes) {
    const std::u16string information =
        u"<FDT xmlns='x-schema:DTMInformationSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>" +
        DeviceTypeNamed(u"Gauge") + u"</FDT>";
    Configure();
    const std::u16string parameters = Fetch(&CDTMBase::_GetParameters, u"FDT");
    for (size_t form = 0; form < InOtherForms(information).size(); ++form) {
        const auto write = [form](std::u16string_view document) { return InOtherForms(document)[form]; };
        StartAnew();
        Enable();
        ASSERT_TRUE(InitNew(write(information))) << ToUtf8(write(information));
        ASSERT_TRUE(Ask(&CDTMBase::_Config, write(Host::UserInformationDocument(u"operator"))));
        EXPECT_EQ(dtm->GetUserInfo().GetUserLevel(), UserLevel::Operator);
        dtm->tag.SetString(u"another");
        EXPECT_TRUE(Ask(&CDTMBase::_SetParameters, u"FDT", write(parameters)));
        EXPECT_EQ(dtm->tag.GetString(), u"PT-1");
    }
}

TEST_F(LifeCycle, TheChannelIsKeptOnlyWhenTheDtmTakesIt) {
    const TestFrame host;
    IFdtCommunication* const channel = &host.frame.Channel();
    Configure();
    const auto hasChannel = [&] { return bool(dtm->GetFdtInterfaceAccess().GetFdtCommunication()); };

    for (const auto& refusal :
         std::initializer_list<std::function<bool()>>{[] { return false; }, []() -> bool { throw 1; }}) {
        dtm->agrees = [&] {
            EXPECT_TRUE(hasChannel());
            EXPECT_EQ(dtm->State(), CommunicationSet);
            return refusal();
        };
        EXPECT_FALSE(Ask(&CDTMBase::_SetCommunication, channel));
        EXPECT_EQ(dtm->State(), Configured);
        EXPECT_FALSE(hasChannel());
    }

    dtm->agrees = [] { return true; };
    ASSERT_TRUE(Ask(&CDTMBase::_SetCommunication, channel));
    EXPECT_TRUE(Ask(&CDTMBase::_PrepareToReleaseCommunication));
    dtm->signalsReleaseItself = true;
    EXPECT_TRUE(Ask(&CDTMBase::_PrepareToReleaseCommunication));
    EXPECT_THAT(frame->TakeTold(), ElementsAre("OnPreparedToReleaseCommunication sys"));
    dtm->GetDTMStatus().SetBusy(true);
    EXPECT_FALSE(Ask(&CDTMBase::_PrepareToReleaseCommunication));

    // The worker begins to connect just after the state was checked.
    dtm->agrees = [&] { return dtm->GetDTMStatus().SetState(GoingOnline, {}), true; };
    EXPECT_FALSE(Ask(&CDTMBase::_ReleaseCommunication));
    EXPECT_TRUE(hasChannel());

    dtm->GetDTMStatus().SetState(CommunicationSet, {});
    dtm->agrees = [] { return true; };
    EXPECT_TRUE(Ask(&CDTMBase::_ReleaseCommunication));
    EXPECT_FALSE(hasChannel());
}

TEST_F(LifeCycle, ADtmThatIsInUseRefusesToGo) {
    Configure();
    for (const auto method : {&CDTMBase::_PrepareToDelete, &CDTMBase::_PrepareToRelease}) {
        dtm->GetDTMStatus().SetBusy(true);
        EXPECT_FALSE(Ask(method));
        dtm->GetDTMStatus().SetBusy(false);
        dtm->agrees = [] { return false; };
        EXPECT_FALSE(Ask(method));
        dtm->agrees = [] { return true; };
    }
    OpenControl();
    frame->refused = {"CloseActiveXControlRequest"};
    EXPECT_FALSE(Ask(&CDTMBase::_PrepareToRelease));
    EXPECT_FALSE(Ask(&CDTMBase::_PrepareToDelete));
    EXPECT_TRUE(Ask(&CDTMBase::_UnregisterActiveXControl, u"view", VARIANT_FALSE));
    EXPECT_TRUE(Ask(&CDTMBase::_PrepareToDelete));

    frame->TakeTold();
    EXPECT_TRUE(Ask(&CDTMBase::_PrepareToRelease));
    EXPECT_THAT(frame->TakeTold(), IsEmpty())
        << "a deleted instance is not saved, and the frame hears only later";
    PumpMessages();
    EXPECT_THAT(frame->TakeTold(), ElementsAre("OnPreparedToRelease sys"));
}

TEST_F(LifeCycle, AfterItsReleaseTheDtmFailsEveryCallAndHoldsNothing) {
    Configure();
    IDTMNotification& signals = dtm->GetNotification();
    IChannelAdministration& channels = dtm->GetChannelAdministration();
    const auto channel = channels.CreateChannel({});
    channels.AddChannel(u"PV", channel);
    const auto control = OpenControl();
    frame->notOffered = {IFdtActiveX::iid}; // nobody can ask it to close the control
    ASSERT_TRUE(Ask(&CDTMBase::_PrepareToRelease));
    PumpMessages();
    frame->TakeTold();

    const auto references = [](IUnknown* object) { return object->AddRef(), object->Release(); };
    EXPECT_EQ(references(static_cast<IDtmActiveXControl*>(control.Get())), 1U);
    EXPECT_EQ(references(static_cast<IFdtContainer*>(frame.Get())), 1U);
    EXPECT_EQ(references(static_cast<IDtm*>(dtm.Get())), 1U);

    EXPECT_THROW(dtm->GetDTMStatus(), CBaseException);
    EXPECT_EQ(dtm->_InitNew(), E_FAIL);
    EXPECT_EQ(dtm->_IsDirty(), S_FALSE);
    EXPECT_EQ(dtm->_OnLockDataSet({}, {}), S_OK);
    EXPECT_FALSE(Ask(&CDTMBase::_LockDataSet));
    EXPECT_FALSE(Ask(&CDTMBase::_SetParameters, u"", u""));
    EXPECT_EQ(Fetch(&CDTMBase::_GetInformation), u"");
    EXPECT_EQ(dtm->_GetItem({}, Variant().Out()), HresultFromErrorCode(528));
    OnWorker([&] { signals.SignalError(u"late"); });
    EXPECT_THAT(frame->TakeTold(), IsEmpty());

    dtm = {};
    Bstr path;
    EXPECT_EQ(channel.As<IFdtChannel>()->GetChannelPath(path.Out()), S_OK);
}

TEST_F(LifeCycle, TheFrameMayReleaseTheDtmInsideACallThatItDidNotMakeOnIt) {
    Event released(Event::Reset::Manual);
    const auto setChannelParameters = [&] {
        IChannelAdministration& channels = dtm->GetChannelAdministration();
        const auto created = channels.CreateChannel({});
        created->AddSupportedProtocol(Bstr(u"Bus").Get(), Bstr(u"Bus").Get());
        channels.AddChannel(u"PV", created);
        const auto channel = created.As<IFdtChannel>();
        Bstr parameters;
        channel->GetChannelParameters(nullptr, Bstr(u"Bus").Get(), parameters.Out());
        VARIANT_BOOL result = VARIANT_FALSE;
        channel->SetChannelParameters(nullptr, Bstr(u"Bus").Get(), parameters.Get(), &result);
        EXPECT_EQ(result, VARIANT_TRUE);
    };
    const auto closeControl = [&] {
        OpenControl();
        EXPECT_EQ(dtm->_CloseRequest(Bstr(u"view").Get()), S_OK);
        WaitPumpingMessages(released, INFINITE);
    };
    const std::pair<std::string, std::function<void()>> cases[] = {
        {"SaveRequest", setChannelParameters}, {"CloseActiveXControlRequest", closeControl}};
    for (const auto& [event, call] : cases) {
        SCOPED_TRACE(event);
        StartAnew();
        Configure(FdtVersion::Fdt_1_2_1);
        bool destroyed = false;
        dtm->whenDestroyed = [&] { destroyed = true; };
        released.Clear();
        frame->during[event] = [&] {
            const auto once = std::exchange(frame->during, {});
            EXPECT_TRUE(Ask(&CDTMBase::_PrepareToRelease));
            dtm = {};
            PumpMessages();
            EXPECT_FALSE(destroyed);
            released.Set();
        };
        frame->TakeTold();
        call();
        EXPECT_TRUE(destroyed);
        const std::vector<std::string> told = frame->TakeTold();
        EXPECT_EQ(std::ranges::count(told, "LockDataSet"), std::ranges::count(told, "UnlockDataSet"));
        EXPECT_EQ(told.back(), "OnPreparedToRelease sys");
    }
}

TEST_F(LifeCycle, TheSatellitesAreRegisteredWhenTheDictionaryIsUnknown) {
    for (const std::u16string& folder : {u""s, u"nowhere"s}) {
        SetRegistryFile({});
        bool destroyed = false;
        {
            const auto failing = MakeObject<SmallDtm>();
            failing->whenDestroyed = [&] { destroyed = true; };
            EXPECT_FALSE(failing->Initialize(folder, static_cast<IDtm*>(failing.Get())));
            EXPECT_EQ(failing->_InitNew(), E_FAIL);
        }
        EXPECT_TRUE(destroyed);
        PumpMessages(); // nothing is left that could call it
    }
    StartAnew();
    ComPtr<IChannelDictionary> dictionary;
    EXPECT_EQ(CoCreateInstance(CLSID_ChannelDictionary, dictionary), S_OK);
    Discard(dtm);
    EXPECT_EQ(GetLanguageSupport().GetLCID(), u"") << "the failed starts don't count as living DTMs";
}

TEST_F(LifeCycle, TheLanguageBelongsToTheProcess) {
    EXPECT_THAT(dtm->TakeTold(), ElementsAre("language 1033"));
    Enable();
    EXPECT_TRUE(Ask(&CDTMBase::_SetLanguage, 1033));
    EXPECT_TRUE(Ask(&CDTMBase::_SetLanguage, 1031));
    EXPECT_TRUE(Ask(&CDTMBase::_SetLanguage, 1031));
    EXPECT_THAT(dtm->TakeTold(), ElementsAre("language 1031"));
    EXPECT_THAT(frame->TakeTold(), ElementsAre("OnFunctionChanged sys"));

    const auto second = SmallDtm::Create();
    EXPECT_THAT(second->TakeTold(), IsEmpty());
    Discard(second);
    EXPECT_EQ(GetLanguageSupport().GetLCID(), u"1033");
    EXPECT_TRUE(GetXMLLoader().GetSchemaCache());
}
