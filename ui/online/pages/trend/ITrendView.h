// What the edit model asks of the trend page.
#pragma once

#include "ui/pages/IRecordingView.h"

#include <string_view>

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
    /// The text of each ResponseCodeReceived. A recording needs them all, also while the controller notifies
    /// only the active page.
    virtual void OnReply(std::u16string_view responseCodeInfo) = 0;
    /// Whether a close or a new recording would lose samples.
    virtual bool HasSamplesToExport() const = 0;
    /// Writes the four graph items and "SavedFile" into the DTM: which values are shown, and which axes scale
    /// themselves.
    virtual void StoreGraphSettings() = 0;
    /// Takes back what goes with a selection that was not stored.
    virtual void DiscardGraphSettings() = 0;
};
