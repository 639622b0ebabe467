// The latest samples of a recording, kept for the export.
#pragma once

#include "ui/online/pages/trend/GraphValues.h"

#include <deque>
#include <string>

struct TrendSample {
    /// "14:05:33"
    std::u16string time;
    GraphValues values;
};

class CSampleStore {
public:
    /// An hour, at one sample a second.
    static constexpr size_t Capacity = 3600;

    /// A full store drops its oldest sample.
    void Add(TrendSample sample);
    void Clear() { *this = {}; }
    void MarkExported() { m_hasNew = false; }
    /// Whether there is a sample that no export has taken.
    bool HasNew() const { return m_hasNew; }
    /// Whether a sample has been dropped.
    bool LacksBeginning() const { return m_lacksBeginning; }

    /// A header and a line for each sample, oldest first, with the columns of the selection.
    std::u16string ToCsv(GraphSelection columns) const;

private:
    std::deque<TrendSample> m_samples;
    bool m_hasNew = false;
    bool m_lacksBeginning = false;
};
