// A user-interface manager that records each notification as "kind text -> receiver".
#pragma once

#include "dtm/documents/IUIManager.h"
#include "platform/text/Utf.h"

#include <string>
#include <vector>

// Keeps notifications for all and for single controls in one list, so that their order can be
// tested together.
class RecordingUIManager final : public IUIManager {
public:
    void NotifyAll(int32_t kind, std::u16string_view text) override { Record(kind, text, "all"); }
    void NotifyControl(std::u16string_view key, int32_t kind, std::u16string_view text) override {
        Record(kind, text, ToUtf8(key));
    }

    std::vector<std::string> notifications;

private:
    // Kind 100 with the text 7 for everyone becomes "100 7 -> all"; for a control, its key takes
    // the place of "all".
    void Record(int32_t kind, std::u16string_view text, const std::string& receiver) {
        notifications.push_back(std::to_string(kind) + ' ' + ToUtf8(text) + " -> " + receiver);
    }
};
