#include "ui/pages/model/PageTable.h"

#include "ui/pages/configuration/AnalogOutputPage.h"
#include "ui/pages/configuration/DeviceInfoPage.h"
#include "ui/pages/configuration/GeneralPage.h"
#include "ui/pages/configuration/HartPage.h"
#include "ui/pages/configuration/MeasUnitsPage.h"
#include "ui/pages/configuration/OutputAlarmPage.h"
#include "ui/pages/configuration/ProcessParametersPage.h"
#include "ui/pages/overview/DeviceOverViewPage.h"
#include "ui/pages/records/ActivityLogPage.h"
#include "ui/pages/records/ConfigReportPage.h"
#include "ui/pages/records/ScratchPadPage.h"
#include "ui/pages/reference/ReferencePage.h"

std::span<const PageRow> SharedPages() {
    static constexpr PageRow pages[] = {
        PageOf<CDeviceOverViewPage>(View::DeviceOverview),
        PageOf<CGeneralPage>(View::General),
        PageOf<CMeasUnitsPage>(View::MeasurementUnits),
        PageOf<CProcessParametersPage>(View::ProcessParameters),
        PageOf<CAnalogOutputPage>(View::AnalogOutput),
        PageOf<COutputAlarmPage>(View::OutputAlarm),
        PageOf<CHartPage>(View::Hart),
        PageOf<CDeviceInfoPage>(View::DeviceInformation),
        PageOf<CConfigReportPage>(View::ConfigurationReport),
        PageOf<CReferencePage>(View::Reference),
        PageOf<CScratchPadPage>(View::ScratchPad),
        PageOf<CActivityLogPage>(View::ActivityLog),
    };
    return pages;
}
