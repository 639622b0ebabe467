// Executes HART commands: from the values in the data set to the bytes on the line and back.
#pragma once

#include "dtm/DeviceModel/commands/CommandAssembler.h"
#include "dtm/DeviceModel/exchange/CommunicationOptimizer.h"
#include "dtm/DeviceModel/exchange/CommunicationService.h"
#include "dtm/DeviceModel/exchange/HARTStatusReport.h"
#include "dtm/DeviceModel/exchange/IHARTCommunication.h"

/// Response codes are sent to the user interfaces, and refusals are shown to the user. The HART access is
/// owned for one exchange at a time, never while a reply is processed.
class CHARTCommunicationService final : public CCommunicationService, public IHARTCommunication {
public:
    CHARTCommunicationService(const CBaseLibraryInterfaces& base, ICommonServices& commonServices,
                              IParameters& parameters);

    HartStatus ExecuteCommand(const CCommandIdentifier& identifier) override;
    HartStatus GetLastStatus() const override { return m_lastStatus; }
    void SuppressResponseCodeAnalysis(bool suppress) override { m_analysisSuppressed = suppress; }
    std::u16string ExecuteRawCommand(const CCommandIdentifier& identifier, HartStatus& status) override;
    void BeginConnection() override { m_report.BeginConnection(); }

    CCommandAssembler* GetCommandAssembler() override { return &m_assembler; }
    ICommunicationOptimizer* GetCommunicationOptimizer() override { return &m_optimizer; }
    /// If the device refuses the command, the reply's parameters become unavailable. Throws FdtCommunication
    /// for a communication error, and RequestDenied when the device stays busy.
    void ExecuteReadCommand(const CCommandIdentifier& identifier) override;
    /// Applies the edits of the data set first. Errors: the same, and RequestDenied when the device refuses
    /// or answers with a response code that the command does not define. A warning is not an error.
    void ExecuteWriteCommand(const CCommandIdentifier& identifier) override;
    /// These also apply the identifier's presets, which select the device variable in a command that serves
    /// several.
    CCommandIdentifier GetCommandIdentifierForParameterRead(int32_t parameterId) override;
    CCommandIdentifier GetCommandIdentifierForParameterWrite(int32_t parameterId) override;

    void HandleCommunicationRequest(const CommunicationRequest* request) override;

private:
    class CommunicatingScope;

    HartStatus Execute(const CCommandIdentifier& identifier, std::u16string_view request,
                       bool showsRefusal = true);
    HartStatus ExchangeUntilReady(const CCommandIdentifier& identifier, std::u16string_view request);
    HartStatus Exchange(const CCommandIdentifier& identifier, std::u16string_view request);
    /// One exchange; stores the device status, if the device sent one, and returns the reply.
    std::u16string Send(const CCommandIdentifier& identifier, std::u16string_view request,
                        uint32_t ownershipTimeout, HartStatus& status);
    /// For an exchange in which the device told nothing. In the online data set its status and the
    /// measurements that the reply would have brought become unavailable. Settings keep their state, on which
    /// transfers and compares rely.
    void ForgetUnanswered(const CCommandIdentifier& identifier);
    void AnalyseDataExchangeStatus(const CCommandIdentifier& identifier, const HartStatus& status,
                                   bool showsRefusal);
    CCommandIdentifier SelectCommand(int32_t parameterId, CommandAccess access);
    void ApplyPresets(const std::vector<CommandPreset>& presets);

    CCommandAssembler m_assembler;
    CCommunicationOptimizer m_optimizer;
    CHARTStatusReport m_report;
    HartStatus m_lastStatus;
    bool m_analysisSuppressed = false;
};
