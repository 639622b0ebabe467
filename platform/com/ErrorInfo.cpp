/*
 * Keeps one error record per thread; reading moves it out and leaves none behind.
 */
#include "platform/com/ErrorInfo.h"

#include <utility>

namespace {
thread_local std::shared_ptr<const ErrorInfo> current;
} // namespace

void SetErrorInfo(std::shared_ptr<const ErrorInfo> info) { current = std::move(info); }

std::shared_ptr<const ErrorInfo> GetErrorInfo() { return std::exchange(current, nullptr); }
