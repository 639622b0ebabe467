// Which commands read and write a parameter.
#pragma once

#include "dtm/DeviceModel/commands/CommandIdentifier.h"
#include "platform/threads/CriticalSection.h"

#include <array>
#include <span>
#include <vector>

class ICommonServices;

enum class CommandAccess : uint8_t { Read = 0, Write = 1 };

/// A parameter may have several commands for each access. The one registered first is used; the others matter
/// only to the export of process channels. Registrations cannot be removed. Thread-safe.
class CCommandSelector {
public:
    explicit CCommandSelector(ICommonServices& commonServices);

    void AddCommand(int32_t parameterId, int32_t command, int32_t transaction, CommandAccess access);
    void AddCommandIdentifier(int32_t parameterId, const CCommandIdentifier& identifier,
                              CommandAccess access);

    /// Throws a CBaseException, after a log entry, when nothing is registered.
    CCommandIdentifier GetCommandIdentifierForParameter(int32_t parameterId, CommandAccess access) const;
    /// All of them, in the order of registration. Throws std::runtime_error, after a log entry, when there
    /// are none.
    std::vector<CCommandIdentifier> GetCommandIdentifiersForParameter(int32_t parameterId,
                                                                      CommandAccess access) const;
    bool HasReadCommand(int32_t parameterId) const { return HasCommand(parameterId, CommandAccess::Read); }
    bool HasCommand(int32_t parameterId, CommandAccess access) const;

private:
    /// An instance holds about 150 registrations and few have presets, so all presets share one list.
    struct Registration {
        int32_t parameterId;
        int32_t command;
        int32_t transaction;
        uint16_t firstPreset;
        uint8_t requestPresets;
        uint8_t responsePresets;
    };
    using Registrations = std::vector<Registration>;

    std::span<const Registration> Find(int32_t parameterId, CommandAccess access) const;
    CCommandIdentifier ToIdentifier(const Registration& registration) const;

    ICommonServices& m_commonServices;
    mutable CriticalSection m_section;
    /// For each access, ascending by parameter; guarded by m_section, as the presets are.
    std::array<Registrations, 2> m_registrations;
    std::vector<CommandPreset> m_presets;
};
