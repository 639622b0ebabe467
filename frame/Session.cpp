#include "frame/Session.h"

#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DeviceModel/exchange/AutoHARTAccessRelease.h"
#include "dtm/DeviceModel/parameters/EnumParameter.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/StringUtilities.h"
#include "platform/files/Files.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"

#include <algorithm>

namespace {
/// False, and the reason, when the parameter refuses the value.
bool SetByPerson(CPrimitiveParameter& parameter, std::u16string_view value, std::u16string& error) {
    const auto* choice = dynamic_cast<const CEnumParameter*>(&parameter);
    if (!choice)
        return parameter.SetFromEngineeringValue(value, error);

    // People type the word, the parameter takes its number.
    error = u"Choose one of these:";
    for (const CPossibleEnumValue& entry : choice->GetPossibleValues()) {
        const std::u16string word = GetLanguageSupport().GetText(entry.textKey);
        if (CStringUtilities::Equals(word, value, LetterCase::Ignore))
            return parameter.SetFromEngineeringValue(CConversions::uint_to_string(entry.value), error);
        error += u"\n    " + word;
    }
    return false;
}

std::u16string WithUnit(const ReportLine& line) {
    return line.unit.empty() ? line.value : line.value + u' ' + line.unit;
}
} // namespace

Session::Session(ConsoleHost& console, Simulation::HartLine& line, const AccessCodes& accessCodes,
                 std::u16string_view configurationFile)
    : m_console(console)
    , m_line(line)
    , m_access(line)
    , m_file(configurationFile)
    , m_deviceModel(accessCodes) {
    m_deviceModel.Initialize(console, m_access, UIServiceVariant::MenuBuilder, nullptr, {}, {});
    Load();
}

bool Session::Identify() {
    if (!m_deviceModel.GetIdentificationService()->IsExpectedDeviceTypeConnected()) {
        ExplainRefusal();
        return false;
    }
    m_console.WriteLine(u"A pressure transmitter is connected.");
    return true;
}

void Session::ExplainRefusal() {
    constexpr uint8_t readUniqueIdentifier = 0;
    HartStatus status;
    std::vector<uint8_t> identity;
    const CBaseException error = KeepError([&] {
        identity =
            CConversions::to_byte_array(ExchangeOwned(m_access, 1000, readUniqueIdentifier, {}, status));
    });
    if (error.IsSet())
        m_console.SignalError(u"No device answers. Does the transmitter have power?");
    else if (status.IsBusy())
        m_console.SignalError(u"The transmitter is busy. Try again in a moment.");
    else if (identity.size() < 3)
        m_console.SignalError(u"The connected device doesn't tell what it is.");
    else
        m_console.SignalError(
            FormatText(u"This is another device: manufacturer %d, type %d.", {identity[1], identity[2]}));
}

bool Session::Upload() {
    const std::vector<ReportLine> before = ReportConfiguration(Configuration());
    if (!Transfer(u"The transmitter was not read. The configuration is as it was before.",
                  [&](bool& aborted) {
                      return m_deviceModel.GetUploadService()->PerformUploadFromDevice(aborted);
                  }))
        return false;
    if (m_isKnown)
        ShowDifferences(before);
    m_isKnown = true;
    return Save();
}

bool Session::Download() {
    return Transfer(u"Not everything was written. Read the transmitter to see what it holds now.",
                    [&](bool& aborted) {
                        return m_deviceModel.GetDownloadService()->PerformDownloadToDevice(aborted);
                    }) &&
           Save();
}

bool Session::Transfer(std::u16string_view failure, const std::function<bool(bool& aborted)>& perform) {
    m_line.ResetTraffic();
    bool aborted = false;
    const bool done = perform(aborted);
    const Simulation::Traffic& traffic = m_line.GetTraffic();
    m_console.WriteLine(FormatText(u"%d exchanges, %d bytes: %.1f s at 1200 bit/s.",
                                   {traffic.exchanges, traffic.bytes, traffic.Duration().count()}));
    if (!done)
        m_console.SignalError(failure);
    return done;
}

void Session::ShowDifferences(const std::vector<ReportLine>& before) {
    for (const ReportLine& line : ReportConfiguration(Configuration())) {
        const auto kept = std::ranges::find(before, line.parameterId, &ReportLine::parameterId);
        if (kept != before.end() && *kept != line && !line.isMeasured)
            m_console.WriteLine(FormatText(u"%s: now %s as in the transmitter, before %s.",
                                           {line.label, WithUnit(line), WithUnit(*kept)}));
    }
}

bool Session::Change(std::u16string_view label, std::u16string_view value) {
    const std::vector<ReportLine> report = ReportConfiguration(Configuration());
    const auto line = std::ranges::find_if(report, [&](const ReportLine& shown) {
        return CStringUtilities::Equals(shown.label, label, LetterCase::Ignore);
    });
    if (line == report.end()) {
        m_console.SignalError(u"The configuration has no \"" + std::u16string(label) + u"\".");
        return false;
    }

    CPrimitiveParameter& parameter = Configuration().GetPrimitiveParameter(line->parameterId);
    std::u16string error = u"This value cannot be changed.";
    if (!parameter.IsWritable() || !SetByPerson(parameter, value, error)) {
        m_console.SignalError(line->label + u": " + error);
        return false;
    }
    Configuration().GetBufferAdministration()->ApplyEditBuffer();
    return Save();
}

void Session::ShowConfiguration() {
    std::u16string_view section;
    for (const ReportLine& line : ReportConfiguration(Configuration())) {
        if (line.section != section) {
            section = line.section;
            m_console.WriteLine();
            m_console.WriteLine(section);
        }
        m_console.WriteLine(FormatText(u"  %-34s %s", {line.label, WithUnit(line)}));
    }
    m_console.WriteLine();
}

void Session::Load() {
    const std::optional<std::string> text = ReadFileContent(m_file);
    if (!text)
        return;
    const std::vector<ReportLine> defaults = ReportConfiguration(Configuration());
    m_deviceModel.GetPersistenceService()->GetPersistence().ReadFromXML(FromUtf8(*text));
    m_isKnown = ReportConfiguration(Configuration()) != defaults;
}

bool Session::Save() {
    IPersistence& persistence = m_deviceModel.GetPersistenceService()->GetPersistence();
    CreateDirectoryPath(m_file.substr(0, m_file.find_last_of(u"\\/")));
    if (!ReplaceFileContent(m_file, ToUtf8(persistence.WriteToXML()))) {
        m_console.SignalError(u"The configuration could not be kept in " + FromUtf8(NativePath(m_file)));
        return false;
    }
    persistence.ClearDirty();
    return true;
}
