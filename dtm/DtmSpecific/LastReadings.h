// What the configuration keeps from the last reading of the transmitter. What was measured with other
// settings, or before a trim of the sensor, is no number.
#pragma once

class CSettingValues;
class IVirtualMemory;

/// Gives `values` the measurements of `read`, as far as both have the settings that these depend on.
void TakeMeasurements(CSettingValues& values, const CSettingValues& read);
/// The same for the configuration. Takes the data-set lock.
void TakeMeasurements(IVirtualMemory& configuration, const CSettingValues& read);

/// For the updaters of the settings. An edit of the configuration hides the readings that depended on the
/// applied value, and they come back when it is taken back. The sensor limits depend on their unit alone.
/// Does nothing to the online set, where each reading keeps its unit.
void DropReadingsOfOtherSettings(IVirtualMemory& dataSet);

/// After a trim of the sensor, and before the readings that end a download. Takes the data-set lock.
void ForgetReadings(IVirtualMemory& configuration);
