// The base of the pages that only show and edit parameters: the overview and the configuration pages.
#pragma once

#include "ui/pages/DevicePage.h"

/// A dialog item whose text comes from the language file.
struct Caption {
    int item;
    std::u16string_view key;
    /// Where the offline control says something else.
    std::u16string_view offlineKey = {};
};

/// A notification refreshes the controls, also of a hidden page, whose state shows in the navigation tree.
/// Captions and rules follow on the active page only: the others catch up when they are activated.
class CParameterPage : public CDevicePage {
public:
    void OnNotify(int32_t kind, std::u16string_view text) final;
    // Each gives one such field, or null.

    /// The DTM marked its value as an unapplied edit at the last refresh.
    const CFieldControl* FindEdit() const;
    /// Leaves out the fields that are hidden or read-only, such as the readings of a failed sensor, and those
    /// that show their former value after a refusal.
    const CFieldControl* FindErrorThatUserCanCorrect() const;

protected:
    enum class DuringTrend : bool { SkipRefresh, Refresh };

    /// The captions are constants, like the template.
    CParameterPage(const PageContext& context, const DialogTemplate& dialog,
                   std::span<const Caption> captions, DuringTrend duringTrend = DuringTrend::SkipRefresh)
        : CDevicePage(context, dialog)
        , m_captions(captions)
        , m_duringTrend(duringTrend) {}

    /// Runs once, when all items of the template exist.
    virtual void BindParameters() = 0;
    /// Adapts the items that depend on values but are no parameter's own.
    virtual void ApplyRules() {}

    /// Offline the label keeps its caption, which says that the value is that of the last reading.
    void BindLoopCurrent(ItemRow row);
    /// A list of the damping times that the transmitter offers. Any other value shows as no selection.
    void BindDampingList(const ItemRow& row);
    /// Only these models measure a flow; on the others a note warns against the square root.
    bool IsDifferentialPressureModel() const;

private:
    void BindControls() final;
    /// False for most of what a transfer sends, which a hidden page can ignore.
    bool MayChangeState(int32_t kind, std::u16string_view text) const;
    const CFieldControl* FindField(bool (*matches)(const CFieldControl&)) const;
    void SetCaptions() const;

    std::span<const Caption> m_captions;
    DuringTrend m_duringTrend;
};
