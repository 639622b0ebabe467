// The numbers by which messages and questions for the user are described.
#pragma once

#include <cstdint>

enum class MessageType : int32_t { Exclamation, Information, Question, Stop };
enum class Buttons : int32_t { AbortRetryIgnore, Ok, OkCancel, RetryCancel, YesNo, YesNoCancel };
/// The default button of a question. UserAnswer has different numbers.
enum class Button : int32_t { Abort, Retry, Ignore, Ok, Cancel, Yes, No };
enum class UserAnswer : int32_t { None, Abort, Retry, Ignore, Ok, Cancel, Yes, No };
