// What the user sets below the chart: the values to show, the ranges of the axes and the update frequency.
#pragma once

#include "platform/windows/controls/ListView.h"
#include "ui/online/pages/trend/TrendPlot.h"
#include "ui/pages/PageContext.h"

/// The selection and the two "Auto" flags are kept here and stored as items of the DTM. The numbers are
/// parameters, which the page's text controls write. The page owns it, and the context outlives it.
class CTrendSettings {
public:
    /// Fills the list and the check boxes of the page's dialog from the stored items.
    CTrendSettings(const PageContext& context, HWND dialog);

    void Store();
    /// The axes get back the limits that they had before the PV was ticked or unticked.
    void Discard();

    GraphSelection Selection() const { return m_selection; }
    AxisRanges Ranges() const;
    /// In milliseconds.
    DWORD GetSamplingInterval() const;

    /// A row of the list was ticked or unticked. The loop current changes sides with the PV's tick, and its
    /// range goes with it.
    void OnGraphValueChanged(const NMLISTVIEW& change);
    void OnAutoClicked(CTrendPlot::Axis axis);

private:
    void MoveLeftRangeToRight();
    void MoveRightRangeToLeft();
    HWND DlgItem(int id) const;

    const PageContext& m_context;
    const HWND m_dialog;
    GraphSelection m_selection;
    bool m_leftAxisAuto;
    bool m_rightAxisAuto;
    /// Empty unless ticks that are not stored have moved them.
    std::vector<std::u16string> m_limitsBeforeMove;
};
