#include "platform/com/Apartment.h"

#include "platform/com/ErrorInfo.h"
#include "platform/com/Object.h"
#include "platform/com/Proxy.h"
#include "platform/fdt/IUpdateUI.h"
#include "platform/threads/Messages.h"
#include "platform/threads/Wait.h"

#include <gtest/gtest.h>

#include <array>
#include <atomic>
#include <stdexcept>

namespace {
struct IListener : IUnknown {
    static constexpr GUID iid = MakeGuid("a0000000-0000-0000-0000-000000000001");
    virtual HRESULT OnData(BSTR data) = 0;

protected:
    ~IListener() = default;
};

struct IChannel : IUnknown {
    static constexpr GUID iid = MakeGuid("a0000000-0000-0000-0000-000000000002");
    /// Passes the data to the listener and keeps the listener.
    virtual HRESULT Send(IListener* listener, BSTR data, VARIANT_BOOL* ok) = 0;
    virtual HRESULT GetListener(IListener** listener) = 0;
    /// Returns its argument.
    virtual HRESULT Echo(VARIANT value, VARIANT* answer) = 0;
    virtual HRESULT Fail(VARIANT_BOOL byException) = 0;

protected:
    ~IChannel() = default;
};

struct IWithoutProxy : IUnknown {
    static constexpr GUID iid = MakeGuid("a0000000-0000-0000-0000-000000000003");

protected:
    ~IWithoutProxy() = default;
};

class ListenerProxy final : public Proxy<IListener> {
    using Proxy::Proxy;
    HRESULT OnData(BSTR data) override { return Call(&IListener::OnData, data); }
};
const ProxyRegistration<ListenerProxy> listenerProxy;

class ChannelProxy final : public Proxy<IChannel> {
    using Proxy::Proxy;
    HRESULT Send(IListener* listener, BSTR data, VARIANT_BOOL* ok) override {
        return Call(&IChannel::Send, listener, data, ok);
    }
    HRESULT GetListener(IListener** listener) override { return Call(&IChannel::GetListener, listener); }
    HRESULT Echo(VARIANT value, VARIANT* answer) override { return Call(&IChannel::Echo, value, answer); }
    HRESULT Fail(VARIANT_BOOL byException) override { return Call(&IChannel::Fail, byException); }
};
const ProxyRegistration<ChannelProxy> channelProxy;

std::atomic<int> alive = 0;

/// Detects any use by a thread that does not own it.
template <class... Interfaces>
class BoundObject : public ComObject<Interfaces...> {
public:
    BoundObject() { ++alive; }
    ~BoundObject() override {
        Check();
        --alive;
    }
    ULONG AddRef() override {
        Check();
        return ComObject<Interfaces...>::AddRef();
    }
    ULONG Release() override {
        Check();
        return ComObject<Interfaces...>::Release();
    }

protected:
    void Check() const { EXPECT_EQ(GetCurrentThreadId(), m_home); }

private:
    const DWORD m_home = GetCurrentThreadId();
};

class Listener final : public BoundObject<IListener> {
public:
    std::u16string last;
    HRESULT OnData(BSTR data) override {
        Check();
        last = TextOf(data);
        return S_OK;
    }
};

class Channel final : public BoundObject<IChannel, IWithoutProxy> {
public:
    ComPtr<IListener> listener;
    HRESULT Send(IListener* to, BSTR data, VARIANT_BOOL* ok) override {
        Check();
        listener = to;
        if (to && to->OnData(data) == S_OK)
            *ok = VARIANT_TRUE;
        return S_OK;
    }
    HRESULT GetListener(IListener** out) override {
        *out = ComPtr(listener).Detach();
        return S_OK;
    }
    HRESULT Echo(VARIANT value, VARIANT* answer) override {
        *answer = Variant(value).Detach();
        return S_OK;
    }
    HRESULT Fail(VARIANT_BOOL byException) override {
        if (byException)
            throw std::runtime_error("thrown by the object");
        const HRESULT result = HresultFromErrorCode(578);
        SetErrorInfo(
            std::make_shared<ErrorInfo>(ErrorInfo{result, IChannel::iid, u"Channel", u"The line is dead"}));
        return result;
    }
};

template <class Interface>
DWORD Register(const ComPtr<Interface>& object) {
    DWORD cookie = 0;
    EXPECT_EQ(StdGlobalInterfaceTable().RegisterInterfaceInGlobal(object.Get(), Interface::iid, &cookie),
              S_OK);
    EXPECT_NE(cookie, 0U);
    return cookie;
}

template <class Interface>
ComPtr<Interface> Get(DWORD cookie) {
    void* object = nullptr;
    StdGlobalInterfaceTable().GetInterfaceFromGlobal(cookie, Interface::iid, &object);
    return ComPtr<Interface>::Attach(static_cast<Interface*>(object));
}

void Revoke(DWORD cookie) { StdGlobalInterfaceTable().RevokeInterfaceFromGlobal(cookie); }

/// Runs the body on a thread of its own, while this one serves its calls.
void OnOtherThread(std::function<void()> body) {
    const Thread thread([body = std::move(body)] {
        const ComScope com;
        body();
    });
    EXPECT_EQ(WaitPumpingMessages(thread, INFINITE), WAIT_OBJECT_0);
}

/// Releases by other threads arrive here as calls.
class Apartments : public testing::Test {
protected:
    ~Apartments() override {
        PumpMessages();
        EXPECT_EQ(alive, 0);
    }
};
} // namespace

