/*
 * Reaches the edit buffer through the data set's administration; without one there are no edits
 * and nothing to apply. Both ways of discarding hold the lock until AdaptToValues is done, which
 * works because the lock is re-entrant.
 */
#include "dtm/DeviceModel/datasets/Edits.h"

#include "dtm/DeviceModel/datasets/AdaptToValues.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"

bool HasEdits(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    const IParameterBufferAdministration* administration = dataSet.GetBufferAdministration();
    return administration && administration->EditBufferDiffers();
}

void ApplyEdits(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    if (IParameterBufferAdministration* administration = dataSet.GetBufferAdministration())
        administration->ApplyEditBuffer();
}

void DiscardEdits(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    IParameterBufferAdministration* administration = dataSet.GetBufferAdministration();
    if (administration && administration->ResetEditBuffer())
        AdaptToValues(dataSet);
}

void DiscardUpdaterEdits(IVirtualMemory& dataSet) {
    const CDataSetLock lock(dataSet);
    if (IParameterBufferAdministration* administration = dataSet.GetBufferAdministration())
        administration->ResetUpdaterEdits();
    // Runs even if there was no updater edit to discard, since the values read may call for other
    // choices or ranges.
    AdaptToValues(dataSet);
}
