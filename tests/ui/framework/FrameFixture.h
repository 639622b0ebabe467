// A control with all its areas and the real controller, whose edit model only writes down what it is told.
#pragma once

#include "platform/com/Registry.h"
#include "tests/support/ui/HostedControl.h"
#include "tests/support/ui/RecordingEditModel.h"
#include "tests/support/ui/ScriptedDtm.h"
#include "tests/support/windows/TestDesktop.h"
#include "ui/framework/views/IApplicationView.h"

#include <gmock/gmock.h>

using Lines = std::vector<std::string>;

/// The control has its window and waits for Init.
struct FrameFixture : testing::Test {
    FrameFixture() {
        SetRegistryFile({});
        dtm->info =
            u"<DTMInfo name='NAME' state='Online' dataSetState='validModified' userLevel='maintenance' "
            u"isPrivateDialogEnabled='1'/>";
        dtm->texts[u"NAME"] = u"Pressure & more";
        control.Show(desktop.Window(), MakeRect(0, 0, 800, 600));
    }

    Lines Events() const { return control.Model().events.TakeEvents(); }
    HWND Tree() const { return control.Controller().GetNavigationArea()->GetHwnd(); }
    static RECT RectInParent(HWND window) {
        const RECT rect = GetWindowRect(window);
        return MakeRect(ScreenToClient(GetParent(window), rect.TopLeft()), rect.Size());
    }

    TestDesktop desktop;
    ComPtr<ScriptedDtm> dtm = MakeObject<ScriptedDtm>();
    HostedControl<RecordingEditModel> control;
};

struct InitializedFrame : FrameFixture {
    InitializedFrame() {
        control.Init(dtm.Get());
        control.Model().TakeCalls();
    }

    /// The element of a view with one text field, whose tag is the view's id.
    static std::u16string ViewWithField(int32_t viewId) {
        const auto id = FromUtf8(std::to_string(viewId));
        return u"<GenericView viewId='" + id + u"'><FdtTextControl tag='" + id + u"'/></GenericView>";
    }
    void Parse(const std::u16string& entries, const std::u16string& views) const {
        control.Controller().ParseLayout(u"<UILayoutDescription><NavigationArea>" + entries +
                                         u"</NavigationArea><ApplicationArea>" + views +
                                         u"</ApplicationArea></UILayoutDescription>");
        User::Settle();
    }
    HWND ViewWindow(int32_t viewId) const { return control.Controller().FindView(viewId)->GetHwnd(); }
};
