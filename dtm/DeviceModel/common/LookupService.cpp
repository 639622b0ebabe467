/*
 * Keeps two sorted vectors of entries, one ordered by id and one by name, so that lookups in both
 * directions are binary searches.
 */
#include "dtm/DeviceModel/common/LookupService.h"

#include "dtm/base/BaseException.h"
#include "platform/text/Format.h"

#include <algorithm>

std::u16string CLookupService::GetNameForID(int32_t id) const {
    const auto found = std::ranges::lower_bound(m_byId, id, {}, &Entry::id);
    // The search yields the first id not below the wanted one, which may be a larger one.
    if (found == m_byId.end() || found->id != id)
        return FormatText(u"No name for %d", {id});
    return std::u16string(found->Name());
}

int32_t CLookupService::GetIDForName(std::u16string_view name) const {
    const auto found = std::ranges::lower_bound(m_byName, name, {}, &Entry::Name);
    if (found == m_byName.end() || found->Name() != name)
        throw CBaseException::WithMessage(FormatText(u"no id for name %s found", {name}));
    return found->id;
}

// Each direction is checked separately: after (1, A), registering (2, A) names id 2, while A still
// yields 1.
void CLookupService::RegisterName(int32_t id, std::u16string_view name) {
    const Entry entry{name.data(), static_cast<uint32_t>(name.size()), id};
    const auto byId = std::ranges::lower_bound(m_byId, id, {}, &Entry::id);
    if (byId == m_byId.end() || byId->id != id)
        m_byId.insert(byId, entry);
    const auto byName = std::ranges::lower_bound(m_byName, name, {}, &Entry::Name);
    if (byName == m_byName.end() || byName->Name() != name)
        m_byName.insert(byName, entry);
}
