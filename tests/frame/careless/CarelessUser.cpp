// The user's errands and the way back to a quiet program. The whims are in CarelessUserWhims.cpp.
#include "tests/frame/careless/CarelessUser.h"

#include "tests/support/windows/User.h"
#include "ui/pages/ActionId.h"

#include <QApplication>
#include <QTabBar>

#include <gtest/gtest.h>

#include <numeric>
#include <ranges>

using Host::Application;

namespace {

// The values serve as plain numbers from 0 to ErrandCount - 1 when PlanErrand fills a round, so
// ErrandCount must stay last. A new errand without a case of its own there would be treated as
// Recovery.
enum Errand {
    ZeroTrim,
    LowerTrim,
    UpperTrim,
    PVRerange,
    SVRerange,
    DacTrim,
    LoopTest,
    Trend,
    OnlineEdit,
    OfflineEdit,
    Recovery,
    ErrandCount
};

/// A wizard takes a quicker press for half of a double click.
constexpr DWORD ReadingTime = 500;
/// Enough for all that may be queued, on the fast line.
constexpr DWORD SettlingTime = 12000;

// GoTo compares these with the texts of the tree items, so they must match exactly.
constexpr std::u16string_view SettingsPages[] = {
    u"General", u"Measurement Units", u"Process Parameters", u"Analog", u"Alarm", u"HART", u"Scratch Pad"};

} // namespace

// The workplace keeps a callback that points to this object. The user therefore has to live as
// long as a dialog can still open, which is why RunSeed resets the workplace while the user still
// exists.
CarelessUser::CarelessUser(uint32_t seed, Workplace& workplace, Journal& journal)
    : m_dice(seed)
    , m_workplace(workplace)
    , m_journal(journal) {
    workplace.onDialog = [this](QDialog& dialog) { Answer(dialog); };
}

// One step lasts until something has been noted in the journal. A whim does not use up the plan,
// so the errand goes on at the same place in a later turn.
void CarelessUser::Step() {
    m_journal.BeginStep();
    while (m_journal.IsStepEmpty()) { // a whim may find nothing to act on
        if (m_plan.empty())
            PlanErrand();
        if (m_dice.Chance(m_distraction)) {
            Whim();
        } else {
            // The action is moved out and removed before it runs, because it may clear or replace
            // m_plan. Run in place, it would destroy itself.
            const Action next = std::move(m_plan.front());
            m_plan.pop_front();
            next();
        }
    }
    m_workplace.Wait(0);
    // A list opened by ChooseAnything is still open at this point and gets its choice before the
    // checks.
    CloseOpenList();
    m_workplace.CheckAfterStep();
}

// Errands

void CarelessUser::PlanErrand() {
    // Errands are drawn without putting them back, so each comes up once before a new round
    // begins.
    if (m_errands.empty()) {
        m_errands.resize(ErrandCount);
        std::iota(m_errands.begin(), m_errands.end(), 0);
    }
    const int errand = m_dice.Pick(m_errands);
    std::erase(m_errands, errand);
    m_distraction = m_dice.OneOf({0, 12, 25, 50});
    // An errand without distraction also gets a fast, repaired line, which gives it the best
    // chance of reaching its end.
    if (m_distraction == 0) {
        m_workplace.Choose("Line speed", "At once");
        RepairLine();
    } else if (m_dice.Chance(50)) {
        ChangeSpeed();
    }

    // This first action brings the right control to the front. The control is worked out now and
    // captured by value, since errand is gone when the action runs.
    m_plan.push_back([this, control = errand == OfflineEdit ? Application::OfflineParameterize
                                                            : Application::OnlineParameterize] {
        if (m_distraction > 0 && m_dice.Chance(60))
            RepairLine();
        // Approach does one thing per call, and four calls cover the longest way: Disconnect,
        // Connect, open the parameters, select the tab. The loop ends early once nothing more is
        // needed.
        for (int tries = 0; tries < 4 && Approach(control); ++tries)
            Wait(m_dice.OneOf({0U, 1000U, SettlingTime}));
        if (m_workplace.Look().IsTreeLocked())
            Wait(m_dice.OneOf({0U, SettlingTime, SettlingTime}));
        LeaveWizard();
    });
    switch (errand) {
    case ZeroTrim:
        return PlanWizard(u"Zero Trim", 100, 1);
    case LowerTrim:
        return PlanWizard(u"Lower Sensor Trim", 200, 3);
    case UpperTrim:
        return PlanWizard(u"Upper Sensor Trim", 38000, 3);
    case PVRerange:
        return PlanWizard(u"PV Rerange", 2000, 4);
    case SVRerange:
        return PlanWizard(u"SV Rerange", 20000, 4);
    case DacTrim:
        return PlanWizard(u"Scaled D/A Trim", 20000, 7);
    case LoopTest:
        m_plan.push_back([this] { GoTo(u"Analog Output"); });
        for (const auto* button : {u"Override Measurement", u"Apply"})
            PlanPress(button);
        // Falls between Apply and Cancel, while the loop test is running, so a whim here hits the
        // program in the middle of it.
        m_plan.push_back([this] { m_distraction > 0 ? Whim() : Linger(); });
        return PlanPress(u"Cancel");
    case Trend:
        m_plan.push_back([this] { GoTo(u"Trending"); });
        PlanPress(u"Start Recording");
        m_plan.push_back([this] { Wait(3000); });
        return PlanPress(u"Export");
    case OnlineEdit:
    case OfflineEdit:
        m_plan.push_back([this] { GoTo(m_dice.Pick(SettingsPages)); });
        m_plan.push_back([this] { EnterAnything(); });
        m_plan.push_back([this] { ChooseAnything(); });
        PlanPress(u"Apply");
        if (errand == OfflineEdit)
            m_plan.push_back([this] { ClickInFrame("Download to device"); });
        return;
    default:
        // Replaces the whole plan, including the approach queued above, because Recover visits the
        // tabs itself.
        m_plan = {[this] { Recover(); }};
    }
}

