// What distracts the user from an errand, what happens to the line, and how questions are answered.
#include "tests/frame/careless/CarelessUser.h"

#include "platform/windows/qt/Embedding.h"
#include "tests/support/windows/User.h"

#include <QApplication>
#include <QComboBox>
#include <QMessageBox>
#include <QPointer>
#include <QTabBar>
#include <QTest>

using Simulation::Fault;

namespace {

// Mixes plausible numbers with text that fields should have trouble with: nothing at all, a
// decimal comma, exponents, surrounding spaces, a date that does not exist, broken markup and
// characters outside ASCII.
constexpr std::u16string_view Entries[] = {u"",           u"0",        u"1",    u"2",     u"4",     u"12",
                                           u"20",         u"100",      u"3.99", u"250.5", u"-5",    u"4,5",
                                           u"1e30",       u"1e-9",     u"nan",  u"7x",    u"99999", u" 8 ",
                                           u"2024-02-30", u"<a b='&'", u"PT-7", u"ä€%s{}"};

// Tab, Space and Down are listed twice, which makes each of them twice as likely as the other keys
// when the pick is even.
constexpr UINT Keys[] = {VK_TAB, VK_TAB,  VK_RETURN, VK_SPACE,  VK_SPACE, VK_ESCAPE,
                         VK_UP,  VK_DOWN, VK_DOWN,   VK_LEFT,   VK_RIGHT, VK_HOME,
                         VK_END, VK_BACK, VK_NEXT,   VK_DELETE, VK_F1,    VK_F4};

constexpr std::pair<Fault, const char*> Faults[] = {{Fault::NoReply, "no reply"},
                                                    {Fault::LateReply, "late reply"},
                                                    {Fault::Busy, "busy"},
                                                    {Fault::CommunicationError, "communication error"},
                                                    {Fault::ShortReply, "short reply"},
                                                    {Fault::LongReply, "long reply"},
                                                    {Fault::WrongCommand, "wrong command"},
                                                    {Fault::UnknownResponseCode, "unknown response code"},
                                                    {Fault::LinkLost, "link lost"}};

std::vector<HWND> Usable(std::vector<HWND> windows) {
    std::erase_if(windows, [](HWND window) { return !Screen::IsUsable(window); });
    return windows;
}

// Group boxes belong to the Windows button class too, but cannot be pressed. The style is masked
// first because the button type is a number in the low bits and not a single flag.
std::vector<HWND> Pressable(const Screen& screen) {
    std::vector<HWND> buttons = Usable(screen.Windows(WindowClass::Button));
    std::erase_if(buttons, [](HWND button) { return (GetWindowStyle(button) & BS_TYPEMASK) == BS_GROUPBOX; });
    return buttons;
}

std::string Describe(HWND window) {
    return "item " + std::to_string(GetDlgCtrlID(window)) + " \"" + ToUtf8(GetWindowText(window)) + '"';
}

} // namespace

void CarelessUser::Whim() {
    using Self = CarelessUser;
    // The first number of each pair is a share in percent. The shares add up to 100, and must go
    // on doing so when one is changed, or some draws would find no whim or some whims would never
    // come up.
    constexpr std::pair<int, void (Self::*)()> whims[] = {
        {12, &Self::ClickAnyButton}, {3, &Self::DoubleClickAnyButton},
        {4, &Self::ClickAnywhere},   {6, &Self::ClickInPage},
        {10, &Self::PressAnyKey},    {10, &Self::EnterAnything},
        {6, &Self::ChooseAnything},  {7, &Self::GoAnywhere},
        {2, &Self::ChangeTab},       {3, &Self::CloseTab},
        {10, &Self::UseTheFrame},    {1, &Self::QuitAndStart},
        {10, &Self::DisturbLine},    {4, &Self::RepairLine},
        {5, &Self::ChangeSpeed},     {1, &Self::ChangePressure},
        {6, &Self::Linger}};
    // Leaving is most dangerous in the middle of a wizard or a loop test.
    if (m_workplace.Look().IsTreeLocked() && m_dice.Chance(15))
        return RunAway();
    // Shares are subtracted until the draw falls below zero. A draw of 14 becomes 2 after
    // ClickAnyButton and -1 after DoubleClickAnyButton, which is then called.
    int lot = m_dice.Below(100);
    for (const auto& [percent, whim] : whims)
        if ((lot -= percent) < 0)
            return (this->*whim)();
}

