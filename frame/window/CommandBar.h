// The row of buttons at the top of the window.
#pragma once

#include "frame/host/Functions.h"

#include <QWidget>

#include <functional>
#include <map>

class QHBoxLayout;
class QPushButton;

enum class Command { Connect, Disconnect, Upload, Download, Compare, DeviceStatus, Save };

/// The frame's commands and the DTM's functions. It only shows what it is told and reports clicks.
class CommandBar final : public QWidget {
public:
    CommandBar();

    void Enable(Command command, bool enabled);
    /// One button for each. Buttons are kept once they exist: the list may change inside their click.
    void ShowFunctions(const std::vector<Host::Function>& functions);
    /// Puts the focus on the first button that can take it.
    void TakeFocus();

    std::function<void(Command)> onCommand;
    std::function<void(int32_t functionId)> onFunction;

private:
    std::map<Command, QPushButton*> m_commands;
    std::map<int32_t, QPushButton*> m_functions;
    QHBoxLayout* const m_functionRow;
};
