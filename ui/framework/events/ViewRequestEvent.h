// A view is to be shown that is not registered: the handler may create and register it.
#pragma once

#include "ui/framework/events/UIEventBase.h"

class CViewRequestEvent final : public CUIEventBase {
public:
    explicit CViewRequestEvent(int32_t viewId)
        : CUIEventBase(EventType::ViewRequest)
        , m_viewId(viewId) {}

    bool Accept(IUIEventCallback& callback) override { return callback.OnViewRequest(*this); }

    int32_t GetViewId() const { return m_viewId; }

private:
    int32_t m_viewId;
};
