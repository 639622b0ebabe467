// A signal from one thread to others.
#pragma once

#include "platform/threads/Waitable.h"

/// An event that resets itself releases one waiter and is clear again; a manual one releases all that wait at
/// the moment when it is set, even when it is reset at once. A thread that is dispatching messages in its
/// wait at that moment isn't among them.
class Event final : public Waitable {
public:
    enum class Reset { Auto, Manual };

    explicit Event(Reset reset, bool signalled = false);
    void Set();
    void Clear();
};
