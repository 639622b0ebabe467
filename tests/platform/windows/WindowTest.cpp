/*
 * Checks what windows do whatever control they hold: stacking, enabling, scrolling, destruction,
 * exceptions, tool tips, hosted components and pictures. The fixture opens the same page of items
 * for each test, and the tests address those items by id. Some put handlers on the page or on an
 * item and compare the log with the expected order of messages; others read places, pixels or the
 * window under a point. A test may disable or destroy the page, since the next one gets a new
 * fixture.
 */
#include "platform/windows/controls/Button.h"
#include "platform/windows/controls/Edit.h"
#include "platform/windows/controls/ScrollView.h"
#include "platform/windows/controls/Static.h"
#include "platform/windows/controls/ToolTip.h"
#include "platform/windows/drawing/DeviceContext.h"
#include "tests/platform/windows/Page.h"
#include "tests/support/TemporaryFolder.h"

namespace {

enum Id { Upper = 1, Lower, Icon, Note, Group, Push, Label };

// Upper and Lower share one place, and Note and Group cover both, so the order of this list
// decides what a click hits. Places are in dialog units, here 1.5 pixels across and 1.625 down:
// the label's {10, 21, 54, 8} becomes 15, 34, 81, 13.
constexpr DialogItem Items[] = {
    Item::Text(Note, u"Over all of them", {0, 0, 200, 100}),
    Item::Icon(Icon, {66, 20, 21, 20}).With(SS_NOTIFY),
    Item::Edit(Upper, {80, 20, 80, 14}),
    Item::Edit(Lower, {80, 20, 80, 14}),
    Item::GroupBox(Group, u"Group", {0, 0, 200, 100}),
    Item::PushButton(Push, u"Push", {200, 170, 50, 14}),
    Item::Label(Label, u"<b>A & B</b>", {10, 21, 54, 8}).With(SS_NOTIFY),
};

class Windows : public PageTest {
protected:
    Windows() { Open(Items); }

