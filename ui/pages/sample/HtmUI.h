// The object that the page of the sample control calls.
#pragma once

#include "ui/pages/sample/BodyElement.h"

/// Each module has its own identifiers for the sample control.
struct HtmIds {
    CLSID classId;
    GUID htm;
    GUID htmUI;
    /// The number of the module's picture for it.
    int32_t toolboxBitmap;
};

template <const HtmIds& Ids>
struct IHtmUI : IDispatch {
    static constexpr GUID iid = Ids.htmUI;

    /// Colours the body. It succeeds also for null, for another object and for a colour that does not exist.
    virtual HRESULT OnClick(IDispatch* pdispBody, VARIANT varColor) = 0;

protected:
    ~IHtmUI() = default;
};

template <const HtmIds& Ids>
class CHtmUI final : public ComObject<IHtmUI<Ids>> {
public:
    HRESULT OnClick(IDispatch* pdispBody, VARIANT varColor) override {
        ComPtr<IHTMLBodyElement> body;
        if (pdispBody &&
            SUCCEEDED(pdispBody->QueryInterface(IHTMLBodyElement::iid, reinterpret_cast<void**>(body.Out()))))
            body->put_bgColor(varColor);
        return S_OK;
    }
};
