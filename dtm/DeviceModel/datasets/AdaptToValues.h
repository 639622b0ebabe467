// Brings choices, ranges and visibility into line with values that were loaded, restored or read.
#pragma once

class CBinaryBuffer;
class IVirtualMemory;

/// Runs every updater for its effect on choices, ranges and visibility, and keeps all values as they are: an
/// updater would otherwise substitute a value that it does not offer. Holds the data-set lock meanwhile. If
/// an updater throws, the values are kept too and the error is passed on.
void AdaptToValues(IVirtualMemory& dataSet);

/// Applies these values in place of all that the data set has, and leaves no edits.
void ReplaceValues(IVirtualMemory& dataSet, const CBinaryBuffer& values);
