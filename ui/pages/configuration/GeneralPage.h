// The page with the settings that are changed most: tag, range, damping and output mode.
#pragma once

#include "ui/pages/ParameterPage.h"

class CGeneralPage final : public CParameterPage {
public:
    explicit CGeneralPage(const PageContext& context);

private:
    void BindParameters() override;
    void ApplyRules() override;
};
