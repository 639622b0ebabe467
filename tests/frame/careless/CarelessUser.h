// A user who sets out to calibrate, and is distracted all the time.
#pragma once

#include "tests/frame/careless/Workplace.h"

/// Blind clicks alone would never get to the end of a wizard. So the user works through errands, such as a
/// sensor trim, and between their steps gives in to whims: any click, key or entry, a closing, a transfer, a
/// fault of the line. The errand goes on afterwards, as long as its next button is there.
class CarelessUser {
public:
    CarelessUser(uint32_t seed, Workplace& workplace, Journal& journal);

    void Step();
    /// On a good line and with care, gets out of whatever is running, and expects that nothing is locked.
    void Recover();
    /// After Recover: expects that the transmitter can be read, that the program quits and starts again.
    void GoHome();

private:
    using Action = std::function<void()>;

    // Errands
    void PlanErrand();
    void PlanWizard(std::u16string_view page, double pressure, int presses);
    void PlanPress(std::u16string_view button);
    /// Does the next thing that is needed to get the control in front; false when nothing is.
    bool Approach(Host::Application control);
    void ShowTree();
    void GoTo(std::u16string_view page);
    void Press(std::u16string_view button);
    void Wait(DWORD milliseconds);
    void ClickInFrame(const QString& button);

    // Whims
    void Whim();
    void ClickAnyButton();
    void DoubleClickAnyButton();
    void ClickAnywhere();
    void ClickInPage();
    void PressAnyKey();
    void EnterAnything();
    void ChooseAnything();
    void GoAnywhere();
    void ChangeTab();
    void CloseTab();
    void UseTheFrame();
    void QuitAndStart();
    void RunAway();
    void DisturbLine();
    void RepairLine();
    void ChangeSpeed();
    void ChangePressure();
    void Linger();

    void Answer(QDialog& dialog);
    void CloseOpenList();
    void LeaveWizard();
    void ExpectUsable();
    void CloseControls();

    Dice m_dice;
    Workplace& m_workplace;
    Journal& m_journal;
    /// The chance of a whim, in percent; each errand has its own.
    int m_distraction = 0;
    bool m_careful = false;
    int m_openDialogs = 0;
    /// The errands that are left of this round.
    std::vector<int> m_errands;
    std::deque<Action> m_plan;
};
