// How the recording test doubles write down a notification, so that tests can name its kind.
#pragma once

#include "platform/fdt/NotificationKind.h"

#include <string>

/// An entry of RecordingUIManager.
inline std::string Describe(NotificationKind kind, const std::string& text) {
    return std::to_string(kind) + ' ' + text;
}

/// An entry of RecordingDTMBase. Without a text, it is the beginning of every entry of that kind.
inline std::string Notified(NotificationKind kind, const std::string& text = {}) {
    return "ui " + Describe(kind, text);
}