    // The result is in client coordinates of the page, so it changes when the page scrolls.
    RECT PlaceOf(int id) const {
        const RECT rect = GetWindowRect(Item(id));
        return MakeRect(ScreenToClient(page.Handle(), rect.TopLeft()), rect.Size());
    }
};

TEST_F(Windows, TheFirstItemIsOnTopAndDecorationLetsClicksThrough) {
    // Note comes first and covers this point, yet the edit is found: a text without SS_NOTIFY lets
    // the mouse through. The label has SS_NOTIFY and is hit itself, although the group box lies
    // over it.
    EXPECT_EQ(User::WindowAt(Item(Lower), POINT{1, 5}), Item(Upper));
    EXPECT_EQ(User::WindowAt(Item(Label)), Item(Label));
    ShowWindow(Item(Upper), SW_HIDE);
    User::Click(Item(Lower));
    EXPECT_EQ(GetFocus(), Item(Lower));

    ShowWindow(Item(Upper), SW_SHOW);
    PlaceWindowAfter(Item(Upper), Item(Lower));
    EXPECT_EQ(User::WindowAt(Item(Upper)), Item(Lower));
}

TEST_F(Windows, FlagsBelongToTheWindowItself) {
    EnableWindow(Item(Lower), false);
    EnableWindow(page.Handle(), false);
    // Disabling the page leaves the button's own flag set, but stops the user's click as well as
    // the one made by code. Enabling the page again must not enable the edit, which was disabled
    // on its own.
    EXPECT_TRUE(IsWindowEnabled(Item(Push)));
    User::Click(Item(Push));
    CButton(Item(Push)).Click();
    EXPECT_EQ(Heard(), Lines{});

    EnableWindow(page.Handle(), true);
    EXPECT_FALSE(IsWindowEnabled(Item(Lower)));
    User::Click(Item(Push));
    EXPECT_EQ(Heard(), Lines{"6 clicked"});
}

TEST_F(Windows, PlacesAreThoseGivenAlsoWhenScrolledOrLinedUp) {
    User::Settle();
    EXPECT_EQ(GetClientRect(page.Handle()), (RECT{0, 0, 450, 325}));
    EXPECT_EQ(PlaceOf(Label), MakeRect(15, 34, 81, 13));
    // The icon is 16 by 16 pixels, whatever size its item gives.
    EXPECT_EQ(PlaceOf(Icon), MakeRect(99, 32, 16, 16));

    const CScrollView view(page.Handle());
    view.SetContentSize({450, 325});
    EXPECT_EQ(GetClientRect(page.Handle()), (RECT{0, 0, 450, 325})) << "no scroll bars yet";
    MoveWindow(page.Handle(), {0, 0, 600, 100});
    // The wheel turns over a child, and it is the page that scrolls.
    User::TurnWheel(Item(Upper), 1);
    const LONG offset = view.GetScrollOffset().y;
    EXPECT_GT(offset, 0);
    EXPECT_EQ(PlaceOf(Upper).top, 32 - offset);
    // The new place is given as it is seen now, after scrolling. Setting the content size again
    // scrolls back to the start: with an offset of 40, an item put at 6 would then lie at 46.
    MoveWindow(Item(Upper), MakeRect(5, 6, 70, 20));
    EXPECT_EQ(PlaceOf(Upper), MakeRect(5, 6, 70, 20));

    view.SetContentSize({450, 325});
    EXPECT_EQ(PlaceOf(Upper).top, 6 + offset);

    MoveWindow(page.Handle(), {0, 0, 100, 600});
    User::TurnWheel(page.Handle(), 1);
    EXPECT_GT(view.GetScrollOffset().x, 0) << "a page that is only too wide";
}

TEST_F(Windows, AHiddenWindowHearsOfItsSizeAtOnce) {
    RECT seen;
    then = [&](UINT message, WPARAM, LPARAM) {
        if (message == WM_SIZE)
            seen = GetClientRect(page.Handle());
        return false;
    };
    ShowWindow(page.Handle(), SW_HIDE);
    // The size message has to arrive inside this call, because the comparison follows at once, and
    // the handler must already see the new client area.
    MoveWindow(page.Handle(), MakeRect(10, 10, 120, 80));
    EXPECT_EQ(seen, (RECT{0, 0, 120, 80}));
}

TEST_F(Windows, EveryHandlerHearsOfTheEndParentsFirstWhateverTheOthersDo) {
    const HWND icon = Item(Icon);
    std::unique_ptr<Listener> handlers[3];
    for (int i = 0; i < 3; ++i) {
        handlers[i] = std::make_unique<Listener>();
        handlers[i]->SubclassWindow(icon);
        // Handlers added later hear first, so the log counts down from 2. Handler 2 returns true
        // and handler 1 throws, and still the next one is told; the exception ends up in the
        // desktop's list.
        handlers[i]->on = [&, i](UINT message, WPARAM, LPARAM) {
            if (message != WM_DESTROY)
                return false;
            Log(i, "ends");
            handlers[i].reset();
            return i == 1 ? throw std::runtime_error("failed") : true;
        };
    }
    then = [&](UINT message, WPARAM, LPARAM) {
        // The page must hear of its end while its child still exists.
        if (message == WM_DESTROY)
            Log(9, IsWindow(icon) ? "ends" : "too late");
        return false;
    };
    DestroyWindow(page.Handle());
    EXPECT_EQ(Heard(), (Lines{"9 ends", "2 ends", "1 ends", "0 ends"}));
    EXPECT_EQ(desktop.TakeStoppedExceptions(), Lines{"failed"});
    EXPECT_EQ(page.Handle(), nullptr);
    EXPECT_FALSE(SetWindowText(icon, u"late") || PostMessage(icon, WM_USER) ||
                 IsChild(desktop.Window(), icon));
}

TEST_F(Windows, ExceptionsReachTheCallerButNotTheToolkit) {
    // This returns the button's command to the button as OCM_COMMAND, on which the handler below
    // throws.
    then = [](UINT message, WPARAM wParam, LPARAM lParam) {
        LRESULT result = 0;
        return Listener::ReflectNotifications(message, wParam, lParam, result);
    };
    Listen(Item(Push), [](UINT message, WPARAM, LPARAM) {
        return message == OCM_COMMAND || message == WM_USER ? throw std::runtime_error("failed") : false;
    });
    // A click made by code has a caller who can catch. The posted message and the user's click
    // come out of the event loop, which exceptions must not cross, so those two are stopped and
    // collected.
    EXPECT_THROW(CButton(Item(Push)).Click(), std::runtime_error);
    PostMessage(Item(Push), WM_USER);
    User::Click(Item(Push));
    EXPECT_EQ(desktop.TakeStoppedExceptions(), (Lines{"failed", "failed"}));
}

TEST_F(Windows, AStaticIgnoresWhatIsMeantForAnEdit) {
    const CEdit notAnEdit(Item(Icon));
    SetWindowText(Item(Icon), u"6");
    notAnEdit.SetModify(true);
    notAnEdit.SetReadOnly(true);
    EXPECT_FALSE(notAnEdit.GetModify() || notAnEdit.IsReadOnly());
    EXPECT_EQ(Text(Icon), "");
}

TEST_F(Windows, ToolTipsArePlainAndShowOnlyWhileTheyAreRelayed) {
    const std::u16string tip =
        u"<b>1 & 2</b>\nand a second line that is much too long for three hundred pixels of any screen";
    CToolTipCtrl tips;
    tips.SetToolTip(Item(Label), tip);
    EXPECT_EQ(User::ToolTipAt(Item(Label)), u"");
    // Tips appear while this hook passes messages on. It is declared after the tips and so
    // destroyed before them, which keeps the reference in its lambda valid.
    const CMessageHook hook([&](MSG& message) { tips.RelayEvent(message); });
    EXPECT_EQ(User::ToolTipAt(Item(Label)), tip);
    EXPECT_EQ(User::ToolTipAt(Item(Upper)), u"");
}

struct IBar : IHostedComponent {};

/// Paints its site red, with a blue line of four pixels.
class Bar final : public IBar, public CWindowHandler {
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM, LRESULT&) override {
        if (message != WM_PAINT)
            return false;
        ContextOf(wParam).FillRect(GetClientRect(Handle()), RGB(255, 0, 0));
        // The end point is not drawn: the line covers x = 2 to 5, and the pixels at 1 and 6 stay
        // red.
        ContextOf(wParam).DrawLine({2, 3}, {6, 3}, RGB(0, 0, 255));
        return true;
    }
};

