// The range values of the loop current: what they may be, and the unit they are written in.
#pragma once

class IVirtualMemory;

/// Lets both range values be whatever a transmitter can have.
void OpenRange(IVirtualMemory& dataSet);
void OpenRangeDownwards(IVirtualMemory& dataSet);
void OpenRangeUpwards(IVirtualMemory& dataSet);

/// A flow begins at zero.
void LimitRangeToFlow(IVirtualMemory& dataSet);

/// The range is written together with a unit, which must be the one that the user sees beside it.
void TakeShownRangeUnit(IVirtualMemory& dataSet);
