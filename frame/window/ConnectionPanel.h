// The state of the connection, and the progress of what the DTM is doing.
#pragma once

#include <QWidget>

#include <functional>
#include <string_view>

class QLabel;
class QProgressBar;
class QPushButton;

/// It only shows what it is told and reports the click on Cancel.
class ConnectionPanel final : public QWidget {
public:
    enum class State { Disconnected, Connected, Unanswered, OtherDevice, Interrupted };

    ConnectionPanel();

    void ShowState(State state);
    void ShowProgress(std::u16string_view title, int percent);
    void HideProgress();
    void OfferCancel(bool offered);

    std::function<void()> onCancel;

private:
    QLabel* const m_state;
    QLabel* const m_activity;
    QProgressBar* const m_progress;
    QPushButton* const m_cancel;
};