TEST_F(Windows, HostedComponentsAreReadyBeforeTheDialogStarts) {
    constexpr ComponentFactory MakeBar = [](HWND site) -> std::shared_ptr<IHostedComponent> {
        auto bar = std::make_shared<Bar>();
        bar->SubclassWindow(site);
        return bar;
    };
    // A factory may return nothing; the dialog is created all the same, and looking the component
    // up gives null.
    constexpr ComponentFactory Missing = [](HWND) { return std::shared_ptr<IHostedComponent>(); };
    constexpr DialogItem hosted[] = {Item::Hosted(1, MakeBar, {0, 0, 20, 20}), Item::Hosted(2, Missing, {})};
    // A weak pointer does not keep the component alive, so it shows that the component is there at
    // WM_INITDIALOG and goes with the dialog.
    std::weak_ptr<IBar> bar;
    Listener dialog;
    dialog.on = [&](UINT message, WPARAM, LPARAM) {
        if (message == WM_INITDIALOG)
            bar = GetDlgControl<IBar>(dialog.Handle(), 1);
        return false;
    };
    ShowWindow(page.Handle(), SW_HIDE);
    ShowWindow(dialog.CreateDialog(desktop.Window(), {.size = {50, 50}, .items = hosted}), SW_SHOW);
    EXPECT_FALSE(bar.expired());
    EXPECT_EQ(GetDlgControl<IBar>(dialog.Handle(), 2), nullptr);
    // A COLORREF has red in its lowest byte, so 0x0000FF is red and 0xFF0000 is blue.
    for (const auto& [x, color] : {std::pair{1, 0x0000FF}, {2, 0xFF0000}, {5, 0xFF0000}, {6, 0x0000FF}})
        EXPECT_EQ(User::PixelAt(dialog.Handle(), {x, 3}), static_cast<COLORREF>(color)) << x;
    DestroyWindow(dialog.Handle());
    EXPECT_TRUE(bar.expired());
}

TEST_F(Windows, PicturesComeFromModulesAndFiles) {
    const HINSTANCE icons = LoadResourceLibrary(u"QuarvelRes");
    for (int id = 1; id <= 37; ++id)
        EXPECT_EQ(LoadImage(icons, IMAGE_ICON, id).Size(), (SIZE{16, 16})) << id;
    EXPECT_FALSE(LoadImage(icons, IMAGE_BITMAP, 1));
    EXPECT_FALSE(LoadImage(LoadResourceLibrary(u"Missing"), IMAGE_ICON, 1));
    EXPECT_FALSE(LoadImage(GetResourceInstance(), IMAGE_ICON, 1));
    EXPECT_FALSE(LoadImageFile(u"README.md"));

    const TemporaryFolder folder;
    const std::filesystem::path file = folder.Path() / "green.png";
    SetBackgroundColor(page.Handle(), RGB(0, 200, 0));
    ASSERT_TRUE(User::SavePicture(page.Handle(), file));
    const HBITMAP bitmap = LoadImageFile(file.u16string(), {45, 30});
    // The static starts without any extent and takes that of its bitmap, which makes x = 44 the
    // last column.
    const CStatic picture(CreateWindowEx(
        desktop.Window(), {WindowClass::Static, {}, WS_VISIBLE | SS_BITMAP, 0, {500, 0, 500, 0}}));
    picture.SetBitmap(bitmap);
    EXPECT_EQ(GetClientRect(picture.Handle()), (RECT{0, 0, 45, 30}));
    EXPECT_EQ(User::PixelAt(picture.Handle(), {44, 1}), RGB(0, 200, 0));
    picture.SetBitmap(bitmap.WithTransparentColor(bitmap.GetPixel({44, 1})));
    EXPECT_EQ(User::PixelAt(picture.Handle(), {44, 1}), GetSysColor(COLOR_BTNFACE));
}

} // namespace
