#include "frame/console/Console.h"

#include "platform/text/Utf.h"

#include <ostream>

void Console::WriteLine(std::u16string_view text) {
    OnProgressEnded();
    m_output << ToUtf8(text) << std::endl;
}

void Console::OnError(std::u16string_view message) { WriteLine(u"! " + std::u16string(message)); }

void Console::OnProgress(std::u16string_view title, int32_t percent) {
    constexpr int32_t percentPerDot = 4;
    if (!m_progress) {
        m_output << ToUtf8(title) << ' ';
        m_progress = 0;
    }
    for (; *m_progress + percentPerDot <= percent; *m_progress += percentPerDot)
        m_output << '.';
    m_output << std::flush;
}

void Console::OnProgressEnded() {
    if (m_progress.has_value())
        m_output << '\n';
    m_progress.reset();
}

UserAnswer Console::Ask(const Host::UserMessage& message) {
    ++m_messages;
    OnError(message.title + u": " + message.text);
    return message.buttons == Buttons::Ok ? UserAnswer::Ok : UserAnswer::None;
}

bool Console::Store(std::string_view stream) {
    const bool stored = m_file.Store(stream);
    if (!stored && !m_file.IsProtected()) // of that the user was told at the start
        OnError(u"The configuration could not be kept in " + m_file.Name());
    return stored;
}
