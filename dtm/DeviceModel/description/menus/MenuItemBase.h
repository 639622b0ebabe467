// A node of a menu tree: one entry of the navigation and one view.
#pragma once

#include "dtm/DeviceModel/description/menus/MenuEntry.h"

#include <memory>

/// Owns its children and entries. After the device model's start-up the data sets' lock guards it.
class CMenuItemBase {
public:
    /// The id is also that of the item's view. The label may be a text key in braces.
    CMenuItemBase(int32_t id, CMenuItemBase* parent, std::u16string_view label, Visibility visibility)
        : m_id(id)
        , m_parent(parent)
        , m_label(label)
        , m_visibility(visibility) {}

    int32_t GetId() const { return m_id; }
    /// Null at the root of a menu.
    CMenuItemBase* GetParent() const { return m_parent; }
    const std::u16string& GetLabel() const { return m_label; }
    void SetLabel(std::u16string_view label) { m_label = label; }
    /// A hidden item has no navigation entry; its view can still be asked for.
    bool IsVisible() const { return m_visibility == Visibility::Visible; }
    void SetVisible(Visibility visibility) { m_visibility = visibility; }

    uint32_t GetAccessMask() const { return m_accessMask; }
    /// Adds the roles to those that the item has, and gives the argument back.
    uint32_t AddAccessMask(uint32_t mask);
    /// Gives the mask to this item and to every one below it that has none.
    void InheritAccessMask(uint32_t mask);
    bool IsAccessible(uint32_t userMask) const { return (m_accessMask & userMask) != 0; }

    CMenuItemBase& AddChild(std::unique_ptr<CMenuItemBase> child);
    int32_t GetChildCount() const { return static_cast<int32_t>(m_children.size()); }
    /// Null for an index that is out of range.
    CMenuItemBase* GetChild(int32_t index) const;
    /// This item or the first below it that has the id and is accessible, hidden or not; else null.
    CMenuItemBase* FindItem(uint32_t userMask, int32_t id);

    void AddEntry(MenuEntry entry) { m_entries.push_back(std::move(entry)); }
    int32_t GetEntryCount() const { return static_cast<int32_t>(m_entries.size()); }
    /// Null for an index that is out of range.
    const MenuEntry* GetEntry(int32_t index) const;
    /// The first with that id; else null.
    const MenuEntry* FindEntry(int32_t id) const;

private:
    int32_t m_id;
    CMenuItemBase* m_parent;
    std::u16string m_label;
    Visibility m_visibility;
    uint32_t m_accessMask = 0;
    std::vector<std::unique_ptr<CMenuItemBase>> m_children;
    std::vector<MenuEntry> m_entries;
};
