#include "dtm/base/threading/MessageDecoupler.h"

#include "dtm/base/threading/GIT.h"
#include "platform/com/Apartment.h"
#include "platform/com/Object.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/fdt/IUpdateUI.h"
#include "platform/threads/Clock.h"
#include "platform/threads/Wait.h"

#include <gmock/gmock.h>

#include <atomic>
#include <stdexcept>
#include <string>
#include <vector>

using testing::ElementsAre;

namespace {

/// What reaches the frame's thread, in order.
using Diary = std::vector<std::u16string>;

class Control final : public ComObject<IDtmActiveXControl, IUpdateUI> {
public:
    explicit Control(Diary& diary)
        : m_diary(diary) {}

    std::function<void(int32_t)> onNotify = [](int32_t) {};

    HRESULT Init(BSTR, BSTR, IDtm*, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT PrepareToRelease(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT Notify(int32_t kind, VARIANT text) override {
        EXPECT_EQ(GetCurrentThreadId(), m_thread);
        m_diary.push_back(Variant(text).Text());
        onNotify(kind);
        m_diary.push_back(u"/" + Variant(text).Text());
        return S_OK;
    }

private:
    const DWORD m_thread = GetCurrentThreadId();
    Diary& m_diary;
};

class Owner final : public IDecoupledMessages {
public:
    explicit Owner(Diary& diary)
        : m_diary(diary) {}

    void OnDecoupledMessage(std::u16string text) override {
        m_diary.push_back(text);
        if (text == u"fail")
            throw std::runtime_error("for the log only");
    }
    void OnDecouplerClosed() override { m_diary.emplace_back(u"closed"); }

private:
    Diary& m_diary;
};

class MessageDecoupler : public testing::Test {
protected:
    MessageDecoupler() { decoupler->Create(owner); }
    ~MessageDecoupler() override {
        decoupler->PostClose();
        PumpMessages();
        GetGIT().RevokeInterface(cookie);
    }

    /// Posts from a thread of the DTM and waits, as the frame does, until that is done.
    void FromAnotherThread(std::function<void()> posts) {
        WaitPumpingMessages(Thread(std::move(posts)), INFINITE);
        PumpMessages();
    }

    ComScope objects;
    Diary diary;
    Owner owner{diary};
    ComPtr<Control> control = MakeObject<Control>(diary);
    DWORD cookie = GetGIT().RegisterInterface<IDtmActiveXControl>(control.Get());
    std::shared_ptr<CMessageDecoupler> decoupler = std::make_shared<CMessageDecoupler>();
};

} // namespace

TEST_F(MessageDecoupler, DeliversOnItsThreadInPostingOrder) {
    FromAnotherThread([&] {
        EXPECT_TRUE(decoupler->PostNotification({cookie, 100, u"first"}));
        EXPECT_TRUE(decoupler->PostText(u"fail"));
        EXPECT_TRUE(decoupler->PostNotification({cookie + 1, 100, u"for a control that is gone"}));
        EXPECT_TRUE(decoupler->PostNotification({cookie, 100, u"second"}));
    });
    EXPECT_THAT(diary, ElementsAre(u"first", u"/first", u"fail", u"second", u"/second"));
}

TEST_F(MessageDecoupler, ClosingInsideAPumpingNotificationWaitsForItsReturn) {
    const std::weak_ptr<CMessageDecoupler> seen = decoupler;
    control->onNotify = [&](int32_t kind) {
        if (kind == 1)
            PumpMessages();
        else
            EXPECT_TRUE(decoupler->PostClose());
        if (kind == 1) {
            EXPECT_FALSE(decoupler->PostText(u"too late")) << "the window is gone";
            decoupler.reset(); // the running handler must keep the object alive
        }
    };
    decoupler->PostNotification({cookie, 1, u"outer"});
    decoupler->PostNotification({cookie, 2, u"inner"});
    PumpMessages();

    EXPECT_THAT(diary, ElementsAre(u"outer", u"inner", u"/inner", u"/outer", u"closed"));
    EXPECT_TRUE(seen.expired());
    decoupler = std::make_shared<CMessageDecoupler>();
}

TEST_F(MessageDecoupler, OthersMayPostWhileItCloses) {
    std::atomic<size_t> accepted = 0;
    const auto post = [&] {
        for (int i = 0; i < 2000 && decoupler->PostText(u"text"); ++i)
            ++accepted;
    };
    const Thread first(post);
    const Thread second(post);
    while (accepted < 100)
        Sleep(0);
    decoupler->PostClose();
    const Waitable* const both[] = {&first, &second};
    WaitPumpingMessages(both, true, INFINITE);
    PumpMessages();

    EXPECT_EQ(diary.back(), u"closed");
    EXPECT_GT(diary.size(), 100U);
    EXPECT_LE(diary.size(), accepted + 1);
    EXPECT_FALSE(decoupler->PostClose());
}
