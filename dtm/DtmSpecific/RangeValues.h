// The range values of the loop current: what they may be, and the unit they are written in.
#pragma once

class IVirtualMemory;

/// Lets both range values be whatever a transmitter can have.
void OpenRange(IVirtualMemory& dataSet);
void OpenRangeDownwards(IVirtualMemory& dataSet);
void OpenRangeUpwards(IVirtualMemory& dataSet);

/// Revision 1 has the range in the unit of the primary variable while that is a pressure; otherwise it is
/// that of the sensor.
void ShowRangeUnit(IVirtualMemory& dataSet);

/// A flow begins at zero.
void LimitRangeToFlow(IVirtualMemory& dataSet);

/// The range is written together with a unit. When the user has entered it, or chosen a unit for it, that is
/// the unit that stands beside it; otherwise it stays the one in which the transmitter told it.
void TakeShownRangeUnit(IVirtualMemory& dataSet);
