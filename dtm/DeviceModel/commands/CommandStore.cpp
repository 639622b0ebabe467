#include "dtm/DeviceModel/commands/CommandStore.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/base/Conversions.h"

#include <algorithm>
#include <array>

namespace {

/// Commands share the lookup service with the parameters and take ids above theirs.
constexpr int32_t FirstLookupId = 30000;

auto Find(auto& commands, int32_t number) {
    return std::ranges::find(commands, number, [](const auto& command) { return command->GetNumber(); });
}

/// The lookup service doesn't copy names, so these stay for good.
std::u16string_view NameOf(uint8_t number) {
    static const auto names = [] {
        std::array<std::u16string, 256> texts;
        for (uint32_t i = 0; i < texts.size(); ++i)
            texts[i] = CConversions::uint_to_string(i);
        return texts;
    }();
    return names[number];
}

} // namespace

CCommandStore::CCommandStore(ICommonServices& commonServices)
    : m_commonServices(commonServices) {}

void CCommandStore::AddCommand(CHARTCommand command) {
    const uint8_t number = command.GetNumber();
    {
        const CAutoLock lock(m_section);
        if (Find(m_commands, number) == m_commands.end())
            m_commands.push_back(std::make_shared<CHARTCommand>(std::move(command)));
    }
    m_commonServices.GetLookupService().RegisterName(FirstLookupId + number, NameOf(number));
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
