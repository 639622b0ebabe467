// The edits of a data set that have not been applied yet. Each function takes the data-set lock.
#pragma once

class IVirtualMemory;

bool HasEdits(IVirtualMemory& dataSet);

/// Copies the edit buffer into the main buffer.
void ApplyEdits(IVirtualMemory& dataSet);

/// Discards unapplied edits and re-runs the updaters.
void DiscardEdits(IVirtualMemory& dataSet);

/// Call it after a series of reads. While the device's values arrive one by one, updaters see a mixture of
/// old and new ones, and what they write then is nobody's edit. This discards it and re-runs the updaters;
/// the user's edits stay.
void DiscardUpdaterEdits(IVirtualMemory& dataSet);
