// A value as a column of lit lines, with its text and unit underneath.
#pragma once

#include "ui/framework/controls/displays/SingleWindowControl.h"

class CDeviceContext;

/// A value outside the bounds is the control's semantic error; one that is no number leaves the bar at the
/// minimum and is shown as it came.
class CFdtBarControl final : public CSingleWindowControl {
public:
    CFdtBarControl(int32_t controlId, IApplicationView* view, IUIController* controller)
        : CSingleWindowControl(controlId, view, controller, {150, 150}) {}

    std::u16string GetControlType() const override { return u"FdtBarControl"; }
    void CreateControl() override;
    /// Replaces the text of the value.
    void SetLabel(std::u16string_view label) override;
    /// An attribute that cannot be read ends the update there; nothing is thrown. `min` is a whole number.
    void UpdateFromXml(const IXMLDOMNode& controlData) override;

    void SetMaximum(double maximum) { m_maximum = maximum; }
    void SetMinimum(double minimum) { m_minimum = minimum; }
    void SetValue(double value) { m_value = value; }
    /// What stands under the bar.
    std::u16string GetText() const { return m_valueText + u' ' + m_unit; }

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;

    void ReadValue(const std::u16string& text);
    /// Answers the height of the text's line.
    LONG PaintText(CDeviceContext& context, const RECT& rect) const;
    /// The scale's bottom edge is the lowest place for a line.
    void PaintScale(CDeviceContext& context, const RECT& scale) const;

    double m_maximum = 100;
    double m_minimum = 0;
    double m_value = 0;
    std::u16string m_valueText;
    std::u16string m_unit;
};
