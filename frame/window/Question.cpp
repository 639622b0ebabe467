#include "frame/window/Question.h"

#include <QMessageBox>

#include <algorithm>

namespace {

using Box = QMessageBox;

// Each in the order of its enumeration.
constexpr Box::Icon Icons[] = {Box::Warning, Box::Information, Box::Question, Box::Critical};
constexpr Box::StandardButtons ButtonSets[] = {Box::Abort | Box::Retry | Box::Ignore,
                                               Box::Ok,
                                               Box::Ok | Box::Cancel,
                                               Box::Retry | Box::Cancel,
                                               Box::Yes | Box::No,
                                               Box::Yes | Box::No | Box::Cancel};
constexpr Box::StandardButton SingleButtons[] = {Box::Abort,  Box::Retry, Box::Ignore, Box::Ok,
                                                 Box::Cancel, Box::Yes,   Box::No};
constexpr UserAnswer Answers[] = {UserAnswer::Abort,  UserAnswer::Retry, UserAnswer::Ignore, UserAnswer::Ok,
                                  UserAnswer::Cancel, UserAnswer::Yes,   UserAnswer::No};

} // namespace

UserAnswer AskUser(QWidget& parent, const Host::UserMessage& message) {
    Box box(Icons[static_cast<size_t>(message.type)], QString::fromStdU16String(message.title),
            QString::fromStdU16String(message.text), ButtonSets[static_cast<size_t>(message.buttons)],
            &parent);
    box.setTextFormat(Qt::PlainText); // the text may quote the device
    box.setDefaultButton(SingleButtons[static_cast<size_t>(message.defaultButton)]);
    const auto* const clicked = std::ranges::find(SingleButtons, box.exec());
    return clicked == std::end(SingleButtons) ? UserAnswer::None : Answers[clicked - SingleButtons];
}
