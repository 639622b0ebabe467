/*
 * Keeps the sections in a vector in the order they were added and finds them by a linear search
 * for the id, which AddSection also uses to keep the ids unique.
 */
#include "dtm/DeviceModel/description/documentation/DMDocumentation.h"

#include <algorithm>

CDMDocumentation::CDMDocumentation(std::u16string_view title, std::u16string_view firstSectionTitle)
    : m_title(title) {
    AddSection(FirstSection, firstSectionTitle);
}

bool CDMDocumentation::AddSection(int32_t id, std::u16string_view title) {
    if (FindSection(id))
        return false;
    m_sections.push_back({id, std::u16string(title)});
    return true;
}

bool CDMDocumentation::RemoveSection(int32_t id) {
    // At most one section matches, because AddSection refuses an id that is taken.
    return std::erase_if(m_sections, [id](const CDocumentSection& section) { return section.id == id; }) != 0;
}

CDocumentSection* CDMDocumentation::FindSection(int32_t id) {
    const auto found = std::ranges::find(m_sections, id, &CDocumentSection::id);
    return found == m_sections.end() ? nullptr : &*found;
}
