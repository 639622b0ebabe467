#include "ui/pages/records/ConfigReport.h"

#include "platform/text/Format.h"
#include "platform/windows/controls/DateTimePicker.h"
#include "ui/pages/ValueFormats.h"
#include "ui/pages/records/FileExport.h"

namespace {

constexpr std::u16string_view Title =
    uR"(<table style="width: 500px"><tr><td align="center">)"
    uR"(<p style="margin: 0; color: darkblue; font-family: Georgia, serif; font-style: italic; )"
    uR"(font-weight: bold; font-size: 24px; letter-spacing: 3px">HARLUND</p>)"
    uR"(<p style="margin: 8px 0; color: black; font-weight: bold; font-size: 15px; letter-spacing: 3px">)"
    uR"(Vantor HART DTM Configuration Report</p><hr></td></tr></table>)"
    u"\n";

constexpr std::u16string_view SectionHeader =
    uR"(<table style="width: 500px; margin-top: 12px"><tr><td style="height: 15px; padding: 3px; )"
    uR"(color: black; background-color: #e4e6d8; font-weight: bold">%s</td></tr></table>)"
    u"\n";

constexpr std::u16string_view SubsectionHeader =
    uR"(<table style="width: 148px; margin-top: 4px"><tr><td style="height: 18px; padding: 2px 3px; )"
    uR"(background-color: #edefea; font-family: 'Times New Roman', serif; font-size: 11px; )"
    uR"(font-weight: bold">%s:</td></tr></table>)"
    u"\n";

constexpr std::u16string_view TableStart =
    uR"(<table style="width: 500px; border: 0; font: smallcaption" cellpadding="3">)"
    u"\n";
constexpr std::u16string_view TableEnd = u"</table>\n";

constexpr std::u16string_view Row =
    uR"(<tr><td style="width: 259px; height: 21px; color: #182d40; background-color: #edefea; )"
    uR"(FONT-FAMILY: Verdana;font-weight: lighter;">%s</td> )"
    uR"(<td colspan="2" style="width: 209px; height: 21px; color: #001434; background-color: #edefea">)"
    u"%s</td></tr>\n";

std::u16string Escaped(std::u16string_view text) {
    std::u16string html;
    for (const char16_t character : text) {
        switch (character) {
        case u'&':
            html += u"&amp;";
            break;
        case u'<':
            html += u"&lt;";
            break;
        case u'>':
            html += u"&gt;";
            break;
        case u'"':
            html += u"&quot;";
            break;
        case u'\n':
            html += u"<br>";
            break;
        case u'\r':
            break;
        default:
            html += character;
        }
    }
    return html;
}

std::u16string ValueOf(const ReportRow& row, std::u16string (*dateText)(const SYSTEMTIME&)) {
    return row.date ? dateText(*row.date) + row.value : row.value;
}

} // namespace

std::u16string ReportAsHtml(const ConfigReport& report) {
    std::u16string html(Title);
    for (const auto& [section, subsection, rows] : report) {
        if (!section.empty())
            html += FormatText(SectionHeader, {section});
        if (!subsection.empty())
            html += FormatText(SubsectionHeader, {subsection});
        html += TableStart;
        for (const ReportRow& row : rows)
            html += FormatText(Row, {Escaped(row.label), Escaped(ValueOf(row, ShortDateText))});
        html += TableEnd;
    }
    return html;
}

std::u16string ReportAsCsv(const ConfigReport& report) {
    std::u16string csv = u"Harlund Vantor HART DTM Configuration Report\n\n";
    for (const auto& [section, subsection, rows] : report) {
        for (const std::u16string_view heading : {section, subsection})
            if (!heading.empty())
                csv += u'\n' + CsvLine({heading});
        for (const ReportRow& row : rows)
            csv += CsvLine({row.label, ValueOf(row, MonthDayYear)});
    }
    return csv;
}
