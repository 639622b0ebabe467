// What the configuration keeps from the last reading of the transmitter. What was measured with other
// settings, or before a trim of the sensor, is no number.
#pragma once

class CSettingValues;
class IVirtualMemory;

/// Gives `values` the measurements of `read`, as far as both have the settings that these depend on.
void TakeMeasurements(CSettingValues& values, const CSettingValues& read);
/// The same for the configuration. Takes the data-set lock.
void TakeMeasurements(IVirtualMemory& configuration, const CSettingValues& read);

/// After an edit of the configuration; one that is taken back brings them back. The sensor limits depend on
/// their unit alone. The online set keeps the unit of each reading.
void DropReadingsOfOtherSettings(IVirtualMemory& dataSet);

/// After a trim of the sensor, and before the readings that end a download. Takes the data-set lock.
void ForgetReadings(IVirtualMemory& configuration);
