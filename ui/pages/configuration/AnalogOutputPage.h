// The page that shows the loop current and the range values that it stands for.
#pragma once

#include "ui/pages/ParameterPage.h"

class CAnalogOutputPage final : public CParameterPage {
public:
    explicit CAnalogOutputPage(const PageContext& context);

private:
    void BindParameters() override;
};