// In the control

void CarelessUser::ClickAnyButton() {
    if (const auto buttons = Pressable(m_workplace.Look()); !buttons.empty()) {
        const HWND button = m_dice.Pick(buttons);
        // Noted before the click, because the click may change or destroy the button being
        // described.
        m_journal.Note("click " + Describe(button));
        User::Click(button);
    }
}

void CarelessUser::DoubleClickAnyButton() {
    if (const auto buttons = Pressable(m_workplace.Look()); !buttons.empty()) {
        const HWND button = m_dice.Pick(buttons);
        m_journal.Note("double-click " + Describe(button));
        User::DoubleClick(button);
    }
}

/// Reaches what has no handle of its own: arrows of the tree, tools, rows of lists, the report's buttons.
void CarelessUser::ClickInPage() {
    // Picks a kind of window first and then one usable window of that kind. When there is none,
    // nothing is noted and Step tries again.
    const Screen screen = m_workplace.Look();
    const auto kind = m_dice.OneOf({WindowClass::TreeView, WindowClass::ListView, WindowClass::ToolBar,
                                    WindowClass::DateTimePicker, WindowClass::Window});
    const std::vector<HWND> windows = Usable(screen.Windows(kind));
    if (windows.empty())
        return;
    const HWND window = m_dice.Pick(windows);
    const QWidget* target = WidgetOf(window);
    QList<QAbstractButton*> buttons = target->findChildren<QAbstractButton*>();
    buttons.removeIf([](const QAbstractButton* button) { return !button->isVisible(); });
    // If the widget holds visible buttons of its own, one of them becomes the target instead of
    // the whole area.
    if (!buttons.empty())
        target = m_dice.Pick(buttons);
    // The bound passed to Below is exclusive, so adding 1 lets the point reach the far edge and
    // keeps the bound above zero for a widget without any extent.
    const QPoint point{m_dice.Below(target->width() + 1), m_dice.Below(target->height() + 1)};
    m_journal.Note("click into " + Describe(window) + ", a " + target->metaObject()->className() + " " +
                   target->property("text").toString().toStdString());
    // The point is converted to the frame window's coordinates, so the click goes to whatever lies
    // there at that moment.
    m_workplace.Click(target->mapTo(&m_workplace.Window(), point));
}

void CarelessUser::PressAnyKey() {
    const UINT key = m_dice.Pick(Keys);
    const bool shift = m_dice.Chance(15);
    // The focus decides where the key goes. It is described before the key is sent, since the key
    // itself may move it.
    m_journal.Note("key " + std::to_string(key) + (shift ? " with Shift" : "") + " in " +
                   Describe(GetFocus()));
    if (m_dice.Chance(15))
        User::Hold(key, 3);
    else
        User::Press(key, shift ? User::Modifier::Shift : User::Modifier::None);
}

void CarelessUser::EnterAnything() {
    const Screen screen = m_workplace.Look();
    std::vector<HWND> fields = screen.OnPage(WindowClass::Edit);
    // Read-only fields are dropped, while the loop below adds combo boxes that accept typing.
    std::erase_if(fields, [](HWND edit) { return (GetWindowStyle(edit) & ES_READONLY) != 0; });
    for (const HWND list : screen.OnPage(WindowClass::ComboBox))
        if (WidgetOf(list)->property("editable").toBool())
            fields.push_back(list);
    if ((fields = Usable(fields)).empty())
        return;
    const HWND field = m_dice.Pick(fields);
    const std::u16string_view entry = m_dice.Pick(Entries);
    // 0 means that no key follows, so the entry stays in the field without being confirmed or
    // left.
    const UINT end = m_dice.OneOf<UINT>({VK_TAB, VK_RETURN, 0});
    m_journal.Note("type \"" + ToUtf8(entry) + "\" into " + Describe(field) + ", key " + std::to_string(end));
    User::Replace(field, entry);
    if (end)
        User::Press(end);
}

