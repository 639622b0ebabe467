// The page on which the units of the primary and the secondary variable are chosen.
#pragma once

#include "ui/pages/ParameterPage.h"

class CMeasUnitsPage final : public CParameterPage {
public:
    explicit CMeasUnitsPage(const PageContext& context);

private:
    void BindParameters() override;
};
