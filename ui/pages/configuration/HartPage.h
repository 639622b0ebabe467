// The page with the polling address, and the warnings that go with changing it.
#pragma once

#include "ui/pages/ParameterPage.h"

class CHartPage final : public CParameterPage {
public:
    explicit CHartPage(const PageContext& context);

private:
    void BindParameters() override;
    void ApplyRules() override;
};
