#include "dtm/DeviceModel/transfers/HartUploadService.h"

#include "dtm/DeviceModel/commands/ICommunication.h"
#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/exchange/ICommandBasedCommunication.h"
#include "dtm/base/CatchOrder.h"
#include "platform/text/Format.h"

void CHartUploadService::UploadParameters() {
    const size_t total = ParameterIds().size() + m_commands.size();
    ReadParameters(total);
    if (m_commands.empty()) {
        if (!AbortRequested())
            ReportProgress(99);
        return;
    }
    ExecuteCommands(total);
}

void CHartUploadService::ExecuteCommands(size_t total) {
    auto& communication = dynamic_cast<ICommandBasedCommunication&>(Environment().communication);
    for (size_t i = 0; i < m_commands.size() && !AbortRequested(); ++i) {
        const CCommandIdentifier& command = m_commands[i];
        ReportAndRethrow([&] { communication.ExecuteReadCommand(command); },
                         [&](const CBaseException&) { LogCommandFailure(command); });
        ReportProgress(i, total);
    }
}

void CHartUploadService::LogCommandFailure(const CCommandIdentifier& command) const {
    // The name of a command is its number.
    const int32_t number = command.GetCommandNumber();
    Environment().commonServices.GetLogger().Log(
        IDeviceModelLogger::Error, FailureCaption(),
        FormatText(u"Error executing the read command '%d' with command number:\t%d, "
                   u"transaction number:\t%d.",
                   {number, number, command.GetTransactionNumber()}));
}
