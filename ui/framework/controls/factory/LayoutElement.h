// The element of a layout description that stands for one control, as the control factories read it.
#pragma once

#include "platform/xml/Dom.h"
#include "ui/framework/controls/FdtControlBase.h"

#include <memory>
#include <span>

class CFdtTextControl;
class CFieldControl;

/// It holds the view and the controller of the control to be made, and owns neither.
class CLayoutElement {
public:
    /// What a factory does for the elements of one name.
    struct Kind {
        std::u16string_view name;
        std::unique_ptr<IFdtControl> (*create)(const CLayoutElement& element);
    };

    CLayoutElement(IXMLDOMNode element, IApplicationView* view, IUIController* controller)
        : m_element(std::move(element))
        , m_view(view)
        , m_controller(controller) {}

    /// Null when none of the kinds has the element's name.
    const Kind* FindKind(std::span<const Kind> kinds) const;

    /// Without windows yet. An element without a control id uses up a generated one.
    template <class Control>
    std::unique_ptr<Control> Construct() const {
        if constexpr (std::is_constructible_v<Control, int32_t, IApplicationView*, IUIController*,
                                              IconTooltip>)
            return std::make_unique<Control>(TakeControlId(), m_view, m_controller, GetIconTooltip());
        else
            return std::make_unique<Control>(TakeControlId(), m_view, m_controller);
    }

    const IXMLDOMNode& Node() const { return m_element; }
    std::u16string GetText(std::u16string_view path, std::u16string_view defaultText = {}) const;
    /// Throws for a text that is not entirely a number.
    int32_t GetNumber(std::u16string_view path, int32_t defaultNumber) const;
    /// Takes the digits at the start of the text, and 0 without any.
    int32_t GetLenientNumber(std::u16string_view path, int32_t defaultNumber = 0) const;
    /// Any text but "1" disables.
    bool IsEnabled() const { return GetText(u"./@enabled", u"1") == u"1"; }

    // Before CreateControl. A width or height below the smallest one leaves the control's own.
    void ApplyWidth(CFdtControlBase& control, int32_t smallest = 1) const;
    void ApplySize(CFdtControlBase& control, int32_t smallest = 1) const;
    void ApplyLabelLines(CFdtControlBase& control) const;

    // After CreateControl.
    void ApplyLabelAndTag(CFdtControlBase& control) const;
    /// An element that is not enabled makes the control read-only for ever: an edit stays enabled, so that
    /// its text can be copied, and any other field is disabled.
    void ApplyEnabled(CFdtTextControl& control) const;
    void ApplyEnabled(CFieldControl& control) const;
    /// (0, 0) leaves the position to the layout manager.
    void ApplyPosition(ILayoutItem& item) const;
    /// Row, column and position.
    void ApplyLocation(ILayoutItem& item) const;
    void ApplyGroupType(ILayoutItem& item) const;

private:
    int32_t TakeControlId() const;
    IconTooltip GetIconTooltip() const;

    IXMLDOMNode m_element;
    IApplicationView* m_view;
    IUIController* m_controller;
};
