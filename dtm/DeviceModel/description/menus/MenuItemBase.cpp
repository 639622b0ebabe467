#include "dtm/DeviceModel/description/menus/MenuItemBase.h"

#include <algorithm>

uint32_t CMenuItemBase::AddAccessMask(uint32_t mask) {
    m_accessMask |= mask;
    return mask;
}

void CMenuItemBase::InheritAccessMask(uint32_t mask) {
    if (m_accessMask == 0)
        m_accessMask = mask;
    for (const auto& child : m_children)
        child->InheritAccessMask(mask);
}

CMenuItemBase& CMenuItemBase::AddChild(std::unique_ptr<CMenuItemBase> child) {
    return *m_children.emplace_back(std::move(child));
}

CMenuItemBase* CMenuItemBase::GetChild(int32_t index) const {
    return index >= 0 && index < GetChildCount() ? m_children[index].get() : nullptr;
}

CMenuItemBase* CMenuItemBase::FindItem(uint32_t userMask, int32_t id) {
    if (m_id == id && IsAccessible(userMask))
        return this;
    for (const auto& child : m_children)
        if (CMenuItemBase* found = child->FindItem(userMask, id))
            return found;
    return nullptr;
}

const MenuEntry* CMenuItemBase::GetEntry(int32_t index) const {
    return index >= 0 && index < GetEntryCount() ? &m_entries[index] : nullptr;
}

const MenuEntry* CMenuItemBase::FindEntry(int32_t id) const {
    const auto found = std::ranges::find(m_entries, id, &MenuEntry::id);
    return found == m_entries.end() ? nullptr : &*found;
}
