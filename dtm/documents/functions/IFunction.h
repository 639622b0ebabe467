// One function that the DTM offers in the frame's menus.
#pragma once

#include "dtm/documents/FdtTexts.h"

#include <cstdint>

/// Knows the function's status; its name and help stand in the functions document.
class IFunction {
public:
    virtual ~IFunction() = default;

    virtual int32_t GetFunctionId() const = 0;
    virtual bool IsAvailable(OperationPhase phase) const = 0;
    virtual bool IsVisible(OperationPhase phase) const = 0;
    virtual bool IsChecked(OperationPhase phase) const = 0;
};
