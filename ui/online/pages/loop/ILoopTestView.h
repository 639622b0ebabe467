// What the edit model asks of the loop test page.
#pragma once

class ILoopTestView {
public:
    virtual ~ILoopTestView() = default;

    /// True while the device reports a fixed loop current, and from the page's request to fix it until the
    /// device has confirmed the release. Cancel does not close the control meanwhile.
    virtual bool IsLoopCurrentFixed() const = 0;
};
