// Reports the status bytes of a HART reply to the user interfaces, the log and the user.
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

    /// Does nothing unless the status is a communication error.
    void ReportCommunicationStatus(const HartStatus& status) const;
    /// Does nothing for a transaction that is not in the command table. For a refusal it shows a dialog and
    /// waits for the user.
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
