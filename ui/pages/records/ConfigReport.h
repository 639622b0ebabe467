// The content of the configuration report, and the two forms in which it is written.
#pragma once

#include "platform/threads/LocalTime.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct ReportRow {
    std::u16string label;
    std::u16string value;
    /// Stands before the value: in the order of the user's country, and as month/day/year in the CSV file.
    std::optional<SYSTEMTIME> date = {};
};

/// The headings are constants; an empty one is left out.
struct ReportBlock {
    std::u16string_view section;
    std::u16string_view subsection;
    std::vector<ReportRow> rows;
};

using ConfigReport = std::vector<ReportBlock>;

/// The content of a document's body. Labels and values are escaped.
std::u16string ReportAsHtml(const ConfigReport& report);
std::u16string ReportAsCsv(const ConfigReport& report);
