// What a user does with a DTM and a connected transmitter, told on the console.
#pragma once

#include "dtm/DtmSpecific/VatnorDeviceModel.h"
#include "frame/ConfigurationReport.h"
#include "frame/ConsoleHost.h"
#include "frame/SimulatedHartAccess.h"

#include <functional>

/// Keeps the configuration in a file from one session to the next. A step that fails says why on the console
/// and gives false. One thread; the console and the line outlive the session.
class Session {
public:
    Session(ConsoleHost& console, Simulation::HartLine& line, const AccessCodes& accessCodes,
            std::u16string_view configurationFile);

    bool Identify();
    /// Tells what differs from the configuration that was kept.
    bool Upload();
    bool Download();
    /// The parameter by its label; the value as the configuration shows it, without the unit. It reaches the
    /// transmitter with the next download.
    bool Change(std::u16string_view label, std::u16string_view value);
    void ShowConfiguration();

private:
    void ExplainRefusal();
    bool Transfer(std::u16string_view failure, const std::function<bool(bool& aborted)>& perform);
    void ShowDifferences(const std::vector<ReportLine>& before);
    void Load();
    bool Save();
    IVirtualMemory& Configuration() { return m_deviceModel.GetParameters().GetDataSet(OfflineDataSet); }

    ConsoleHost& m_console;
    Simulation::HartLine& m_line;
    SimulatedHartAccess m_access;
    std::u16string m_file;
    CVatnorDeviceModel m_deviceModel;
    /// Whether the configuration was ever a transmitter's.
    bool m_isKnown = false;
};
