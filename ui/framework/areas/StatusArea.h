// The status bar: the connection, the data set, the device's status and a message.
#pragma once

#include "platform/windows/controls/StatusBar.h"
#include "ui/framework/areas/IStatusArea.h"
#include "ui/framework/texts/ITextResource.h"

#include <optional>

/// The control frame owns it. The window goes with the control's.
class CStatusArea final : public IStatusArea {
public:
    /// From left to right.
    enum Pane : int {
        StatePane,
        CommunicationPane,
        DataAccessPane,
        DataSetStatePane,
        ModifiedInDevicePane,
        DirectModePane,
        DeviceStatusPane,
        SparePane,
        MessagePane,
    };

    HWND Create(HWND parent);
    /// Without one the panes show only their icons.
    void SetTextProvider(ITextResource* textProvider) { m_textProvider = textProvider; }
    /// In pixels, as the bar was created: it is the same after a layout that had less room for it.
    LONG GetHeight() const { return m_height; }
    void Move(const RECT& rect) const { MoveWindow(m_bar.Handle(), rect); }

    // As a `DTMInfo` element words them. Any other text is shown as Offline, or as Default.
    void SetStateText(std::u16string_view state);
    void SetDataSetStateText(std::u16string_view state);
    /// Stands in the place of "Connected" when no answer or the wrong device's has come.
    void SetDeviceAnswerText(std::u16string_view answer);

    /// What a DTMInfoChanged does not mention stays as it is. Throws for a text that is no XML, and for a
    /// `modifiedInDevice` that is no truth value.
    void Update(int32_t kind, std::u16string_view text) override;

    void SetMessageText(std::u16string_view text) override { m_bar.SetText(MessagePane, text); }
    void SetState(State state) override;
    void SetDataSetState(DataSetState state) override;
    void SetDataAccess(DataAccess access) override;
    void SetDeviceStatus(DeviceStatus status) override;
    void SetCommunicating(bool communicating) override;
    void SetModifiedInDevice(bool modified) override;
    void SetDirectMode(bool direct) override;

    /// What a pane shows for one value.
    struct Look {
        /// A shared icon; 0 for none.
        int32_t icon = 0;
        std::optional<TextId> text = {};
    };

private:
    /// The wide panes show the text; the narrow ones have it as their tooltip.
    void Show(Pane pane, const Look& look) const;
    void ShowState() const;

    CStatusBarCtrl m_bar;
    LONG m_height = 0;
    State m_state = State::Offline;
    /// What Online shows as.
    State m_online = State::Online;
    ITextResource* m_textProvider = nullptr;
};
