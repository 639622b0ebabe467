// What a transmitter keeps to itself when it is read.
#pragma once

class IVirtualMemory;

/// Call it after a transfer or a reading of the whole transmitter. A refused value is unknown, whatever the
/// data set had before: the model is "unknown", the firmware version empty, and a cutoff or the percentage of
/// span no number. The display setting stays as configured. Takes the data-set lock.
void ForgetUntoldValues(IVirtualMemory& dataSet);
