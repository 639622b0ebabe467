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

#include <vector>

// clang-format off
std::span<const PageRow> OnlinePages() {
    static const std::vector<PageRow> pages = {
        // Monitoring
        PageOf<CProcessVariablesPage>(View::ProcessVariables),
        PageOf<CDeviceStatusPage>(View::DeviceStatus),
        PageOf<CHartStatusPage>(View::HartStatus),

        // Loop current
        PageOf<CLTAnalogoutputPage>(View::LoopTest),
        PageOf<CScaledDACCalibrationPage>(View::ScaledDacTrim),

        // Calibration
        PageOf<CZeroTrimPage>(View::ZeroTrim),
        PageOf<CLowerSensorTrimPage>(View::LowerSensorTrim),
        PageOf<CUpperSensorTrimPage>(View::UpperSensorTrim),
        PageOf<CPVRerangePage>(View::PVRerange),
        PageOf<CSVRerangePage>(View::SVRerange),

        // Trend
        PageOf<CTrendViewerPage>(View::Trend),
    };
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
