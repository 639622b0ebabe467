#include "ui/online/OnlineViews.h"

#include "ui/online/pages/calibration/PVRerangePage.h"
#include "ui/online/pages/calibration/SVRerangePage.h"
#include "ui/online/pages/calibration/SensorTrimPage.h"
#include "ui/online/pages/calibration/ZeroTrimPage.h"
#include "ui/online/pages/loop/LTAnalogoutputPage.h"
#include "ui/online/pages/loop/ScaledDACCalibrationPage.h"
#include "ui/online/pages/status/DeviceStatusPage.h"
#include "ui/online/pages/status/HartStatusPage.h"
#include "ui/online/pages/status/ProcessVariablesPage.h"
#include "ui/online/pages/trend/TrendViewerPage.h"

#include <algorithm>
#include <vector>

// clang-format off
namespace {
constexpr PageRow OwnPages[] = {
    // Monitoring
    PageOf<CProcessVariablesPage>(View::ProcessVariables, Shows::Device),
    PageOf<CDeviceStatusPage>(View::DeviceStatus, Shows::Device),
    PageOf<CHartStatusPage>(View::HartStatus, Shows::Device),

    // Loop current
    PageOf<CLTAnalogoutputPage>(View::LoopTest, Shows::Other),
    PageOf<CScaledDACCalibrationPage>(View::ScaledDacTrim, Shows::Other),

    // Calibration
    PageOf<CZeroTrimPage>(View::ZeroTrim, Shows::Other),
    PageOf<CLowerSensorTrimPage>(View::LowerSensorTrim, Shows::Other),
    PageOf<CUpperSensorTrimPage>(View::UpperSensorTrim, Shows::Other),
    PageOf<CPVRerangePage>(View::PVRerange, Shows::Other),
    PageOf<CSVRerangePage>(View::SVRerange, Shows::Other),

    // Trend
    PageOf<CTrendViewerPage>(View::Trend, Shows::Other),
};
} // namespace

std::span<const PageRow> OnlinePages() {
    static const std::vector<PageRow> pages = [] {
        std::vector<PageRow> rows(SharedPages().begin(), SharedPages().end());
        rows.insert(rows.end(), std::begin(OwnPages), std::end(OwnPages));
        std::ranges::sort(rows, {}, &PageRow::view);
        return rows;
    }();
    return pages;
}

std::span<const NavigationRow> OnlineNavigation() {
    static constexpr NavigationRow rows[] = {
        {1, u"ID_TREE_DEVICEOVERVIEW",          View::DeviceOverview},
        {1, u"ID_TREE_PROCESSVARRIABLES",       View::ProcessVariables},
        {1, u"ID_TREE_DEVICECONFIGURATION",     View::General},
        {2, u"ID_TREE_GENERAL",                 View::General},
        {2, u"ID_TREE_MEASUREMENTUNITS",        View::MeasurementUnits},
        {2, u"ID_TREE_PROCESSPARAMETERS",       View::ProcessParameters},
        {2, u"ID_TREE_OUTPUT",                  View::AnalogOutput},
        {3, u"ID_TREE_ANALOG",                  View::AnalogOutput},
        {3, u"ID_TREE_ALARM",                   View::OutputAlarm},
        {3, u"ID_TREE_HART",                    View::Hart},
        {2, u"ID_TREE_DEVICEINFORMATION",       View::DeviceInformation},
        {1, u"ID_TREE_DEVICESTATUS",            View::DeviceStatus},
        {2, u"ID_TREE_DEVICESTATUS",            View::DeviceStatus},
        {2, u"ID_TREE_HARTSTATUS",              View::HartStatus},
        {1, u"ID_TREE_CALIBRATION",             View::PVRerange},
        {2, u"ID_TREE_PVRERANGE_CALIBRATION",   View::PVRerange},
        {2, u"ID_TREE_SVRERANGE_CALIBRATION",   View::SVRerange},
        {2, u"ID_TREE_ZERO_CALIBRATION",        View::ZeroTrim},
        {2, u"ID_TREE_DACTRIM_CALIBRATION",     View::ScaledDacTrim},
        {2, u"ID_TREE_LOWERSENSOR_CALIBRATION", View::LowerSensorTrim},
        {2, u"ID_TREE_UPPERSENSOR_CALIBRATION", View::UpperSensorTrim},
        {1, u"ID_TREE_TROUBLESHOOTING",         View::LoopTest},
        {2, u"ID_TREE_LOOPTEST",                View::LoopTest},
        {3, u"ID_TREE_LOOPTEST_ANALOGOUTPUT",   View::LoopTest},
        {1, u"ID_TREE_CONFIGURATION_REPORT",    View::ConfigurationReport},
        {1, u"ID_TREE_REFERENCE",               View::Reference},
        {2, u"ID_TREE_REFERENCE",               View::Reference},
        {2, u"ID_TREE_ACTIVITYLOG",             View::ActivityLog},
        {2, u"ID_TREE_SCRATCHPAD",              View::ScratchPad},
        {2, u"ID_TREE_TRENDING",                View::Trend},
    };
    return rows;
}
// clang-format on
