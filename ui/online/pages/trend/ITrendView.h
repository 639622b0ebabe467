// What the edit model asks of the trend page.
#pragma once

#include "ui/pages/IRecordingView.h"

enum class SamplingState {
    /// While the consistency upload is due or running.
    Suspended = 0,
    DeviceNotOnline = 3,
    Allowed = 4,
};

class ITrendView : public IRecordingView {
public:
    /// A recording pauses in every state but Allowed.
    virtual void SetSamplingState(SamplingState state) = 0;
    /// Writes the four graph items and "SavedFile" into the DTM: which values are shown, and which axes scale
    /// themselves.
    virtual void StoreGraphSettings() = 0;
};
