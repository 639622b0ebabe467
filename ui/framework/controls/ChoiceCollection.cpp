#include "ui/framework/controls/ChoiceCollection.h"

#include <algorithm>

int32_t CChoiceCollection::Add(CChoice choice) {
    m_choices.push_back(std::move(choice));
    return GetCount() - 1;
}

const CChoice& CChoiceCollection::GetAt(int32_t index) const {
    static const CChoice empty;
    return index >= 0 && index < GetCount() ? m_choices[index] : empty;
}

int32_t CChoiceCollection::SelectByTag(std::u16string_view tag) {
    const auto found = std::ranges::find(m_choices, tag, &CChoice::GetTag);
    m_selectedIndex =
        found == m_choices.end() ? NO_SELECTION : static_cast<int32_t>(found - m_choices.begin());
    return m_selectedIndex;
}
