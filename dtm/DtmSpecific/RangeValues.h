// The limits within which the lower and upper range values (LRV, URV) may be entered.
#pragma once

class IVirtualMemory;

// These lift both limits, the lower ones, or the upper ones; the transmitter checks against its sensor.
void OpenRange(IVirtualMemory& dataSet);
void OpenRangeDownwards(IVirtualMemory& dataSet);
void OpenRangeUpwards(IVirtualMemory& dataSet);

/// The range of a flow starts at zero and is not negative.
void LimitRangeToFlow(IVirtualMemory& dataSet);