void CarelessUser::ChooseAnything() {
    const std::vector<HWND> lists = Usable(m_workplace.Look().OnPage(WindowClass::ComboBox));
    if (lists.empty())
        return;
    const HWND list = m_dice.Pick(lists);
    m_journal.Note("open the list of " + Describe(list));
    User::Click(list);
    // F4 toggles the list. If the click had already opened it, the first F4 closes it and the
    // second opens it again, so it ends up open in either case. It stays open until CloseOpenList
    // runs at the end of the step.
    User::Press(VK_F4);
    if (!QApplication::activePopupWidget())
        User::Press(VK_F4);
}

/// Time goes on under an open list, and its page may be refreshed or closed meanwhile.
void CarelessUser::CloseOpenList() {
    if (!QApplication::activePopupWidget())
        return;
    if (m_dice.Chance(25))
        Linger();
    // Fetched only after the lingering, since the list may have closed by then. The guarded
    // pointer becomes null if the popup is destroyed, which ends the loop below.
    const QPointer<QWidget> popup = QApplication::activePopupWidget();
    const Qt::Key direction = m_dice.Chance(60) ? Qt::Key_Down : Qt::Key_Up;
    const int moves = m_dice.Below(4);
    m_journal.Note("choose " + std::to_string(moves) + (direction == Qt::Key_Down ? " below" : " above"));
    // Sends the arrow key as often as moves says and then Return. With moves at 2 that is two
    // arrows and one Return, and with 0 only the Return.
    for (int key = 0; key <= moves && popup && popup->isVisible(); ++key)
        QTest::keyClick(popup->windowHandle(), key < moves ? direction : Qt::Key_Return);
    // Closes whatever is still open, so that no popup is left over for the next step.
    while (QWidget* const left = QApplication::activePopupWidget())
        left->close();
    m_workplace.Wait(0);
}

void CarelessUser::GoAnywhere() {
    const Screen screen = m_workplace.Look();
    // Only the text of the chosen item is passed on, so where a text occurs twice, GoTo opens the
    // last item that bears it.
    if (const auto items = screen.TreeItems(); !items.empty())
        GoTo(screen.Tree().GetItemText(m_dice.Pick(items)));
}

// In the frame

void CarelessUser::ClickAnywhere() {
    const QSize size = m_workplace.Window().size();
    const QPoint point{m_dice.Below(size.width()), m_dice.Below(size.height())};
    m_journal.Note("click at " + std::to_string(point.x()) + ", " + std::to_string(point.y()));
    m_workplace.Click(point);
}

void CarelessUser::ChangeTab() {
    // Takes just one step of the approach, so depending on the situation it connects or opens a
    // control instead of changing the tab.
    Approach(m_dice.OneOf({Host::Application::OfflineParameterize, Host::Application::OnlineParameterize}));
}

void CarelessUser::CloseTab() {
    const ControlTabs& controls = m_workplace.Window().Controls();
    if (controls.count() == 0)
        return;
    const int tab = m_dice.Below(controls.count());
    m_journal.Note("close " + controls.tabText(tab).toStdString());
    m_workplace.Click(*controls.tabBar()->tabButton(tab, QTabBar::RightSide));
}

void CarelessUser::UseTheFrame() {
    // An enabled Cancel is used more often than not; otherwise any of the other buttons is tried,
    // even a disabled one.
    if (m_workplace.Look().FrameButton("Cancel").isEnabled() && m_dice.Chance(60))
        return ClickInFrame("Cancel");
    ClickInFrame(m_dice.OneOf({"Connect", "Disconnect", "Upload from device", "Download to device", "Compare",
                               "Device status", "Save", "Offline parameters", "Online parameters"}));
}

void CarelessUser::QuitAndStart() {
    m_journal.Note("quit");
    // Quitting can fail, and then the program goes on running and must not be started again.
    if (!m_workplace.Quit())
        return;
    m_journal.Note("start");
    m_workplace.Start();
}

// After possibly disturbing the line, the user quits in 30 percent of the cases. The remaining 70
// are split evenly, so closing a tab and disconnecting get 35 percent each.
void CarelessUser::RunAway() {
    if (m_dice.Chance(40))
        DisturbLine();
    if (m_dice.Chance(30))
        QuitAndStart();
    else if (m_dice.Chance(50))
        CloseTab();
    else
        ClickInFrame("Disconnect");
}

