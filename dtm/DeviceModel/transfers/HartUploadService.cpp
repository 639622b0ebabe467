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
        CBaseException error = KeepError([&] { communication.ExecuteReadCommand(command); });
        if (error.IsSet()) {
            const int32_t number = command.GetCommandNumber();
            // A command's name is its number.
            Environment().commonServices.GetLogger().Log(
                IDeviceModelLogger::Error, FailureCaption(),
                FormatText(u"Error executing the read command '%d' with command number:\t%d, "
                           u"transaction number:\t%d.",
                           {number, number, command.GetTransactionNumber()}));
            error.Throw();
        }
        ReportProgress(i, total);
    }
}
