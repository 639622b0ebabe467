// An upload that also executes whole HART commands after its parameters.
#pragma once

#include "dtm/DeviceModel/commands/CommandIdentifier.h"
#include "dtm/DeviceModel/transfers/UploadService.h"

class CHartUploadService : public CUploadService {
public:
    using CUploadService::CUploadService;

    /// Executed in the order in which they were added.
    void AddCommand(const CCommandIdentifier& command) { m_commands.push_back(command); }

protected:
    void UploadParameters() override;

private:
    void ExecuteCommands(size_t total);
    void LogCommandFailure(const CCommandIdentifier& command) const;

    std::vector<CCommandIdentifier> m_commands;
};
