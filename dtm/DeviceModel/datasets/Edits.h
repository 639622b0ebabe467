// What a user has typed into a data set and not yet applied.
#pragma once

class IVirtualMemory;

// Both hold the lock of the data sets meanwhile.

bool HasEdits(IVirtualMemory& dataSet);
/// Lets go of them and of what the rules made of them.
void DiscardEdits(IVirtualMemory& dataSet);
