// The page with the output modes of both variables, their scaling, and the settings of the electronics.
#pragma once

#include "ui/pages/ParameterPage.h"

/// Only the online form has the setting of the local display.
class CProcessParametersPage final : public CParameterPage {
public:
    explicit CProcessParametersPage(const PageContext& context);

private:
    void BindParameters() override;
    void ApplyRules() override;
};
