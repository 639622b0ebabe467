// The body of the document in a report view, as the object that a page's script would see.
#pragma once

#include "platform/com/Object.h"

#include <memory>

struct IReportView;

struct IHTMLBodyElement : IDispatch {
    static constexpr GUID iid = MakeGuid("3050F1D8-98B5-11CF-BB82-00AA00BDCE0B");

    /// One of the sixteen colour names of HTML, "#rrggbb", or the number 0xrrggbb; else E_INVALIDARG.
    virtual HRESULT put_bgColor(VARIANT color) = 0;

protected:
    ~IHTMLBodyElement() = default;
};

/// Does not keep the view alive; without it nothing is coloured.
class CBodyElement final : public ComObject<IHTMLBodyElement> {
public:
    explicit CBodyElement(std::weak_ptr<IReportView> view)
        : m_view(std::move(view)) {}

    HRESULT put_bgColor(VARIANT color) override;

private:
    std::weak_ptr<IReportView> m_view;
};
