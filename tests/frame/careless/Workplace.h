// The program as the user has it: the frame's window on a simulated plant, on held time.
#pragma once

#include "platform/com/Apartment.h"
#include "tests/frame/careless/Dice.h"
#include "tests/frame/careless/LineWatch.h"
#include "tests/frame/careless/Screen.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/windows/TestDesktop.h"

class QDialog;

/// Carries out what the user does with the frame, and checks what must hold after every step.
class Workplace final : private QObject, private CWindowImpl {
public:
    Workplace(Host::FrameVersion version, Journal& journal, Tally& tally);
    ~Workplace() override;

    /// Runs inside each dialog but the save dialog, and closes it.
    std::function<void(QDialog& dialog)> onDialog;

    /// With the configuration that the last session has left.
    void Start();
    /// False when the window stays.
    bool Quit();

    /// Lets the time pass; with 0, waits until the DTM's threads rest.
    void Wait(DWORD milliseconds);
    void Click(const QWidget& widget);
    void Click(QPoint inWindow);
    void Click(const QString& frameButton) { Click(Look().FrameButton(frameButton)); }
    /// In a list of the simulated plant. These change under a dialog too, as a real line does.
    void Choose(const QString& list, const QString& entry);
    /// The frame's channel takes requests and serves them only after that time.
    void StallChannel(DWORD milliseconds);
    /// Ends every trouble and fault.
    void RepairLine();
    void ApplyPressure(double pascals);

    void CheckAfterStep();
    static void ExpectNoTextKey(const QWidget& widget);

    Screen Look() { return Screen(*m_window); }
    FrameWindow& Window() { return *m_window; }
    const Host::Frame& Frame() const { return m_window->GetFrame(); }
    LineWatch& Line() { return m_watch; }

private:
    bool eventFilter(QObject* watched, QEvent* event) override;
    bool ProcessWindowMessage(UINT message, WPARAM, LPARAM, LRESULT&) override;
    void Attend(QDialog& dialog);
    LineWatch::Situation Situation();
    void ReadMessages();
    void LookForWarning(const QString& text);
    void CountExport();

    const Host::FrameVersion m_version;
    Journal& m_journal;
    Tally& m_tally;
    QStringList m_messagesRead;
    TestClock m_clock;
    ComScope m_com;
    TestDesktop m_desktop;
    TemporaryFolder m_folder;
    Simulation::Plant m_plant;
    LineWatch m_watch;
    bool m_stalled = false;
    std::optional<Host::ConfigurationFile> m_file;
    std::optional<FrameWindow> m_window;
};
