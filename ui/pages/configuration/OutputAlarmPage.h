// The page on which the user chooses where the loop current goes on a failure.
#pragma once

#include "ui/pages/ParameterPage.h"

class COutputAlarmPage final : public CParameterPage {
public:
    explicit COutputAlarmPage(const PageContext& context);

private:
    void BindParameters() override;
};
