// Keeps a progress display moving while the DTM is busy.
#pragma once

#include "dtm/base/IDTMNotification.h"

#include <functional>
#include <memory>
#include <string>

/// Reports progress from a thread of its own, one run at a time: percent 0 at the start, then the ticks, and
/// 100 with the display closed at the end.
class CProgressTicker {
public:
    enum class State : int32_t { TimedRun, StepwiseRun, NotStarted, Ready };
    enum class Wait { Blocking, PumpingMessages };

    virtual ~CProgressTicker() = default;

    /// Starts the thread; false if it cannot be created. `completed` is called on that thread when a timed
    /// run reaches its end. The receiver must live until the ticker is terminated or destroyed.
    virtual bool Start(IDTMNotification& receiver, std::function<void()> completed,
                       ProgressDisplay display) = 0;
    /// Ends the run and the thread, dispatching the caller's messages meanwhile.
    virtual void Terminate() = 0;

    /// Adds the step at every interval, starting again after 100, until it is stopped. False while a run is
    /// active. Throws CBaseException NotInitialized before Start, and InvalidArgument for a step that is not
    /// a percentage.
    virtual bool RunProgress(uint32_t interval, int32_t percentStep, std::u16string text) = 0;
    /// Reports the part of the duration that has passed; times in milliseconds. False while a run is active
    /// and for the duration 0xFFFFFFFF. Throws CBaseException NotInitialized before Start.
    virtual bool RunTimedProgress(uint32_t interval, uint32_t duration, std::u16string text) = 0;
    /// Ends the run, if there is one, and waits for its last report. On the thread of the frame, which takes
    /// the reports, the wait must pump messages.
    virtual State StopProgress(Wait wait) = 0;

    virtual State GetState() const = 0;
};

std::unique_ptr<CProgressTicker> CreateProgressTicker();
