// The content of the configuration report, and the two forms in which it is written.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct ReportRow {
    std::u16string label;
    std::u16string value;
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
