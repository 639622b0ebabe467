// How a module makes the objects of one of its classes.
#pragma once

#include "platform/com/Classes.h"
#include "platform/com/ForeignObject.h"
#include "platform/com/Object.h"

/// The class is a ComObject with a default constructor. An exception of its construction is a failure.
template <class Object>
class ClassFactory final : public ComObject<IClassFactory> {
public:
    static ComPtr<IClassFactory> Create() { return MakeObject<ClassFactory>(); }

    HRESULT CreateInstance(IUnknown* outer, const GUID& id, void** object) override {
        if (!object)
            return E_POINTER;
        *object = nullptr;
        if (outer && id != IUnknown::iid)
            return CLASS_E_NOAGGREGATION;
        return ResultOf([&] {
            ComPtr<Object> created = MakeObject<Object>();
            Object& instance = *created.Get();
            const auto inner = outer ? ComPtr<IUnknown>::Attach(created.Detach()->Aggregate(*outer))
                                     : created.template As<IUnknown>();
            const HRESULT result = instance.FinalConstruct();
            return FAILED(result) ? result : inner->QueryInterface(id, object);
        });
    }

    HRESULT LockServer(bool lock) override {
        lock ? ModuleLock::Lock() : ModuleLock::Unlock();
        return S_OK;
    }
};
