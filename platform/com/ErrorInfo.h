// The error information that a failing COM call leaves for its caller. Each thread has its own.
#pragma once

#include "platform/com/Guid.h"

#include <memory>
#include <string>

struct ErrorInfo {
    /// The HRESULT of the failing call. It keeps old information from being taken for a newer failure's.
    HRESULT result;
    GUID iid;
    std::u16string source;
    std::u16string description;
};

/// Replaces the thread's error information; null clears it.
void SetErrorInfo(std::shared_ptr<const ErrorInfo> info);
/// Returns the thread's error information and clears it.
std::shared_ptr<const ErrorInfo> GetErrorInfo();
