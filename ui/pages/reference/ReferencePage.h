// The page with links to the transmitter's documentation and to its maker.
#pragma once

#include "ui/pages/DevicePage.h"

/// The addresses are texts of the language file. A link opens only a web or mail address, and only while the
/// frame allows private dialogs.
class CReferencePage final : public CDevicePage {
public:
    explicit CReferencePage(const PageContext& context);

    /// Chooses among the specification sheets, parts lists and dimensional prints.
    void SetModelCode(std::u16string_view modelCode) { m_modelCode = modelCode; }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void BindControls() override;
    void OpenLink(int item) const;

    std::u16string m_modelCode = u"RTQ";
};
