// The tabbed view that an edit model can use as it is.
#pragma once

#include "ui/framework/views/TabbedApplicationViewBase.h"

class CGenericTabbedApplicationView : public CTabbedApplicationViewBase {
protected:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override {
        return CTabbedApplicationViewBase::ProcessWindowMessage(message, wParam, lParam, result) ||
               ReflectNotifications(message, wParam, lParam, result);
    }
};
