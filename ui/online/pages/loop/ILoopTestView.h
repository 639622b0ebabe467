// What the edit model and the D/A trim ask of the loop test page.
#pragma once

class ILoopTestView {
public:
    virtual ~ILoopTestView() = default;

    /// True while a release is due or the device reports a fixed loop current. Cancel does not close the
    /// control meanwhile.
    virtual bool IsLoopCurrentFixed() const = 0;

    /// From a request to fix or release the current, by whichever page, until the device confirms a release.
    /// The device's status bit is not enough: it comes only with a reply, too late for a command that is
    /// still queued or whose reply was lost.
    virtual bool IsReleaseDue() const = 0;
    virtual void SetReleaseDue(bool due) = 0;
};
