// What the pages of both controls know of the trend page, which only the online control has.
#pragma once

class IRecordingView {
public:
    virtual ~IRecordingView() = default;

    /// While the user records a trend, the other pages leave out their refresh.
    virtual bool IsRecording() const = 0;
};
