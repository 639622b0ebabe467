// A bare view on a test desktop, for controls and layout managers.
#pragma once

#include "platform/windows/WindowHandler.h"
#include "platform/windows/controls/Static.h"
#include "tests/support/XmlTesting.h"
#include "tests/support/ui/RecordingUIController.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/framework/controls/LabelledControl.h"
#include "ui/framework/validators/ValidatorFactory.h"
#include "ui/framework/views/IApplicationViewLayout.h"

#include <gmock/gmock.h>

/// Reflects its children's notifications and keeps what it is told.
class BareView final : public CWindowHandler, public IApplicationView, public IApplicationViewLayout {
public:
    // An empty text stays here as an entry, whereas RemoveToolTip erases the key, so contains
    // tells an empty tip from none.
    std::map<HWND, std::u16string> tips;
    // Counts every call since the start; a test that wants the updates of one step sets it back to
    // 0 first.
    int stateUpdates = 0;
    SIZE contentSize;

    HWND GetHwnd() const override { return Handle(); }
    void SetToolTip(HWND window, std::u16string_view text) override { tips[window] = text; }
    void RemoveToolTip(HWND window) override { tips.erase(window); }
    void UpdateViewState() override { ++stateUpdates; }
    void SetContentSize(SIZE size) override { contentSize = size; }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override {
        // Windows sends a control's notifications to its parent, which is this view. Reflecting
        // them hands them back to the control, which otherwise would not learn what happened in
        // its own window.
        return ReflectNotifications(message, wParam, lParam, result);
    }

    int32_t GetViewId() const override { return 0; }
    bool IsActive() const override { return true; }
    void Activate() override {}
    void Deactivate() override {}
    void UpdateFromXml(std::u16string_view /*viewData*/) override {}
    void SetUIController(IUIController* /*controller*/) override {}
    ViewState GetViewState() const override { return ViewState::Normal; }
    void OnNotify(int32_t /*kind*/, std::u16string_view /*text*/) override {}
    std::u16string GetListOfControls() const override { return {}; }
    void RefreshEnabled() override {}
    ILayoutManager* GetLayoutManager() const override { return nullptr; }
    void SetLayoutManager(std::unique_ptr<ILayoutManager> /*layoutManager*/) override {}
};

class ControlFixture : public testing::Test {
protected:
    using Events = std::vector<std::string>;

    ControlFixture() {
        // This body runs before the members of a derived fixture are initialised, so the icons and
        // the view are there when a test class creates its control as a member.
        CSharedIcons::Acquire();
        // WS_EX_CONTROLPARENT lets the dialog keyboard navigation step into the children of the
        // view, which the tests that press Tab rely on.
        view.Create(desktop.Window(),
                    {.exStyle = WS_EX_CONTROLPARENT, .rect = GetClientRect(desktop.Window())});
    }
    ~ControlFixture() override { CSharedIcons::Release(); }

    /// With the tag "12" and without windows.
    template <class Control, class... More>
    Control& Construct(More... more) {
        // The id 7 comes back as the controlId of an event's source, and the tag 12 is the number
        // in recorded events such as "text 12=5".
        auto control = std::make_unique<Control>(7, &view, &controller, more...);
        control->SetTag(u"12");
        // Taken before the pointer moves into the list. The reference stays valid when the list
        // grows, because the control itself does not move, and ends when controls is cleared.
        Control& made = *control;
        controls.push_back(std::move(control));
        return made;
    }

    template <class Control, class... More>
    Control& Create(More... more) {
        auto& control = Construct<Control>(more...);
        control.CreateControl();
        // Each control gets a row of its own, so that a simulated click meets the one that is
        // meant.
        control.SetPosition({20, NextRow()});
        return control;
    }

    /// As a page's dialog template would have it.
    HWND DialogItem(WindowClass windowClass, DWORD style = 0) {
        // Only a window, with no control object behind it. A test hands it to AttachToDialogItems
        // of a control from Construct. It takes its row from the same counter as Create.
        return CreateWindowEx(view.Handle(), {.windowClass = windowClass,
                                              .style = WS_CHILD | WS_VISIBLE | style,
                                              .rect = MakeRect(20, NextRow(), 150, 40)});
    }

    /// The user turns to another field.
    void ClickElsewhere() {
        // Made on the first call and used again after that. Until then the view has no such child,
        // and after controls.clear() it can be the one child that is left.
        if (!m_otherField)
            m_otherField = CreateWindowEx(view.Handle(), {.windowClass = WindowClass::Edit,
                                                          .style = WS_CHILD | WS_VISIBLE | WS_TABSTOP,
                                                          .rect = MakeRect(700, 660, 100, 24)});
        User::Click(m_otherField);
    }

    static void Update(IFdtControl& control, const std::u16string& attributes,
                       const std::u16string& children = {}) {
        // The attributes go in as they are, with their quotes: value='5' becomes <ControlData
        // value='5'></ControlData>. Text with markup characters has to be escaped by the caller.
        const auto data = u"<ControlData " + attributes + u">" + children + u"</ControlData>";
        control.UpdateFromXml(Loaded(data).documentElement());
    }

    /// The edit model refreshes the control inside each event, and then refuses the value if there is a text.
    void AnswerEvents(IFdtControl& control, const std::u16string& attributes,
                      const std::u16string& refusal = {}) {
        // The texts are captured by value, since the handler runs long after this call has
        // returned. The control is captured by reference and has to live as long as events can
        // arrive.
        controller.onEvent = [&control, attributes, refusal](CUIEventBase& event) {
            Update(control, attributes);
            if (!refusal.empty())
                event.SetError(refusal);
            return true;
        };
    }

    // Reading empties the record, so each call gives only the events since the one before.
    Events Sent() { return controller.TakeEvents(); }
    static int IconOf(HWND icon) { return CStatic(icon).GetImage().ResourceId(); }
    // The index operator adds an empty entry for an icon without a tip. Ask tips.contains before
    // this call, not after it.
    std::u16string IconTip(const CLabelledControl& control) { return view.tips[control.GetIconWindow()]; }
    RECT RectInView(HWND window) const {
        // Window rectangles are in screen coordinates. Only the corner needs converting, as the
        // size is the same in both systems.
        const RECT rect = GetWindowRect(window);
        return MakeRect(ScreenToClient(view.Handle(), rect.TopLeft()), rect.Size());
    }

    // The order of these members matters: the view is created on the desktop, and the validator
    // texts are taken from the controller, so both sources come first.
    TestDesktop desktop;
    RecordingUIController controller;
    Registration validatorTexts = CValidatorFactory::Instance().SetTextProvider(controller.GetTextProvider());
    BareView view;
    // Declared after the view and the controller and therefore destroyed before them; the controls
    // were given plain pointers to both.
    std::vector<std::unique_ptr<IFdtControl>> controls;

private:
    // Returns the present row and moves on by 80, which gives 10, 90, 170 and so on.
    LONG NextRow() { return std::exchange(m_nextRow, m_nextRow + 80); }

    LONG m_nextRow = 10;
    HWND m_otherField = nullptr;
};
