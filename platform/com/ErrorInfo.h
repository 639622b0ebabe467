// What a failing call leaves behind for its caller, kept once for each thread.
#pragma once

#include "platform/com/Guid.h"

#include <memory>
#include <string>

struct ErrorInfo {
    /// What the failing call answers: an older failure must not explain a newer one.
    HRESULT result;
    GUID iid;
    std::u16string source;
    std::u16string description;
};

/// Replaces the thread's error information; null clears it.
void SetErrorInfo(std::shared_ptr<const ErrorInfo> info);
/// Takes it: a second call finds none.
std::shared_ptr<const ErrorInfo> GetErrorInfo();