TEST_F(Apartments, AnObjectIsDirectOnItsThreadAndOneProxyElsewhere) {
    const auto channel = MakeObject<Channel>();
    const DWORD cookie = Register<IChannel>(channel);
    EXPECT_EQ(Get<IChannel>(cookie).Get(), channel.Get());

    OnOtherThread([&] {
        const auto proxy = Get<IChannel>(cookie);
        ASSERT_TRUE(proxy);
        EXPECT_NE(proxy.Get(), channel.Get());
        EXPECT_EQ(proxy, Get<IChannel>(cookie));
        EXPECT_EQ(proxy.As<IUnknown>(), Get<IUnknown>(cookie));
        EXPECT_FALSE(proxy.As<IListener>());
        EXPECT_FALSE(proxy.As<IWithoutProxy>());
        const DWORD again = Register(proxy);
        EXPECT_EQ(Get<IChannel>(again), proxy);
        Revoke(again);
    });

    Revoke(cookie);
    Revoke(cookie);
    EXPECT_FALSE(Get<IChannel>(cookie));
    EXPECT_FALSE(Get<IChannel>(0));
    DWORD none = 1;
    EXPECT_EQ(StdGlobalInterfaceTable().RegisterInterfaceInGlobal(channel.As<IUnknown>().Get(),
                                                                  IListener::iid, &none),
              E_NOINTERFACE);
    EXPECT_EQ(none, 0U);
}

TEST_F(Apartments, InterfacesCrossInBothDirections) {
    const DWORD cookie = Register<IChannel>(MakeObject<Channel>());
    OnOtherThread([&] {
        const auto channel = Get<IChannel>(cookie);
        const auto listener = MakeObject<Listener>();
        VARIANT_BOOL ok = VARIANT_FALSE;
        // The listener is called on this thread, which waits for Send.
        EXPECT_EQ(channel->Send(listener.Get(), Bstr(u"<FDT/>").Get(), &ok), S_OK);
        EXPECT_EQ(ok, VARIANT_TRUE);
        EXPECT_EQ(listener->last, u"<FDT/>");

        ComPtr<IListener> back;
        EXPECT_EQ(channel->GetListener(back.Out()), S_OK);
        EXPECT_EQ(back.Get(), listener.Get());

        Variant answer;
        EXPECT_EQ(channel->Echo(Variant(u"text").Get(), answer.Out()), S_OK);
        EXPECT_EQ(answer.Text(), u"text");
        EXPECT_EQ(channel->Echo(Variant(static_cast<IUnknown*>(listener.Get())).Get(), answer.Out()), S_OK);
        EXPECT_EQ(answer.Get().punkVal, listener.Get());

        EXPECT_EQ(channel->Send(nullptr, nullptr, &ok), S_OK);
        EXPECT_EQ(ok, VARIANT_FALSE);
        EXPECT_EQ(channel->GetListener(back.Out()), S_OK);
        EXPECT_FALSE(back);
    });
    Revoke(cookie);
}

TEST_F(Apartments, FailuresComeBackWithTheirExplanation) {
    const DWORD cookie = Register<IChannel>(MakeObject<Channel>());
    OnOtherThread([&] {
        const auto channel = Get<IChannel>(cookie);
        EXPECT_EQ(channel->Fail(VARIANT_FALSE), HresultFromErrorCode(578));
        const auto info = GetErrorInfo();
        ASSERT_TRUE(info);
        EXPECT_EQ(info->description, u"The line is dead");
        EXPECT_EQ(channel->Fail(VARIANT_TRUE), RPC_E_SERVERFAULT);
        EXPECT_FALSE(GetErrorInfo());
    });
    EXPECT_FALSE(GetErrorInfo());
    Revoke(cookie);

    // This error information was never fetched; it must not be attached to another failure.
    MakeObject<Channel>()->Fail(VARIANT_FALSE);
    try {
        CheckError(E_INVALIDARG);
    } catch (const _com_error& error) {
        EXPECT_EQ(error.Description(), u"");
    }
}

