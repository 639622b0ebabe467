// What is registered for the documentation of one function: a title and sections of parameters.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct CDocumentSection {
    int32_t id;
    std::u16string title;
    /// In the order of printing; an id may occur more than once.
    std::vector<int32_t> parameterIds = {};
};

class CDMDocumentation {
public:
    static constexpr int32_t FirstSection = 0;

    /// Starts with the first section.
    CDMDocumentation(std::u16string_view title, std::u16string_view firstSectionTitle);

    const std::u16string& GetTitle() const { return m_title; }
    /// In the order in which they were added.
    const std::vector<CDocumentSection>& GetSections() const { return m_sections; }

    /// False when the id is taken.
    bool AddSection(int32_t id, std::u16string_view title);
    /// False when there is none. The first section can be removed too.
    bool RemoveSection(int32_t id);
    /// Null when there is none; valid until a section is added or removed.
    CDocumentSection* FindSection(int32_t id);

private:
    std::u16string m_title;
    std::vector<CDocumentSection> m_sections;
};
