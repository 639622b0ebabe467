// What the controls that edit a parameter have in common: a label, a state icon, and sending the value.
#pragma once

#include "ui/framework/controls/FdtControlBase.h"
#include "ui/framework/events/ControlEvent.h"
#include "ui/framework/utilities/AutoFlag.h"
#include "ui/framework/validators/IValidator.h"

#include <memory>

class CLabelledControl : public CFdtControlBase {
public:
    ~CLabelledControl() override;

    void SetLabel(std::u16string_view label) override { SetWindowText(m_label, label); }
    /// Raises no event, so that what came from the DTM is never sent back.
    void UpdateFromXml(const IXMLDOMNode& controlData) override;

    bool IsAvailable() const { return m_available; }
    /// The value differs from the one that was last applied.
    virtual bool IsModified() const { return m_modified; }
    // Both hold until the next control data, and show with the next UpdateStateIcon.
    void SetAvailable(bool available) { m_available = available; }
    void SetModified(bool modified) { m_modified = modified; }

    /// Why the latest entry was refused; none lifts the mark. It outlasts control data, since the control
    /// shows its former value again.
    void SetRefusal(std::optional<std::u16string> reason);
    /// And the value that is shown now has no error of its own.
    bool WasRefused() const { return m_refusal && !HasSemanticError(); }

    /// Null accepts every entry. Control data replace it with their own.
    void SetValidator(std::unique_ptr<IValidator> validator) { m_validator = std::move(validator); }
    /// Checks the value that is shown.
    bool Validate();
    /// The validator's message for the value that was last checked.
    const std::u16string& GetValidationError() const { return m_validationError; }

    /// The first that holds is shown: not available, refreshing, invalid, refused by the DTM, modified.
    void UpdateStateIcon();

    HWND GetLabelWindow() const { return m_label; }
    HWND GetIconWindow() const { return m_icon; }

protected:
    /// Does not count: the end of a nested one unblocks the events.
    using CBlockEvents = CAutoFlag;

    /// A label can have a tooltip only when it takes the mouse.
    enum class LabelStyle : DWORD { Plain = 0, Notify = SS_NOTIFY };

    CLabelledControl(int32_t controlId, IApplicationView* view, IUIController* controller,
                     IconTooltip iconTooltip, const Geometry& geometry);

    /// Runs with events blocked; the state icon is updated afterwards unless it throws.
    virtual void ApplyControlData(const IXMLDOMNode& controlData) = 0;
    /// What the validator is given.
    virtual Variant GetValueToValidate() const;
    std::vector<HWND> GetWindows() const override { return {m_label, m_icon}; }

    /// Answers the rectangle beside them in which the control's own window belongs.
    RECT CreateLabelAndIcon(LabelStyle style);
    void AttachLabelAndIcon(HWND label, HWND icon, LabelStyle style);

    // Each reads the attribute of its name. Without it the label stays, and the others are reset.
    void ReadLabel(const IXMLDOMNode& controlData);
    void ReadAvailable(const IXMLDOMNode& controlData);
    void ReadModified(const IXMLDOMNode& controlData);
    void ReadRefreshing(const IXMLDOMNode& controlData);
    void ReadSemanticError(const IXMLDOMNode& controlData, std::u16string_view attribute = u"semanticError");
    void ReadValidator(const IXMLDOMNode& controlData);

    [[nodiscard]] CBlockEvents BlockEvents() { return CBlockEvents(m_eventsBlocked); }
    bool AreEventsBlocked() const { return m_eventsBlocked; }
    bool CanSend() const { return GetController() && !m_eventsBlocked; }
    EventSource GetEventSource() const { return {GetViewId(), GetControlId(), GetTag()}; }
    Input JudgeInput() { return Validate() ? Input::Valid : Input::Invalid; }
    /// Fires the event if CanSend, takes its error as the semantic one and updates the state icon.
    ///
    /// The handler may refresh this control, and may even delete it: have the control's own state in order
    /// before the call, and do nothing after it.
    void Send(CControlEvent& event);

private:
    ControlState DetermineState();
    std::u16string GetStateTooltipText(ControlState state) const;

    HWND m_label = nullptr;
    HWND m_icon = nullptr;
    IconTooltip m_iconTooltip;
    std::unique_ptr<IValidator> m_validator;
    std::u16string m_validationError;
    bool m_available = true;
    bool m_modified = false;
    bool m_refreshing = false;
    std::optional<std::u16string> m_refusal;
    bool m_eventsBlocked = false;
    /// Send watches it to find out whether the control has outlived its event.
    std::shared_ptr<void> m_lifetime = std::make_shared<bool>();
};