void CarelessUser::Linger() { Wait(m_dice.OneOf({50U, 200U, 700U, 2000U, 6000U})); }

// In the plant

void CarelessUser::DisturbLine() {
    // The chances follow one another: 8 percent stall the channel, a quarter of the other 92, so
    // 23 percent, choose a trouble, and the remaining 69 percent inject a fault.
    if (m_dice.Chance(8)) {
        const DWORD milliseconds = m_dice.OneOf({1500U, 8000U, 40000U});
        m_journal.Note("the channel stalls for " + std::to_string(milliseconds) + " ms");
        return m_workplace.StallChannel(milliseconds);
    }
    if (m_dice.Chance(25)) {
        const char* const trouble =
            m_dice.OneOf({"Transmitter is busy", "Write-protected", "Another type of device",
                          "Nothing answers", "Modem unplugged"});
        m_journal.Note(std::string("trouble: ") + trouble);
        return m_workplace.Choose("Trouble", trouble);
    }
    const auto [fault, name] = m_dice.Pick(Faults);
    const int times = m_dice.OneOf({1, 1, 2, 4, 12});
    m_journal.Note(std::string("fault: ") + name + ", " + std::to_string(times) + " times");
    m_workplace.Line().Inject(fault, times);
}

void CarelessUser::RepairLine() {
    m_journal.Note("the line is good");
    m_workplace.RepairLine();
}

void CarelessUser::ChangeSpeed() {
    const char* const speed = m_dice.OneOf({"At once", "1200 bit/s"});
    m_journal.Note(std::string("speed: ") + speed);
    m_workplace.Choose("Line speed", speed);
}

void CarelessUser::ChangePressure() {
    const int pascals = m_dice.OneOf({-200000, 0, 15000, 40000, 200000});
    m_journal.Note("pressure: " + std::to_string(pascals) + " Pa");
    m_workplace.ApplyPressure(pascals);
}

// Questions

/// Neither the line nor the DTM waits for the answer.
void CarelessUser::Answer(QDialog& dialog) {
    auto* const box = qobject_cast<QMessageBox*>(&dialog);
    m_journal.Note("  dialog: " +
                   (box ? box->text() : dialog.windowTitle()).simplified().left(110).toStdString());
    // The waits below process events, in which the dialog may be closed and destroyed. The guarded
    // pointer tells whether it is still there.
    const QPointer<QDialog> open = &dialog;
    // Another dialog may open during these waits and call this method again. Only the outermost
    // call disturbs the line and lingers, which keeps the nesting from growing. The counter is
    // lowered again before any return.
    if (++m_openDialogs == 1 && !m_careful && m_dice.Chance(m_distraction)) {
        if (m_dice.Chance(40))
            DisturbLine();
        Linger();
    }
    m_workplace.Wait(0);
    --m_openDialogs;
    if (!open)
        return;
    // A dialog that is not a message box has no standard buttons to choose from, so it is simply
    // rejected.
    if (!box)
        return dialog.reject();

    // Yes is the first choice. A careful user faced with Yes, No and Cancel takes No, but with
    // only Yes and No takes Yes. With OK and Cancel there is no No button, so the choice falls
    // through to OK.
    QAbstractButton* button = box->button(QMessageBox::Yes);
    // Applying may be refused, and then the control stays open.
    if (m_careful && box->button(QMessageBox::Cancel))
        button = box->button(QMessageBox::No);
    if (!button)
        button = box->button(QMessageBox::Ok);
    // Any button may be picked when none of the expected ones exists. Unless careful, the user
    // also does so by chance: 10 percent without distraction, 60 percent at a distraction of 50.
    if (!button || (!m_careful && m_dice.Chance(m_distraction + 10)))
        button = m_dice.Pick(box->buttons());
    // Noted before the click, since the click can destroy the dialog together with its button. The
    // '&' only marks the shortcut letter and is left out of the journal.
    m_journal.Note("  answer: " + button->text().remove('&').toStdString());
    button->click();
}
