// Tells a measurement that has just been read from one that the DTM merely still holds.
#pragma once

#include <string_view>

/// The DTM keeps its last value while the transmitter is silent, and announces a reading only when it differs
/// from the one before. Its reports of the replies show what has been read.
class CFreshReadings {
public:
    /// Takes the text of ResponseCodeReceived.
    void OnReply(std::u16string_view responseCodeInfo);
    void Forget() { m_primaryValue = m_loopCurrent = false; }

    // Whether it has been read since Forget.
    bool HasPrimaryValue() const { return m_primaryValue; }
    bool HasLoopCurrent() const { return m_loopCurrent; }
    /// Whether the offset of the PV has ever been read: Forget leaves this setting alone.
    bool HasOffset() const { return m_offset; }

private:
    bool m_primaryValue = false;
    bool m_loopCurrent = false;
    bool m_offset = false;
};
