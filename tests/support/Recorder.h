// The base of doubles that write down, one line for each call, what they are told.
#pragma once

#include "platform/text/Utf.h"

#include <mutex>
#include <string>
#include <utility>
#include <vector>

/// Inherited virtually, so that a double made of several keeps one list in the order of the calls.
class Recorder {
public:
    /// Safe on any thread, as is TakeTold.
    void Tell(std::string kind, std::u16string_view text = {}) {
        const std::lock_guard lock(m_toldLock);
        told.push_back(std::move(kind) + ToUtf8(text));
    }

    /// What was told since the last call.
    std::vector<std::string> TakeTold() {
        const std::lock_guard lock(m_toldLock);
        return std::exchange(told, {});
    }
    /// Of these, the entries that begin so.
    std::vector<std::string> TakeTold(std::string_view beginning) {
        std::vector<std::string> entries = TakeTold();
        std::erase_if(entries, [&](const std::string& entry) { return !entry.starts_with(beginning); });
        return entries;
    }

    std::vector<std::string> told;

private:
    std::mutex m_toldLock;
};
