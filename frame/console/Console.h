// What the DTM reports, on a console.
#pragma once

#include "frame/host/ConfigurationFile.h"

#include <iosfwd>
#include <optional>

/// Shows progress, errors and messages, leaves questions unanswered and keeps the DTM's stream in the file.
/// The output and the file outlive it.
class Console final : public Host::FrameListener {
public:
    Console(std::ostream& output, Host::ConfigurationFile& file)
        : m_output(output)
        , m_file(file) {}

    void WriteLine(std::u16string_view text = {});
    /// How many messages and questions the DTM has had for the user.
    size_t MessagesShown() const { return m_messages; }

    void OnError(std::u16string_view message) override;
    void OnProgress(std::u16string_view title, int32_t percent) override;
    void OnProgressEnded() override;
    UserAnswer Ask(const Host::UserMessage& message) override;
    bool Store(std::string_view stream) override;

private:
    std::ostream& m_output;
    Host::ConfigurationFile& m_file;
    size_t m_messages = 0;
    /// Percent drawn so far, while the display is open.
    std::optional<int32_t> m_progress;
};
