#include "ui/framework/activex/FrameAreas.h"

#include "platform/windows/controls/Splitter.h"
#include "ui/framework/UIController.h"

#include <algorithm>
#include <utility>

void CFrameAreas::Create(HWND control, CUIController& controller, ITextResource& textProvider) {
    splitter = CreateWindowEx(
        control, {.windowClass = WindowClass::Splitter, .exStyle = WS_EX_CONTROLPARENT | WS_EX_CLIENTEDGE});
    CSplitterWindow(splitter).SetSplitterPane(SPLIT_PANE_LEFT, navigation.Create(splitter));
    status.Create(control);
    toolbar.Create(control);
    identification.Create(control);
    actions.Create(control);

    status.SetTextProvider(&textProvider);
    toolbar.SetTextProvider(&textProvider);
    navigation.SetUIController(&controller);
    actions.SetUIController(&controller);
    toolbar.SetUIController(&controller);

    controller.SetSplitter(splitter);
    controller.SetNavigationArea(&navigation);
    controller.SetStatusArea(&status);
    controller.SetToolbarArea(&toolbar);
    controller.SetIdentificationArea(&identification);
    controller.SetActionArea(&actions);
}

void CFrameAreas::Arrange(SIZE client) const {
    LONG remaining = client.cy;
    const auto take = [&](LONG wanted) {
        const LONG height = std::min(remaining, wanted);
        remaining -= height;
        return height;
    };
    const LONG statusHeight = take(status.GetHeight());
    const LONG toolbarHeight = take(toolbar.IsVisible() ? toolbar.GetHeight() : 0);
    const LONG actionsHeight = take(actions.IsVisible() ? actions.GetHeight() : 0);
    const LONG identificationHeight = take(identification.GetHeight());

    LONG top = 0;
    const auto nextStrip = [&](LONG height) {
        return MakeRect(0, std::exchange(top, top + height), client.cx, height);
    };
    MoveWindow(identification.Handle(), nextStrip(identificationHeight));
    MoveWindow(toolbar.Handle(), nextStrip(toolbarHeight));
    MoveWindow(splitter, nextStrip(remaining));
    MoveWindow(actions.Handle(), nextStrip(actionsHeight));
    status.Move(nextStrip(statusHeight));
}
