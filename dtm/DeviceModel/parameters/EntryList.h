// A list that is a constant of the program until its holder adds to it.
#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <utility>
#include <vector>

/// Many parameters point to one constant list at no cost. The first Add makes a copy of its own.
template <class Entry>
class CEntryList {
public:
    /// The entries are not copied: they are constants of the program.
    void Use(std::span<const Entry> entries) {
        m_own.reset();
        m_entries = entries;
    }

    void Add(Entry entry) {
        if (!m_own)
            m_own = std::make_unique<std::vector<Entry>>(m_entries.begin(), m_entries.end());
        m_own->push_back(std::move(entry));
        m_entries = *m_own;
    }

    void Clear() { Use({}); }

    std::span<const Entry> Entries() const { return m_entries; }

private:
    std::span<const Entry> m_entries;
    std::unique_ptr<std::vector<Entry>> m_own;
};
