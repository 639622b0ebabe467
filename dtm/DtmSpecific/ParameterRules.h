// The simple rules between the transmitter's parameters. Each belongs to the parameter that its name begins
// with.
#pragma once

class IVirtualMemory;

/// The sensor's values are shown in the unit of the primary variable, or in psi while that is a flow.
void PrimaryUnitsRule(IVirtualMemory& dataSet);
/// Who chooses a unit for the pressure chooses it for the range.
void PrimaryUnitsEditRule(IVirtualMemory& dataSet);

/// The transmitter sends its display setting as one bit of a byte.
void DisplayByteRule(IVirtualMemory& dataSet);

/// What the connected revision offers. A revision that we don't know leaves all as it is.
void RevisionRule(IVirtualMemory& dataSet);