TEST_F(Apartments, ReleasingAProxyNeverBlocks) {
    const DWORD cookie = Register<IChannel>(MakeObject<Channel>());
    const Thread thread([&] {
        const ComScope com;
        auto channel = Get<IChannel>(cookie);
        Revoke(cookie);
        channel = {};
    });
    // This thread serves no calls meanwhile.
    EXPECT_EQ(WaitForSingleObject(thread, INFINITE), WAIT_OBJECT_0);
    EXPECT_EQ(alive, 1);
    PumpMessages();
    EXPECT_EQ(alive, 0);
}

TEST_F(Apartments, AnEndingThreadDisconnectsItsObjects) {
    DWORD cookie = 0;
    ComPtr<IChannel> channel;
    Event known(Event::Reset::Manual);
    const Thread owner([&] {
        cookie = Register<IChannel>(MakeObject<Channel>());
        known.Set();
    });
    WaitForSingleObject(known, INFINITE);
    channel = Get<IChannel>(cookie);
    // The thread may end before or after this call reaches it; it never serves it.
    VARIANT_BOOL ok = VARIANT_TRUE;
    EXPECT_EQ(channel->Send(nullptr, nullptr, &ok), RPC_E_DISCONNECTED);
    EXPECT_EQ(ok, VARIANT_FALSE);
    WaitForSingleObject(owner, INFINITE);
    EXPECT_EQ(alive, 0);
    EXPECT_EQ(channel->Send(nullptr, nullptr, &ok), RPC_E_DISCONNECTED);
    Revoke(cookie);
}

TEST_F(Apartments, AnObjectReleasedWhileItsThreadEndsIsDestroyedOnThatThread) {
    for (int i = 0; i < 1000; ++i) {
        DWORD cookie = 0;
        Event known(Event::Reset::Manual);
        const Thread owner([&] {
            cookie = Register<IChannel>(MakeObject<Channel>());
            known.Set();
        });
        WaitForSingleObject(known, INFINITE);
        Revoke(cookie);
        WaitForSingleObject(owner, INFINITE);
        ASSERT_EQ(alive, 0);
    }
}

TEST_F(Apartments, TwoThreadsCallEachOtherWhileObjectsComeAndGo) {
    constexpr int rounds = 2000;
    constexpr int roundsOfAnObject = 8;
    std::array<std::atomic<DWORD>, 2> cookies{};
    std::array<Event, 2> ready{Event(Event::Reset::Manual), Event(Event::Reset::Manual)};
    std::array<Event, 2> done{Event(Event::Reset::Manual), Event(Event::Reset::Manual)};
    std::atomic<int> answered = 0;

    const auto hammer = [&](size_t own) {
        const ComScope com;
        const size_t other = 1 - own;
        for (int round = 0; round < rounds; ++round) {
            if (round % roundsOfAnObject == 0)
                Revoke(cookies[own].exchange(Register<IChannel>(MakeObject<Channel>())));
            if (round == 0) {
                ready[own].Set();
                WaitPumpingMessages(ready[other], INFINITE);
            }
            PumpMessages();
            const auto channel = Get<IChannel>(cookies[other]);
            if (!channel) // revoked a moment ago
                continue;
            const auto listener = MakeObject<Listener>();
            const Bstr text(round % 2 ? u"odd" : u"even");
            VARIANT_BOOL ok = VARIANT_FALSE;
            EXPECT_EQ(channel->Send(listener.Get(), text.Get(), &ok), S_OK);
            EXPECT_EQ(ok, VARIANT_TRUE);
            EXPECT_EQ(listener->last, text.View());
            ++answered;
        }
        done[own].Set();
        WaitPumpingMessages(done[other], INFINITE);
    };
    const Thread first([&] { hammer(0); });
    const Thread second([&] { hammer(1); });
    const Waitable* const threads[] = {&first, &second};
    WaitForMultipleObjects(threads, true, INFINITE);
    EXPECT_GE(answered, 2 * (rounds - rounds / roundsOfAnObject));
    Revoke(cookies[0]);
    Revoke(cookies[1]);
}
