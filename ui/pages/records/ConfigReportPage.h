// The page that shows the whole configuration as a report, to be saved, printed or exported.
#pragma once

#include "ui/pages/DevicePage.h"
#include "ui/pages/records/ConfigReport.h"

struct IReportView;

/// The report is a snapshot of the control's data set: notifications do not change it, and the files hold
/// what is shown.
class CConfigReportPage final : public CDevicePage {
public:
    explicit CConfigReportPage(const PageContext& context);

    /// Takes a new snapshot. The edit model calls it whenever the page is activated.
    void RefreshReport();

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void BindControls() override { RefreshReport(); }
    std::shared_ptr<IReportView> ReportView() const;

    ConfigReport BuildReport() const;
    std::vector<ReportRow> Rows(const std::vector<ParameterId>& parameters) const;
    std::vector<ReportRow> ProcessParameterRows() const;
    std::vector<ReportRow> RevisionRows() const;

    void OnButtonSave() const;
    void OnButtonPrint() const;
    void OnButtonExport() const;

    ConfigReport m_report;
};
