// The page that lists what was done to the device, and exports or clears that log.
#pragma once

#include "platform/windows/controls/ListView.h"
#include "ui/pages/DevicePage.h"

namespace ActivityType {
constexpr std::u16string_view Configuration = u"Configuration";
constexpr std::u16string_view Calibration = u"Calibration";
} // namespace ActivityType

/// The DTM keeps the log. The page reads it before an export and when told to:
/// PageNotification::ClearActivityLog empties the list, and ReloadActivityLog adds the log's rows to those
/// that are shown.
class CActivityLogPage final : public CDevicePage {
public:
    explicit CActivityLogPage(const PageContext& context);

    /// Records an activity in the DTM's log, with the present time. The list shows it after the next reload.
    void AddLogEntry(std::u16string_view activityType, std::u16string_view activity);

    void OnNotify(int32_t kind, std::u16string_view text) override;
    void RefreshEnabled() override;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void BindControls() override;
    void FitToWidth() const;

    CListViewCtrl List() const;
    void LoadActivityLog() const;
    void ClearLog() const;
    void ExportLog() const;
    std::u16string LogAsCsv() const;
};
