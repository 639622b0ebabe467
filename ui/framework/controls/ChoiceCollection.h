// A list of choices, one of which may be selected.
#pragma once

#include "ui/framework/controls/Choice.h"

#include <cstdint>
#include <vector>

class CChoiceCollection {
public:
    static constexpr int32_t NO_SELECTION = -1;

    /// Appends the choice and gives its index.
    int32_t Add(CChoice choice);
    /// Leaves the selected index as it is.
    void Clear() { m_choices.clear(); }

    int32_t GetCount() const { return static_cast<int32_t>(m_choices.size()); }
    /// The empty choice for an index outside the list.
    const CChoice& GetAt(int32_t index) const;
    auto begin() const { return m_choices.begin(); }
    auto end() const { return m_choices.end(); }

    int32_t GetSelectedIndex() const { return m_selectedIndex; }
    const CChoice& GetSelected() const { return GetAt(m_selectedIndex); }
    /// Selects the first choice with the tag and gives its index; without one, nothing is selected.
    int32_t SelectByTag(std::u16string_view tag);

    /// The selection is not compared.
    bool operator==(const CChoiceCollection& other) const { return m_choices == other.m_choices; }

private:
    std::vector<CChoice> m_choices;
    int32_t m_selectedIndex = NO_SELECTION;
};
