#include "frame/console/Session.h"

#include "frame/host/Installation.h"
#include "platform/fdt/EditSession.h"
#include "platform/text/CaseMapping.h"
#include "platform/text/Format.h"

#include <algorithm>

namespace {

bool EqualIgnoringCase(std::u16string_view a, std::u16string_view b) {
    return std::ranges::equal(a, b, {}, ToLowerCase, ToLowerCase);
}

/// Why the DTM may not have recognised a device that gave this reply to command 0.
std::u16string ExplainIdentity(const std::optional<Simulation::Telegram>& reply) {
    constexpr uint8_t busy = 32;
    if (!reply)
        return u"No device answers. Does the transmitter have power?";
    if (reply->firstStatus == busy)
        return u"The transmitter is busy. Try again in a moment.";
    if (reply->data.size() < 3)
        return u"The connected device doesn't tell what it is.";
    return FormatText(u"This is another device: manufacturer %d, type %d.", {reply->data[1], reply->data[2]});
}

} // namespace

Session::Session(Console& console, Host::ConfigurationFile& file, Simulation::HartLine& line)
    : m_console(console)
    , m_line(line)
    , m_frame({.schemaFolder = Host::SchemaFolder()}, console, line) {
    for (const std::u16string& fault : Host::ExplainDataFiles())
        m_console.OnError(fault);
    file.Open(m_frame);
    if (file.IsProtected())
        m_console.OnError(file.ExplainProtection());
    m_isKnown = m_frame.IsConfigured();
}

bool Session::Connect() {
    // FDT tells a frame nothing of the DTM's identity check but the message that it shows on a failure.
    constexpr uint8_t readUniqueIdentifier = 0;
    std::optional<Simulation::Telegram> identity;
    m_line.observer = [&](uint8_t command, auto, const Simulation::Telegram* reply) {
        if (command == readUniqueIdentifier && reply)
            identity = *reply;
    };
    const size_t messages = m_console.MessagesShown();
    const bool recognised = m_frame.Connect() && m_console.MessagesShown() == messages;
    m_line.observer = nullptr;

    if (recognised)
        m_console.WriteLine(u"A pressure transmitter is connected.");
    else
        m_console.OnError(ExplainIdentity(identity));
    return recognised;
}

bool Session::End() {
    m_frame.Disconnect();
    return !m_frame.IsDirty() || m_frame.Save();
}

bool Session::Upload() {
    const std::vector<ReportLine> before = Report();
    if (!Transfer(Host::Transfer::Upload,
                  u"The transmitter was not read. The configuration is as it was before."))
        return false;
    if (std::exchange(m_isKnown, true))
        ShowDifferences(before);
    return true;
}

bool Session::Download() {
    return Transfer(Host::Transfer::Download,
                    u"Not everything was written. Read the transmitter to see what it holds now.");
}

bool Session::Transfer(Host::Transfer transfer, std::u16string_view failure) {
    m_line.ResetTraffic();
    const bool done = m_frame.Run(transfer);
    const Simulation::Traffic& traffic = m_line.GetTraffic();
    m_console.WriteLine(FormatText(u"%d exchanges, %d bytes: %.1f s at 1200 bit/s.",
                                   {traffic.exchanges, traffic.bytes, traffic.Duration().count()}));
    if (!done)
        m_console.OnError(failure);
    return done;
}

void Session::ShowDifferences(const std::vector<ReportLine>& before) {
    for (const ReportLine& line : Report()) {
        const auto kept = std::ranges::find(before, line.parameterId, &ReportLine::parameterId);
        if (kept != before.end() && kept->value != line.value && !line.isMeasured)
            m_console.WriteLine(FormatText(u"%s: now %s as in the transmitter, before %s.",
                                           {line.label, line.value, kept->value}));
    }
}

bool Session::Change(std::u16string_view label, std::u16string_view value) {
    const std::vector<ReportLine> report = Report();
    const auto line = std::ranges::find_if(
        report, [&](const ReportLine& shown) { return EqualIgnoringCase(shown.label, label); });
    if (line == report.end()) {
        m_console.OnError(u"The configuration has no \"" + std::u16string(label) + u"\".");
        return false;
    }
    if (const std::u16string refusal = Edit(*line, value); !refusal.empty()) {
        m_console.OnError(line->label + u": " + refusal);
        return false;
    }
    if (ApplyEdits())
        return true;
    m_console.OnError(u"The change could not be applied.");
    return false;
}

std::u16string Session::Edit(const ReportLine& line, std::u16string_view value) {
    if (!line.isEditable)
        return u"This value cannot be changed.";
    if (!line.choices.empty()) { // people type the word, the DTM takes its code
        const auto chosen = std::ranges::find_if(
            line.choices, [&](const auto& choice) { return EqualIgnoringCase(choice.caption, value); });
        if (chosen == line.choices.end()) {
            std::u16string offer = u"Choose one of these:";
            for (const ReportLine::Choice& choice : line.choices)
                offer += u"\n    " + choice.caption;
            return offer;
        }
        value = chosen->code;
    }
    Bstr refusal;
    CheckError(
        Parameters()->SetEngineeringValue(OfflineView, line.parameterId, Bstr(value).Get(), refusal.Out()));
    return refusal.Text();
}

bool Session::ApplyEdits() {
    VARIANT_BOOL accepted = VARIANT_FALSE;
    CheckError(Parameters()->ManageEditSession(
        OfflineView, static_cast<int32_t>(EditSessionAction::ApplyEdits), nullptr, &accepted));
    // The DTM applies them on its worker, and then asks the frame to save.
    return accepted == VARIANT_TRUE &&
           m_frame.WaitUntil([this] { return std::ranges::none_of(Report(), &ReportLine::isModified); });
}

void Session::ShowConfiguration() {
    m_console.WriteLine();
    m_console.WriteLine(u"The stored configuration");
    std::u16string_view section;
    for (const ReportLine& line : Report()) {
        if (line.section != section) {
            section = line.section;
            m_console.WriteLine();
            m_console.WriteLine(section);
        }
        m_console.WriteLine(FormatText(u"  %-34s %s", {line.label, line.value}));
    }
    m_console.WriteLine();
}
