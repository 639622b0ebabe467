#include "ui/framework/activex/ControlDispatch.h"

#include "platform/com/ForeignObject.h"
#include "platform/text/CaseMapping.h"
#include "ui/framework/activex/FdtActiveXImpl.h"

#include <algorithm>

namespace {
using Arguments = std::span<const VARIANT>;

Variant Notify(CFdtActiveXImpl& frame, Arguments arguments) {
    CheckError(frame.UpdateUI(Variant(arguments[0]).As(VT_I4).Get().lVal, arguments[1]));
    return {};
}

Variant Init(CFdtActiveXImpl& frame, Arguments arguments) {
    if (!IsObject(arguments[2].vt))
        throw _com_error(DISP_E_TYPEMISMATCH);
    const Bstr invokeId{Variant(arguments[0]).Text()};
    const Bstr functionCall{Variant(arguments[1]).Text()};
    const auto dtm = ComPtr<IUnknown>(arguments[2].punkVal).As<IDtm>();
    VARIANT_BOOL done = VARIANT_FALSE;
    CheckError(frame.Init(invokeId.Get(), functionCall.Get(), dtm.Get(), &done));
    return Variant(done == VARIANT_TRUE);
}

Variant PrepareToRelease(CFdtActiveXImpl& frame, Arguments /*arguments*/) {
    VARIANT_BOOL done = VARIANT_FALSE;
    CheckError(frame.PrepareToRelease(&done));
    return Variant(done == VARIANT_TRUE);
}

struct Method {
    std::u16string_view name;
    size_t argumentCount;
    Variant (*call)(CFdtActiveXImpl&, Arguments);
};

/// A method's id is its position, counted from 1.
constexpr Method METHODS[] = {
    {u"Notify", 2, Notify},
    {u"Init", 3, Init},
    {u"PrepareToRelease", 0, PrepareToRelease},
};
} // namespace

HRESULT ControlDispatch::GetIDsOfNames(std::u16string_view name, DISPID* member) {
    if (!member)
        return E_POINTER;
    for (*member = 1; *member <= std::ssize(METHODS); ++*member)
        if (std::ranges::equal(METHODS[*member - 1].name, name, {}, ToLowerCase, ToLowerCase))
            return S_OK;
    *member = DISPID_UNKNOWN;
    return DISP_E_UNKNOWNNAME;
}

HRESULT ControlDispatch::Invoke(CFdtActiveXImpl& frame, DISPID member, Arguments arguments, VARIANT* result) {
    if (member < 1 || member > std::ssize(METHODS))
        return DISP_E_MEMBERNOTFOUND;
    const Method& method = METHODS[member - 1];
    if (arguments.size() != method.argumentCount)
        return DISP_E_BADPARAMCOUNT;
    return ResultOf([&] {
        Variant answer = method.call(frame, arguments);
        if (result)
            *result = answer.Detach();
        return S_OK;
    });
}
