#include "ui/online/pages/trend/TrendSettings.h"

#include "platform/com/Variant.h"
#include "platform/fdt/DtmWords.h"
#include "platform/fdt/IDTMBaseServices.h"
#include "platform/windows/WindowFunctions.h"
#include "platform/windows/controls/Button.h"
#include "ui/framework/controls/fields/EditField.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/online/pages/trend/TrendParameters.h"
#include "ui/online/pages/trend/TrendViewerPageDialog.h"

#include <algorithm>

using namespace TrendDialog;

namespace {

enum Row { PVRow, MARow };

// In seconds.
constexpr float LeastInterval = 1;
constexpr float GreatestInterval = 99999;

/// The DTM answers a text until the items are first stored, and truth values from then on. An item that
/// cannot be read counts as set, like one that was never stored.
bool ReadFlag(const PageContext& context, std::u16string_view name) {
    return ValueOr(true, [&] {
        Variant value;
        CheckError(context.parameterAccess.As<IDTMBaseServices>()->GetItem(Bstr(name).Get(), value.Out()));
        return value.Kind() == VT_EMPTY || value.As(VT_BOOL).Get().boolVal != VARIANT_FALSE;
    });
}

FixedRange ReadRange(const PageContext& context, const Field& from, const Field& to) {
    constexpr FixedRange Default;
    return {ReadFloat(context, from.parameter).value_or(Default.from),
            ReadFloat(context, to.parameter).value_or(Default.to)};
}

constexpr Field Limits[] = {LeftFrom, LeftTo, RightFrom, RightTo};

void WriteField(const PageContext& context, HWND dialog, const Field& field, std::u16string_view text) {
    SetTextUnlessEdited(GetDlgItem(dialog, field.edit), text);
    Bstr refusal;
    CheckError(context.parameterAccess->SetEngineeringValue(context.viewMode, field.parameter,
                                                            Bstr(text).Get(), refusal.Out()));
}

} // namespace

CTrendSettings::CTrendSettings(const PageContext& context, HWND dialog)
    : m_context(context)
    , m_dialog(dialog)
    , m_selection{ReadFlag(context, DtmItem::ShowPV), ReadFlag(context, DtmItem::ShowMA)}
    , m_leftAxisAuto(ReadFlag(context, DtmItem::LeftAxisAuto))
    , m_rightAxisAuto(ReadFlag(context, DtmItem::RightAxisAuto)) {
    const CListViewCtrl list(DlgItem(GraphValueList));
    list.SetExtendedListViewStyle(LVS_EX_CHECKBOXES);
    list.SetCheckState(list.InsertItem(0, u"PV"), m_selection.showPV);
    list.SetCheckState(list.InsertItem(1, u"mA"), m_selection.showMA);
    CButton(DlgItem(LeftAuto)).SetCheck(m_leftAxisAuto);
    CButton(DlgItem(RightAuto)).SetCheck(m_rightAxisAuto);
}

void CTrendSettings::Store() {
    const auto services = m_context.parameterAccess.As<IDTMBaseServices>();
    const auto store = [&services](std::u16string_view name, const Variant& value) {
        VARIANT_BOOL taken = VARIANT_FALSE;
        services->SetItem(Bstr(name).Get(), value.Get(), &taken);
    };
    store(DtmItem::ShowPV, Variant(m_selection.showPV));
    store(DtmItem::ShowMA, Variant(m_selection.showMA));
    store(DtmItem::LeftAxisAuto, Variant(m_leftAxisAuto));
    store(DtmItem::RightAxisAuto, Variant(m_rightAxisAuto));
    store(DtmItem::SavedFile, Variant(u"1"));
    m_limitsBeforeMove.clear();
}

void CTrendSettings::Discard() {
    for (size_t index = 0; index < m_limitsBeforeMove.size(); ++index)
        WriteField(m_context, m_dialog, Limits[index], m_limitsBeforeMove[index]);
    m_limitsBeforeMove.clear();
}

AxisRanges CTrendSettings::Ranges() const {
    AxisRanges ranges;
    if (!m_leftAxisAuto)
        ranges.left = ReadRange(m_context, LeftFrom, LeftTo);
    if (!m_rightAxisAuto)
        ranges.right = ReadRange(m_context, RightFrom, RightTo);
    return ranges;
}

DWORD CTrendSettings::GetSamplingInterval() const {
    const float seconds = ReadFloat(m_context, Frequency.parameter).value_or(LeastInterval);
    return static_cast<DWORD>(std::clamp(seconds, LeastInterval, GreatestInterval) * 1000.0);
}

void CTrendSettings::OnGraphValueChanged(const NMLISTVIEW& change) {
    const bool ticked = change.uNewState == LVIS_CHECKED;
    (change.iItem == PVRow ? m_selection.showPV : m_selection.showMA) = ticked;
    if (change.iItem == MARow)
        return;
    if (m_limitsBeforeMove.empty())
        for (const Field& limit : Limits)
            m_limitsBeforeMove.push_back(ReadText(m_context, limit.parameter));
    if (ticked)
        MoveLeftRangeToRight();
    else
        MoveRightRangeToLeft();
}

void CTrendSettings::OnAutoClicked(CTrendPlot::Axis axis) {
    if (axis == CTrendPlot::LeftAxis)
        m_leftAxisAuto = CButton(DlgItem(LeftAuto)).GetCheck();
    else
        m_rightAxisAuto = CButton(DlgItem(RightAuto)).GetCheck();
}

void CTrendSettings::MoveLeftRangeToRight() {
    WriteField(m_context, m_dialog, RightFrom, ReadText(m_context, LeftFrom.parameter));
    WriteField(m_context, m_dialog, RightTo, ReadText(m_context, LeftTo.parameter));
    WriteField(m_context, m_dialog, LeftFrom, u"0.00");
    WriteField(m_context, m_dialog, LeftTo, u"100.00");
    m_rightAxisAuto = std::exchange(m_leftAxisAuto, true);
    CButton(DlgItem(LeftAuto)).SetCheck(m_leftAxisAuto);
    CButton(DlgItem(RightAuto)).SetCheck(m_rightAxisAuto);
}

void CTrendSettings::MoveRightRangeToLeft() {
    WriteField(m_context, m_dialog, LeftFrom, ReadText(m_context, RightFrom.parameter));
    WriteField(m_context, m_dialog, LeftTo, ReadText(m_context, RightTo.parameter));
    m_leftAxisAuto = m_rightAxisAuto;
    CButton(DlgItem(LeftAuto)).SetCheck(m_leftAxisAuto);
    // There is no right axis now. Its flag is replaced when the axis comes back.
    CButton(DlgItem(RightAuto)).SetCheck(false);
}

HWND CTrendSettings::DlgItem(int id) const { return GetDlgItem(m_dialog, id); }
