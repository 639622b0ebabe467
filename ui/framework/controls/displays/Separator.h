// An etched line across the middle of a window.
#pragma once

#include "platform/windows/WindowHandler.h"

class CSeparator final : public CWindowHandler {
private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
};