// Queues the page, the presses and the leaving as separate actions, so that whims can come between
// them. The lower sensor trim with 3 presses makes 1 + 3 + 1 = 5 actions. The pressure is applied
// before the page is opened.
void CarelessUser::PlanWizard(std::u16string_view page, double pressure, int presses) {
    m_plan.push_back([=, this] {
        m_workplace.ApplyPressure(pressure);
        GoTo(page);
    });
    for (int press = 0; press < presses; ++press)
        PlanPress(u"Next");
    m_plan.push_back([this] {
        Wait(ReadingTime);
        LeaveWizard();
    });
}

// The queued action keeps only a view of the text, so the button must be named by static text, as
// the literals passed in this file are.
void CarelessUser::PlanPress(std::u16string_view button) {
    m_plan.push_back([this, button] {
        m_workplace.Wait(ReadingTime);
        // A missing button ends the errand by dropping the rest of the plan. Press still runs
        // afterwards and notes the failure, so the step is not empty.
        if (!m_workplace.Look().Button(button))
            m_plan.clear();
        else if (!Screen::IsUsable(m_workplace.Look().Button(button)) && m_dice.Chance(70))
            Wait(3000);
        Press(button);
    });
}

// From offline with no channel, the first call presses Connect, the second "Online parameters",
// and the third selects the tab and returns false. A channel that is not online is disconnected
// first, so that the next call can connect afresh.
bool CarelessUser::Approach(Application control) {
    const Screen screen = m_workplace.Look();
    const bool online = control == Application::OnlineParameterize;
    const int tab = screen.TabOf(control);
    if (online && !m_workplace.Frame().IsOnline()) {
        ClickInFrame(m_workplace.Frame().HasChannel() ? "Disconnect" : "Connect");
    } else if (tab < 0) {
        ClickInFrame(online ? "Online parameters" : "Offline parameters");
    } else {
        QTabBar& tabs = *m_workplace.Window().Controls().tabBar();
        if (tabs.currentIndex() != tab) {
            m_journal.Note(online ? "to the online tab" : "to the offline tab");
            // Aims near the left edge of the tab, because its close button sits on the right.
            m_workplace.Click(
                tabs.mapTo(&m_workplace.Window(), tabs.tabRect(tab).topLeft() + QPoint(15, 10)));
        }
        return false;
    }
    return true;
}

void CarelessUser::ShowTree() {
    const Screen screen = m_workplace.Look();
    const std::vector<HWND> toolBars = screen.Windows(WindowClass::ToolBar);
    // The tool bar command toggles, so pressing it while the tree is visible would hide the tree.
    if (toolBars.empty() || IsWindowVisible(screen.Tree().Handle()))
        return;
    m_journal.Note("show the tree");
    User::ClickToolBarButton(toolBars.front(), ID_ACTION_TOGGLE_NAVIGATION);
    m_workplace.Wait(0);
}

void CarelessUser::GoTo(std::u16string_view page) {
    ShowTree();
    const Screen screen = m_workplace.Look();
    const CTreeViewCtrl tree = screen.Tree();
    const std::vector<HTREEITEM> items = screen.TreeItems();
    // Searching backwards picks the last item when several carry the same text.
    for (const HTREEITEM item : std::views::reverse(items)) {
        if (tree.GetItemText(item) == page && Screen::IsUsable(tree.Handle())) {
            m_journal.Note("go to " + ToUtf8(page));
            return User::ClickTreeItem(tree.Handle(), item);
        }
    }
    m_journal.Note("cannot go to " + ToUtf8(page));
}

void CarelessUser::Press(std::u16string_view button) {
    const HWND window = m_workplace.Look().Button(button);
    m_journal.Note((Screen::IsUsable(window) ? "press " : "cannot press ") + ToUtf8(button));
    // A disabled button is clicked all the same, as a user might do; only a missing one is
    // skipped.
    if (window)
        User::Click(window);
}

void CarelessUser::Wait(DWORD milliseconds) {
    m_journal.Note("wait " + std::to_string(milliseconds) + " ms");
    m_workplace.Wait(milliseconds);
}

