// The debugger output: where code that has no log tells a developer what went wrong.
#pragma once

#include <string_view>

/// Writes the text as one line to the standard error stream. Any thread may call it.
void OutputDebugString(std::u16string_view text);
