// The transmitter's own status, from the reply to command 48.
#pragma once

#include "ui/pages/DevicePage.h"

class CDeviceStatusPage final : public CDevicePage {
public:
    explicit CDeviceStatusPage(const PageContext& context);

    void OnNotify(int32_t /*kind*/, std::u16string_view /*text*/) override { UpdateStatus(); }
    /// The worst of the indicators, whatever state the controls are in.
    ViewState GetViewState() const override { return m_severity; }

private:
    void BindControls() override;
    void UpdateStatus();
    void ShowErrorReason() const;

    ViewState m_severity = ViewState::DeviceGood;
};
