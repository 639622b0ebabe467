#include "frame/ConsoleHost.h"

#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "platform/text/Utf.h"

void ConsoleHost::WriteLine(std::u16string_view text) {
    EndProgress();
    m_console << ToUtf8(text) << std::endl;
}

void ConsoleHost::SignalError(std::u16string_view message) { WriteLine(u"! " + std::u16string(message)); }

void ConsoleHost::SignalProgress(std::u16string_view title, int32_t percent, ProgressDisplay display) {
    constexpr int32_t step = 4;
    if (!m_progress) {
        m_console << ToUtf8(title) << ' ';
        m_progress = 0;
    }
    for (; *m_progress + step <= percent; *m_progress += step)
        m_console << '.';
    m_console << std::flush;
    if (display == ProgressDisplay::Close)
        EndProgress();
}

void ConsoleHost::EndProgress() {
    if (m_progress.has_value())
        m_console << '\n';
    m_progress.reset();
}

std::u16string ConsoleHost::UserDialog(std::u16string_view message) {
    const IXMLDOMDocument2 document = GetXMLLoader().LoadFromString(message);
    SignalError(CXMLUtilities::GetNodeValue(document, u"//@title") + u": " +
                CXMLUtilities::GetNodeValue(document, u"//TextLine/@fdt:string"));
    return {};
}
