// The live values of the transmitter beside its range and its limits, all read-only.
#pragma once

#include "ui/pages/ParameterPage.h"

class CProcessVariablesPage final : public CParameterPage {
public:
    explicit CProcessVariablesPage(const PageContext& context);

private:
    void BindParameters() override;
};
