// How threads call an object that another thread owns.
//
// An interface that crosses threads has a proxy class with one line for each method, and a constant that
// makes the class known:
//
//     class UpdateUIProxy final : public Proxy<IUpdateUI> {
//         using Proxy::Proxy;
//         HRESULT Notify(int32_t kind, VARIANT text) override { return Call(&IUpdateUI::Notify, kind, text);
//         }
//     };
//     const ProxyRegistration<UpdateUIProxy> updateUI;
//
// The proxies for the interfaces of the frame and the controls are in platform/fdt/Proxies.cpp. An interface
// without a proxy is not available on other threads: E_NOINTERFACE.
#pragma once

#include "platform/com/MarshalledArgument.h"

#include <tuple>

template <InterfaceType Interface>
class Proxy : public Interface, public ProxyBase {
public:
    /// Takes over the reference to the target.
    Proxy(ForeignObject& object, void* target)
        : m_object(object)
        , m_target(ComPtr<Interface>::Attach(static_cast<Interface*>(target))) {}

    HRESULT QueryInterface(const GUID& id, void** object) final {
        return m_object.QueryInterface(id, object);
    }
    ULONG AddRef() final { return m_object.AddRef(); }
    ULONG Release() final { return m_object.Release(); }

    void* Pointer() final { return static_cast<Interface*>(this); }
    void Disconnect() final { m_target = {}; }

protected:
    /// Calls the method on the object's thread. An exception becomes a failure HRESULT.
    template <class... Parameters>
    HRESULT Call(HRESULT (Interface::*method)(Parameters...), std::type_identity_t<Parameters>... arguments) {
        return ResultOf([&] {
            std::tuple<MarshalledArgument<Parameters>...> marshalled(arguments...);
            return std::apply([&](auto&... argument) { return CallThrough(method, argument...); },
                              marshalled);
        });
    }

private:
    template <class Method, class... Marshalled>
    HRESULT CallThrough(Method method, Marshalled&... argument) {
        const HRESULT result = m_object.Run([&] {
            const ComPtr<Interface> target = m_target;
            if (!target)
                return RPC_E_DISCONNECTED;
            const HRESULT answer = ResultOf([&] { return (target.Get()->*method)(argument.Enter()...); });
            (argument.Leave(), ...);
            return answer;
        });
        (argument.Return(), ...);
        return result;
    }

    ForeignObject& m_object;
    ComPtr<Interface> m_target; // the object's thread only
};

template <class ProxyClass>
struct ProxyRegistration {
    ProxyRegistration() {
        ProxyBase::Register(ProxyClass::iid,
                            [](ForeignObject& object, void* target) -> std::unique_ptr<ProxyBase> {
                                return std::make_unique<ProxyClass>(object, target);
                            });
    }
};
