#include "ui/online/pages/trend/SampleStore.h"

#include "dtm/base/Conversions.h"
#include "ui/pages/records/FileExport.h"

namespace {
std::u16string LineOf(GraphSelection columns, std::u16string_view time, std::u16string_view pv,
                      std::u16string_view mA) {
    if (columns.Both())
        return CsvLine({time, pv, mA});
    return columns.Any() ? CsvLine({time, columns.showPV ? pv : mA}) : CsvLine({});
}
} // namespace

void CSampleStore::Add(TrendSample sample) {
    if (m_samples.size() == Capacity) {
        m_samples.pop_front();
        m_lacksBeginning = true;
    }
    m_samples.push_back(std::move(sample));
    m_hasNew = true;
}

std::u16string CSampleStore::ToCsv(GraphSelection columns) const {
    std::u16string csv = LineOf(columns, u"Time", PVName, MAName);
    for (const auto& [time, values] : m_samples)
        csv += LineOf(columns, time, CConversions::double_to_string(values.pv),
                      CConversions::double_to_string(values.mA));
    return csv;
}
