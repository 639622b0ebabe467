// What all functions have in common.
#pragma once

#include "dtm/documents/functions/IFunction.h"

#include <algorithm>
#include <vector>

/// Always visible and never checked.
class CFunctionBase : public IFunction {
public:
    /// The function is available in the given phases; in all, when none is given or the frame knows none.
    explicit CFunctionBase(int32_t functionId, std::vector<OperationPhase> phases = {})
        : m_functionId(functionId)
        , m_phases(std::move(phases)) {}

    int32_t GetFunctionId() const override { return m_functionId; }
    bool IsAvailable(OperationPhase phase) const override {
        return phase == OperationPhase::NotSupported || m_phases.empty() ||
               std::ranges::count(m_phases, phase) > 0;
    }
    bool IsVisible(OperationPhase) const override { return true; }
    bool IsChecked(OperationPhase) const override { return false; }

private:
    int32_t m_functionId;
    std::vector<OperationPhase> m_phases;
};
