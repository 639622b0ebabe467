// The page with the identification of the transmitter and its revision numbers.
#pragma once

#include "ui/pages/ParameterPage.h"

class CDeviceInfoPage final : public CParameterPage {
public:
    explicit CDeviceInfoPage(const PageContext& context);

private:
    void BindParameters() override;
};