void CarelessUser::ClickInFrame(const QString& button) {
    const bool enabled = m_workplace.Look().FrameButton(button).isEnabled();
    m_journal.Note((enabled ? "frame: " : "frame: cannot press ") + button.toStdString());
    m_workplace.Click(button);
}

/// Only a running wizard or loop test locks the tree for longer than a command takes.
void CarelessUser::LeaveWizard() {
    const Screen screen = m_workplace.Look();
    if (!screen.IsTreeLocked())
        return;
    m_workplace.Wait(ReadingTime);
    // Cancel is preferred, and OK is taken when the page no longer has a Cancel button.
    Press(screen.Button(u"Cancel") ? u"Cancel" : u"OK");
    m_workplace.Wait(0);
}

// The way back

void CarelessUser::Recover() {
    m_journal.Note("recover");
    // While careful, Answer neither lingers nor picks random buttons. The old value is put back at
    // the end, since Recover can also run as an errand in the middle of a seed.
    const bool wasCareful = std::exchange(m_careful, true);
    m_workplace.Choose("Line speed", "At once");
    RepairLine();
    Wait(SettlingTime);
    m_workplace.CheckAfterStep();
    const Screen screen = m_workplace.Look();
    EXPECT_FALSE(screen.Named<QPushButton>("Cancel transfer").isEnabled()) << "A transfer does not end";
    EXPECT_TRUE(screen.FrameButton("Save").isEnabled()) << "The frame is locked";

    for (const ControlTabs::Entry& control : m_workplace.Window().Controls().Entries()) {
        m_workplace.Window().Controls().Show(control.invokeId);
        m_workplace.Wait(0);
        LeaveWizard();
        Wait(1000);
        // Events run during the waits, so the control is looked up again and checked only if it
        // still has a tab.
        if (screen.TabOf(control.application) >= 0)
            ExpectUsable();
    }
    m_careful = wasCareful;
}

void CarelessUser::ExpectUsable() {
    const Screen screen = m_workplace.Look();
    ShowTree();
    EXPECT_TRUE(Screen::IsUsable(screen.Tree().Handle())) << "The tree is locked";
    EXPECT_TRUE(Screen::IsUsable(screen.Page())) << "The page is locked";
    // Offline, an entry in error disables OK.
    const bool online =
        m_workplace.Window().Controls().currentIndex() == screen.TabOf(Application::OnlineParameterize);
    // Offline, "Cancel" simply stands in the place of "OK" and is checked twice. A button that is
    // not on the page counts as fine.
    for (const auto* label : {online ? u"OK" : u"Cancel", u"Cancel", u"Next"}) {
        const HWND button = screen.Button(label);
        EXPECT_TRUE(!button || Screen::IsUsable(button)) << ToUtf8(label) << " is locked";
    }
    // A picture is saved only after a failure and only if the folder is given. The file name is
    // fixed, so a later picture replaces an earlier one.
    if (const char* folder = std::getenv("TEST_PICTURES"); folder && testing::Test::HasFailure())
        m_workplace.Window().grab().save(QString(folder) + "/careless.png");
}

void CarelessUser::CloseControls() {
    ControlTabs& controls = m_workplace.Window().Controls();
    // Goes from the last tab to the first, so that closing one does not shift the numbers of those
    // still to come.
    for (int tab = controls.count() - 1; tab >= 0; --tab) {
        m_journal.Note("close " + controls.tabText(tab).toStdString());
        m_workplace.Click(*controls.tabBar()->tabButton(tab, QTabBar::RightSide));
    }
    Wait(SettlingTime);
    m_workplace.CheckAfterStep();
    EXPECT_EQ(controls.count(), 0) << "A control does not close";
}

void CarelessUser::GoHome() {
    m_journal.BeginStep();
    // Not put back afterwards, because this is the last thing the user does in a seed.
    m_careful = true;
    CloseControls();
    // Disconnecting first clears a connection that was left half made.
    if (!m_workplace.Frame().IsOnline()) {
        ClickInFrame("Disconnect");
        ClickInFrame("Connect");
    }
    ClickInFrame("Upload from device");
    Wait(SettlingTime);
    const QString outcome = m_workplace.Look().Messages().last();
    EXPECT_TRUE(outcome.contains("was read from the transmitter")) << outcome.toStdString();
    ClickInFrame("Compare");
    const QString comparison = m_workplace.Look().Messages().last();
    EXPECT_TRUE(comparison.contains("holds this configuration")) << comparison.toStdString();
    ClickInFrame("Save");
    EXPECT_FALSE(m_workplace.Frame().GetContainer().IsDataSetLocked()) << "The data set stays locked";

    m_journal.Note("quit, and start again");
    // If the program refuses to quit, the function ends here, so Start is not called on a program
    // that is still running.
    ASSERT_TRUE(m_workplace.Quit());
    m_workplace.Start();
    EXPECT_TRUE(m_workplace.Frame().IsConfigured());
    EXPECT_TRUE(m_workplace.Quit());
}
