// What all controls have in common: who they are, whether they may be edited, their state and their place.
#pragma once

#include "platform/windows/WindowFunctions.h"
#include "ui/framework/controls/IFdtControl.h"
#include "ui/framework/controls/ILayoutItem.h"

#include <optional>
#include <vector>

class IApplicationView;
class IUIController;

/// Whether the state icon explains itself for a value that is modified, refreshing or not available. It
/// always tells an error.
enum class IconTooltip : bool { Disabled, Enabled };

/// A control either creates its windows in its view (CreateControl) and destroys them again, or is attached
/// to items of a page's dialog template, which stay the page's. The view must reflect the notifications of
/// its children. All of it runs on the thread of the frame application.
class CFdtControlBase : public IFdtControl, public ILayoutItem {
public:
    /// The label width that labelled controls take when they are constructed. The layout parser changes it
    /// while it builds a view whose labels are sized automatically.
    static inline int32_t labelColumnWidth = 160;

    CFdtControlBase(const CFdtControlBase&) = delete;
    CFdtControlBase& operator=(const CFdtControlBase&) = delete;

    int32_t GetControlId() const final { return m_controlId; }
    std::u16string GetTag() const final { return m_tag; }
    void SetTag(std::u16string_view tag) { m_tag = tag; }
    void SetViewId(int32_t viewId) final { m_viewId = viewId; }
    ControlState GetState() const final { return m_state; }

    void UpdateFromXml(const IXMLDOMNode& /*controlData*/) override {}
    void RefreshEnabled() override {}

    /// The control data and the controller both allow it.
    bool IsEditable() const;
    /// A read-only control stays so whatever the control data say.
    void SetReadOnly(bool readOnly) { m_readOnly = readOnly; }
    bool IsReadOnly() const { return m_readOnly; }
    bool IsAttached() const { return m_attached; }

    /// Why the DTM objects to the value. An empty text is an error too.
    void SetSemanticError(std::u16string_view text) { m_semanticError = text; }
    void ClearSemanticError() { m_semanticError.reset(); }
    bool HasSemanticError() const { return m_semanticError.has_value(); }
    std::u16string GetSemanticError() const { return m_semanticError.value_or(u""); }

    // These take effect in CreateControl.
    void SetControlWidth(int32_t width) { m_geometry.control.cx = width; }
    void SetControlHeight(int32_t height) { m_geometry.control.cy = height; }
    /// Fewer than two lines leave the label's height as it is.
    void SetLabelLines(uint32_t lines);

    /// Both are (0, 0) without windows.
    SIZE GetSize() const final { return GetBoundingRect().Size(); }
    POINT GetPosition() const final { return GetBoundingRect().TopLeft(); }
    void SetPosition(POINT position) final;

protected:
    /// In pixels, from left to right: label, state icon, control, unit.
    struct Geometry {
        SIZE label = {labelColumnWidth, 32};
        LONG gapIconToControl = 10;
        SIZE control = {};
        LONG gapControlToUnit = 5;
        SIZE unit = {50, 24};
    };

    /// Neither view nor controller is owned. A control without controller raises no events.
    CFdtControlBase(int32_t controlId, IApplicationView* view, IUIController* controller,
                    const Geometry& geometry);

    /// The windows that a layout moves as one. Null and dead handles are skipped.
    virtual std::vector<HWND> GetWindows() const = 0;

    HWND GetViewWindow() const;
    IUIController* GetController() const { return m_controller; }
    int32_t GetViewId() const { return m_viewId; }
    const Geometry& GetGeometry() const { return m_geometry; }
    void SetAttached() { m_attached = true; }

    /// An empty text removes the tooltip.
    void SetToolTip(HWND window, std::u16string_view text) const;
    /// Shows the state's icon, and tells the view when the state has changed.
    void ShowState(HWND iconWindow, ControlState state);
    static void SetStateIcon(HWND iconWindow, ControlState state);

    /// Changes nothing without a `tooltip` attribute.
    void ReadTooltip(const IXMLDOMNode& controlData, HWND window) const;
    /// Takes `enabled` and applies it. Throws for a text that is no truth value.
    void ReadEnabled(const IXMLDOMNode& controlData);

private:
    /// In the view's client coordinates.
    RECT GetBoundingRect() const;
    RECT GetRectInView(HWND window) const;

    IApplicationView* m_view;
    IUIController* m_controller;
    int32_t m_controlId;
    int32_t m_viewId = 0;
    std::u16string m_tag;
    Geometry m_geometry;
    ControlState m_state = ControlState::Normal;
    std::optional<std::u16string> m_semanticError;
    bool m_enabled = true;
    bool m_readOnly = false;
    bool m_attached = false;
};
