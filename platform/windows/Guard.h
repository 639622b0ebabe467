// The border between the toolkit and the handlers: exceptions stop here, because the toolkit cannot pass
// them.
#pragma once

#include <functional>
#include <string>

namespace Toolkit {

/// In a catch block: writes what is in flight to the standard error stream.
void LogStoppedException() noexcept;

/// Sends these lines elsewhere; an empty function restores the stream.
void RedirectExceptionLog(std::function<void(const std::string&)> log);

/// Wraps everything that the toolkit calls and that can reach a handler.
template <class Function>
void Guarded(Function&& function) noexcept {
    try {
        function();
    } catch (...) {
        LogStoppedException();
    }
}

} // namespace Toolkit
