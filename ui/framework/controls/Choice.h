// One entry of a list of choices.
#pragma once

#include <string>
#include <string_view>

class CChoice {
public:
    /// The empty entry, which stands for "nothing is selected".
    CChoice() = default;
    /// The user sees the caption; the tag is the value that the parameter gets. The data are for the owner of
    /// the list and are not owned.
    CChoice(std::u16string_view caption, std::u16string_view tag, void* data = nullptr)
        : m_data(data)
        , m_caption(caption)
        , m_tag(tag)
        , m_empty(false) {}

    const std::u16string& GetCaption() const { return m_caption; }
    const std::u16string& GetTag() const { return m_tag; }
    void* GetData() const { return m_data; }
    bool IsEmpty() const { return m_empty; }

    bool operator==(const CChoice& other) const {
        return m_tag == other.m_tag && m_caption == other.m_caption;
    }

private:
    void* m_data = nullptr;
    std::u16string m_caption;
    std::u16string m_tag;
    bool m_empty = true;
};
