// The message box for the DTM's dialogs and the frame's own questions.
#pragma once

#include "frame/host/FrameListener.h"

class QWidget;

/// Modal. Messages, calls and timers are served while it is open.
UserAnswer AskUser(QWidget& parent, const Host::UserMessage& message);
