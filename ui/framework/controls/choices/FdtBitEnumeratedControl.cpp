#include "ui/framework/controls/choices/FdtBitEnumeratedControl.h"

void CFdtBitEnumeratedControl::CreateControl() {
    const RECT firstRect = CreateLabelAndIcon(LabelStyle::Notify);
    for (const auto& flag : m_flags)
        SetToolTip(CreateCheckBox(firstRect, flag.GetLabel(), flag.GetValue()), flag.GetTooltip());
}

void CFdtBitEnumeratedControl::AttachToDialogItems(HWND label, HWND icon, std::vector<CBitEnumerator> flags) {
    AttachLabelAndIcon(label, icon, LabelStyle::Notify);
    m_flags = std::move(flags);
    for (const auto& flag : m_flags) {
        HWND box = flag.GetDialogItem();
        if (!AttachCheckBox(box, flag.GetValue()))
            continue;
        SetWindowText(box, flag.GetLabel());
        if (!flag.GetTooltip().empty())
            SetToolTip(box, flag.GetTooltip());
    }
}

void CFdtBitEnumeratedControl::ApplyControlData(const IXMLDOMNode& controlData) {
    ReadRefreshing(controlData);
    CBitListControl::ApplyControlData(controlData);
}
