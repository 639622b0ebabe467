// Tells the user interfaces, the log and the user what a HART device answered.
#pragma once

#include "dtm/DeviceModel/commands/CommandIdentifier.h"
#include "dtm/communication/HART/HartStatus.h"

#include <string>

class CCommandAssembler;
class ICommonServices;
struct CBaseLibraryInterfaces;
struct CHARTResponseCode;

class CHARTStatusReport {
public:
    CHARTStatusReport(const CBaseLibraryInterfaces& base, ICommonServices& commonServices,
                      const CCommandAssembler& assembler)
        : m_base(base)
        , m_commonServices(commonServices)
        , m_assembler(assembler) {}

    /// Only for an exchange that failed on the line.
    void ReportCommunicationStatus(const HartStatus& status) const;
    /// Only for a command that the device knows. Waits for the user to read what is an error.
    void ReportResponseCode(const CCommandIdentifier& identifier, const HartStatus& status) const;

private:
    void ReportUnknownCode(const CCommandIdentifier& identifier, uint8_t code) const;
    void NotifyUserInterfaces(const CCommandIdentifier& identifier, const CHARTResponseCode& code,
                              const std::u16string& description) const;
    void ShowDialog(const std::u16string& text) const;

    const CBaseLibraryInterfaces& m_base;
    ICommonServices& m_commonServices;
    const CCommandAssembler& m_assembler;
};
