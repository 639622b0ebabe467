// A view, or a page of a tabbed view, has been shown.
#pragma once

#include "ui/framework/events/UIEventBase.h"

class CViewActivatedEvent final : public CUIEventBase {
public:
    explicit CViewActivatedEvent(int32_t viewId)
        : CUIEventBase(EventType::ViewActivated)
        , m_viewId(viewId) {}

    bool Accept(IUIEventCallback& callback) override { return callback.OnViewActivated(*this); }

    int32_t GetViewId() const { return m_viewId; }

private:
    int32_t m_viewId;
};
