#include "frame/host/ConfigurationReport.h"

#include "frame/host/Documents.h"
#include "platform/fdt/EditSession.h"
#include "platform/text/Format.h"
#include "platform/text/Utf.h"

#include <span>

using Host::ValueOf;

namespace {

// The DTM's parameters by their ids; it supplies their labels.
constexpr int32_t DeviceInformation[] = {2, 70, 69, 222, 59, 73, 68, 71, 27, 66, 72};
constexpr int32_t ProcessVariables[] = {7, 8, 20, 36, 38, 28};
constexpr int32_t MeasurementUnits[] = {4, 19};
constexpr int32_t ProcessParameters[] = {12, 13, 18, 17, 16, 15, 14, 10, 9, 11, 21, 22, 24, 23, 31, 30, 74};
constexpr int32_t Output[] = {29, 1, 61};
constexpr int32_t Revisions[] = {62, 63, 64, 65, 34};

struct Section {
    std::u16string_view title;
    std::span<const int32_t> parameters;
    bool isMeasured = false;
};
constexpr Section Sections[] = {
    {u"Device Information", DeviceInformation},
    {.title = u"Process Variables, Last Read", .parameters = ProcessVariables, .isMeasured = true},
    {u"Measurement Units", MeasurementUnits},
    {u"Process Parameters", ProcessParameters},
    {u"Output", Output},
    {u"Revisions", Revisions},
};

IXMLDOMDocument2 GetViewData(IParameterAccess& dtm, std::span<const int32_t> parameters) {
    const IXMLDOMNode controls = Host::AddElement(IXMLDOMDocument2::Create(), u"ListOfControls");
    for (const int32_t id : parameters)
        Host::AddElement(controls, u"Control", {{u"tag", FormatText(u"%d", {id})}});
    Bstr viewData;
    CheckError(dtm.GetViewData(OfflineView, Bstr(controls.xml()).Get(), viewData.Out()));
    return Host::Parse(viewData.View());
}

ReportLine ReadControlData(const Section& section, const IXMLDOMNode& control) {
    ReportLine line{.section = section.title,
                    .parameterId = std::stoi(ToUtf8(ValueOf(control, u"@tag"))),
                    .label = ValueOf(control, u"@label"),
                    .value = ValueOf(control, u"@value"),
                    .choices = {},
                    .isMeasured = section.isMeasured,
                    .isEditable = ValueOf(control, u"@enabled") == u"1",
                    .isModified = ValueOf(control, u"@modified") == u"1"};
    const std::u16string code = line.value;
    for (const IXMLDOMNode& choice : control.selectNodes(u"ChoiceCollection/Choice")) {
        line.choices.push_back({ValueOf(choice, u"@caption"), ValueOf(choice, u"@tag")});
        if (line.choices.back().code == code)
            line.value = line.choices.back().caption;
    }
    line.value.erase(line.value.find_last_not_of(u' ') + 1);
    line.value.erase(0, line.value.find_first_not_of(u' '));
    if (ValueOf(control, u"@available") == u"0" && (line.isMeasured || !line.isEditable))
        line.value = u"not read";
    else if (const std::u16string unit = ValueOf(control, u"@unit"); !unit.empty())
        line.value += u' ' + unit;
    return line;
}

} // namespace

std::vector<ReportLine> ReportConfiguration(IParameterAccess& dtm) {
    std::vector<ReportLine> report;
    for (const Section& section : Sections)
        for (const IXMLDOMNode& control :
             GetViewData(dtm, section.parameters).selectNodes(u"//ControlData[@visible='1']"))
            report.push_back(ReadControlData(section, control));
    return report;
}
