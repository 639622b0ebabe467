// Messages and questions for the user, shown by the frame.
#pragma once

#include "dtm/documents/FdtTexts.h"
#include "dtm/documents/IContainerServices.h"

#include <string_view>

/// Blocks its caller until the user has answered; any thread may ask.
class CUserDialog {
public:
    /// The container services outlive the dialog.
    explicit CUserDialog(IContainerServices& containerServices)
        : m_containerServices(containerServices) {}

    /// A message with the button OK. Failures pass to the caller; a frame without dialogs is none.
    void ShowOkDialog(MessageType type, std::u16string_view title, std::u16string_view text) const;
    /// A question. Never fails: without an answer it is UserAnswer::None, and the log tells why.
    UserAnswer ShowDialog(MessageType type, std::u16string_view title, std::u16string_view text,
                          Buttons buttons, Button defaultButton) const;

private:
    /// The frame's answer document.
    std::u16string Show(MessageType type, std::u16string_view title, std::u16string_view text,
                        Buttons buttons, Button defaultButton) const;

    IContainerServices& m_containerServices;
};
