// A small DTM in a scripted frame, which a test leads through its life step by step.
#pragma once

#include "frame/host/Documents.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/fdt/IUpdateUI.h"
#include "tests/dtm/fdtbase/ScriptedFrame.h"
#include "tests/dtm/fdtbase/SmallDtm.h"
#include "tests/support/ProcessLog.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

/// In the current language.
inline std::string MessageOf(ErrorCode code) { return ToUtf8(CBaseException(code).GetMessage()); }

/// A user interface that writes down its notifications.
struct ListeningControl final : ComObject<IDtmActiveXControl, IUpdateUI>, Recorder {
    HRESULT Init(BSTR, BSTR, IDtm*, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT PrepareToRelease(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT Notify(int32_t kind, VARIANT text) override {
        if (kind == EndMark)
            heardAll.Set();
        else
            Tell(std::to_string(kind) + ' ', Variant(text).Text());
        return S_OK;
    }

    /// All that has been sent so far.
    std::vector<std::string> Heard(IUIManager& sender) {
        sender.NotifyAll(EndMark, {});
        WaitPumpingMessages(heardAll, INFINITE);
        return TakeTold();
    }

    static constexpr int32_t EndMark = -1;
    Event heardAll{Event::Reset::Auto};
};

class DtmFixture : public testing::Test {
protected:
    ~DtmFixture() override { Discard(dtm); }

    /// Ends a DTM in whatever state it is.
    static void Discard(const ComPtr<SmallDtm>& gone) {
        if (gone)
            gone->Terminate();
        PumpMessages();
    }
    void StartAnew() {
        Discard(dtm);
        dtm = SmallDtm::Create();
    }

    static auto Argument(auto value) {
        if constexpr (std::is_convertible_v<decltype(value), std::u16string_view>)
            return TextArgument{Bstr(value)};
        else
            return value;
    }
    /// The answer of an FDT method whose last argument is its VARIANT_BOOL result.
    template <class... Parameters>
    bool Ask(HRESULT (CDTMBase::*method)(Parameters...), auto... arguments) {
        VARIANT_BOOL result = 7;
        EXPECT_EQ((dtm.Get()->*method)(Argument(arguments)..., &result), S_OK);
        EXPECT_TRUE(result == VARIANT_TRUE || result == VARIANT_FALSE);
        return result == VARIANT_TRUE;
    }
    /// The same for one that gives a text.
    template <class... Parameters>
    std::u16string Fetch(HRESULT (CDTMBase::*method)(Parameters...), auto... arguments) {
        Bstr text;
        EXPECT_EQ((dtm.Get()->*method)(Argument(arguments)..., text.Out()), S_OK);
        EXPECT_EQ(text.View().empty(), text.Get() == nullptr);
        return text.Text();
    }
    bool InitNew(const std::u16string& deviceType) {
        return Ask<BSTR, VARIANT_BOOL*>(&CDTMBase::_InitNew, deviceType);
    }

    void Enable(FdtVersion version = FdtVersion::Fdt_1_2) {
        ASSERT_EQ(dtm->_InitNew(), S_OK);
        ASSERT_TRUE(version == FdtVersion::Fdt_1_2 ? Ask(&CDTMBase::_Environment, u"sys", frame.Get())
                                                   : Ask(&CDTMBase::_Environment2, u"sys", frame.Get(), u""));
    }
    void Configure(FdtVersion version = FdtVersion::Fdt_1_2, std::u16string_view userLevel = u"maintenance") {
        Enable(version);
        ASSERT_TRUE(InitNew(DeviceTypeNamed(u"Gauge")));
        ASSERT_TRUE(Ask(&CDTMBase::_Config, Host::UserInformationDocument(userLevel)));
        dtm->TakeTold();
    }
    /// Clears the dirty marks.
    void SaveSomewhere() {
        ComPtr<IStream> stream;
        CreateStreamOnHGlobal(stream.Out());
        EXPECT_EQ(dtm->_Save(stream.Get(), /*clearDirty=*/true), S_OK);
    }
    ComPtr<ListeningControl> OpenControl(std::u16string_view progId = u"Small.Editor") {
        auto control = MakeObject<ListeningControl>();
        EXPECT_TRUE(Ask(&CDTMBase::_RegisterActiveXControl, progId, u"view", control.Get(), VARIANT_FALSE));
        frame->TakeTold();
        return control;
    }
    /// Runs the work on another thread, while this one serves as the frame's.
    static void OnWorker(const std::function<void()>& work) {
        const Thread worker([&] {
            const ComScope workerCom;
            work();
        });
        WaitPumpingMessages(worker, INFINITE);
    }

    ComScope com;
    ProcessLog log;
    ComPtr<ScriptedFrame> frame = MakeObject<ScriptedFrame>();
    ComPtr<SmallDtm> dtm = SmallDtm::Create();

private:
    struct TextArgument {
        Bstr text;
        operator BSTR() const { return text.Get(); }
    };
};
