// The view that a `GenericView` element of a layout description becomes.
#pragma once

#include "ui/framework/views/ApplicationViewBase.h"

/// An empty dialog on which the controls create their own windows.
class CGenericApplicationView : public CApplicationViewBase {
public:
    CGenericApplicationView()
        : CApplicationViewBase(EmptyViewDialog) {}

protected:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override {
        return CApplicationViewBase::ProcessWindowMessage(message, wParam, lParam, result) ||
               ReflectNotifications(message, wParam, lParam, result);
    }
};
