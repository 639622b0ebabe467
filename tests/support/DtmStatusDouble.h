// The state of a DTM that a test sets by hand.
#pragma once

#include "dtm/base/IDTMStatus.h"

#include <string>

class DtmStatusDouble final : public IDTMStatus {
public:
    DTMState state = DTMState::Running;
    std::u16string logText = u"PT-1";

    DTMState GetCurrentState() const override { return state; }
    std::u16string GetLogText() const override { return logText; }
    void SetDataSetState(DataSetState) override {}
    void SetModifiedInDevice(bool) override {}
};
