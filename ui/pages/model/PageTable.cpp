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
        PageOf<CDeviceOverViewPage>(View::DeviceOverview, Shows::Device),
        PageOf<CGeneralPage>(View::General, Shows::Device),
        PageOf<CMeasUnitsPage>(View::MeasurementUnits, Shows::Device),
        PageOf<CProcessParametersPage>(View::ProcessParameters, Shows::Device),
        PageOf<CAnalogOutputPage>(View::AnalogOutput, Shows::Device),
        PageOf<COutputAlarmPage>(View::OutputAlarm, Shows::Device),
        PageOf<CHartPage>(View::Hart, Shows::Device),
        PageOf<CDeviceInfoPage>(View::DeviceInformation, Shows::Device),
        PageOf<CConfigReportPage>(View::ConfigurationReport, Shows::Other),
        PageOf<CReferencePage>(View::Reference, Shows::Other),
        PageOf<CScratchPadPage>(View::ScratchPad, Shows::Other),
        PageOf<CActivityLogPage>(View::ActivityLog, Shows::Other),
    };
    return pages;
}
