// Shows parameters to the frame as HART process channels.
#pragma once

#include "dtm/DeviceModel/commands/CommandSelector.h"
#include "dtm/DeviceModel/export/ExportService.h"

#include <map>
#include <optional>
#include <set>

class CCommandAssembler;
class ICommandBasedCommunication;
class IChannelAdministration;

/// A channel's document describes the commands that read and write its value, the parameters that these
/// carry, each with a channel of its own, and the response codes.
class CHARTExportService final : public CExportServiceBase {
public:
    CHARTExportService(ICommonServices& commonServices, IAuditService& audit, IParameters& parameters,
                       IDTMNotification& notification, IChannelAdministration& channels,
                       ICommandBasedCommunication& communication);

    /// A duplicate is ignored.
    void AddChannelParameter(int32_t id);
    /// False without channel parameters, or when a channel could not be made; the others then exist. A second
    /// call makes only what is missing.
    bool CreateProcessChannels();

private:
    using Groups = std::map<int32_t, std::vector<int32_t>>;

    Groups GroupByReadCommand() const;
    std::vector<int32_t> CommandsOf(int32_t id, CommandAccess access) const;
    /// Returns the parameters that the channel's commands refer to.
    std::vector<int32_t> AddProcessChannel(int32_t id, int32_t groupCommand, bool& success);
    std::optional<int32_t> ChooseCommand(int32_t id, CommandAccess access, int32_t groupCommand) const;
    std::vector<int32_t> CreateChannel(int32_t id, std::optional<int32_t> read, std::optional<int32_t> write);

    IChannelAdministration& m_channels;
    CCommandSelector& m_selector;
    CCommandAssembler& m_assembler;
    std::vector<int32_t> m_channelParameters;
    std::set<int32_t> m_processed;
    std::set<int32_t> m_usedCommands;
};
