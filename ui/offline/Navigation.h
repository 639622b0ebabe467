// The navigation tree of the offline control.
#pragma once

#include "ui/pages/model/NavigationLayout.h"

/// A group shows the page of its first entry.
constexpr NavigationRow OfflineNavigation[] = {
    {1, u"ID_TREE_DEVICEOVERVIEW", View::DeviceOverview},
    {1, u"ID_TREE_DEVICECONFIGURATION", View::General},
    {2, u"ID_TREE_GENERAL", View::General},
    {2, u"ID_TREE_MEASUREMENTUNITS", View::MeasurementUnits},
    {2, u"ID_TREE_PROCESSPARAMETERS", View::ProcessParameters},
    {2, u"ID_TREE_OUTPUT", View::AnalogOutput},
    {3, u"ID_TREE_ANALOG", View::AnalogOutput},
    {3, u"ID_TREE_ALARM", View::OutputAlarm},
    {3, u"ID_TREE_HART", View::Hart},
    {2, u"ID_TREE_DEVICEINFORMATION", View::DeviceInformation},
    {1, u"ID_TREE_CONFIGURATION_REPORT", View::ConfigurationReport},
    {1, u"ID_TREE_REFERENCE", View::Reference},
    {2, u"ID_TREE_REFERENCE", View::Reference},
    {2, u"ID_TREE_ACTIVITYLOG", View::ActivityLog},
    {2, u"ID_TREE_SCRATCHPAD", View::ScratchPad},
};
