#include "dtm/DeviceModel/commands/CommandStore.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/base/Conversions.h"

#include <algorithm>
#include <map>
#include <mutex>

namespace {

/// Commands share the lookup service with the parameters, so small numbers are moved above the parameter ids.
constexpr int32_t LookupIdOf(int32_t number) { return number < 29999 ? number + 30000 : number; }

auto Find(auto& commands, int32_t number) {
    return std::ranges::find(commands, number, [](const auto& command) { return command->GetNumber(); });
}

/// The lookup service does not copy names, so they are kept for the life of the process.
std::u16string_view NameOf(int32_t number) {
    static std::mutex mutex;
    static std::map<int32_t, std::u16string> names;
    const std::lock_guard lock(mutex);
    return names.try_emplace(number, CConversions::uint_to_string(number)).first->second;
}

} // namespace

CCommandStore::CCommandStore(ICommonServices& commonServices)
    : m_commonServices(commonServices) {}

void CCommandStore::AddCommand(CHARTCommand command) {
    const int32_t number = command.GetNumber();
    {
        const CAutoLock lock(m_section);
        if (Find(m_commands, number) == m_commands.end())
            m_commands.push_back(std::make_shared<CHARTCommand>(std::move(command)));
    }
    m_commonServices.GetLookupService().RegisterName(LookupIdOf(number), NameOf(number));
}

std::shared_ptr<CHARTCommand> CCommandStore::GetCommand(int32_t number) const {
    const CAutoLock lock(m_section);
    const auto found = Find(m_commands, number);
    return found == m_commands.end() ? nullptr : *found;
}

void CCommandStore::RemoveCommand(int32_t number) {
    const CAutoLock lock(m_section);
    const auto found = Find(m_commands, number);
    if (found != m_commands.end())
        m_commands.erase(found);
}
