// What a user does with a DTM and a connected transmitter, told on the console.
#pragma once

#include "frame/console/Console.h"
#include "frame/host/ConfigurationReport.h"

/// A step that fails says why on the console and gives false. One thread; console, file and line outlive the
/// session.
class Session {
public:
    /// Starts the DTM with the configuration of the file. Throws when there is no DTM to be had.
    Session(Console& console, Host::ConfigurationFile& file, Simulation::HartLine& line);

    /// Whether the configuration is a transmitter's, and not the defaults of a new instance.
    bool IsConfigured() const { return m_isKnown; }
    bool Connect();
    /// Tells what differs from the configuration that was kept.
    bool Upload();
    bool Download();
    /// The parameter by its label; the value as the configuration shows it, without the unit. It reaches the
    /// transmitter with the next download.
    bool Change(std::u16string_view label, std::u16string_view value);
    void ShowConfiguration();
    /// Disconnects and saves; false when something could not be kept.
    bool End();

private:
    bool Transfer(Host::Transfer transfer, std::u16string_view failure);
    void ShowDifferences(const std::vector<ReportLine>& before);
    /// The reason when the DTM refuses the value, else empty.
    std::u16string Edit(const ReportLine& line, std::u16string_view value);
    bool ApplyEdits();
    ComPtr<IParameterAccess> Parameters() const { return m_frame.Dtm().As<IParameterAccess>(); }
    std::vector<ReportLine> Report() const { return ReportConfiguration(*Parameters().Get()); }

    Console& m_console;
    Simulation::HartLine& m_line;
    Host::Frame m_frame;
    bool m_isKnown = false;
};
