// The values that the device changes by itself: measurements and status bytes.
#pragma once

class IVirtualMemory;

/// Marks them as not available until they are read again; the settings stay as they are. Nobody is notified.
/// Takes the data-set lock.
void ForgetMeasurements(IVirtualMemory& dataSet);
