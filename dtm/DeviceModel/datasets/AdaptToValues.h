// Makes a data set fit values that came from outside it.
#pragma once

class IVirtualMemory;

/// Runs every updater for what it does besides values (what is visible, which choices and units there are)
/// and keeps the values themselves. To be called after raw values were loaded, restored or read: an updater
/// takes a run for a user's change and would set ranges and factors back to their defaults. No other thread
/// sees those, and the values are kept also when an updater fails, whose error goes on.
void AdaptToValues(IVirtualMemory& dataSet);
