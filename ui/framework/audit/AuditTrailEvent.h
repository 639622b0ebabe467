// One event for the frame application's audit trail, as a user interface builds it.
#pragma once

#include "platform/xml/Dom.h"

#include <cstdint>

/// The DTM has a class of the same name, which a user interface cannot see.
namespace Ui {

/// The DTM takes the document with EditSessionAction::AuditEvent. Nothing here reports an error: an operation
/// that does not fit the present kind of event, or finds no place in its document, does nothing.
class CAuditTrailEvent {
public:
    enum class Kind : int32_t { None = -1, Function, Variable, DeviceStatus };
    enum class StatusFlag : int32_t { Ok, Warning, Error, Invalid };
    /// A variable before and after its change.
    enum class Value { Old, New };

    /// Both replace the event. For another kind, or a text that is no XML, there is no document.
    void Create(Kind kind);
    void LoadFromXML(std::u16string_view text);
    /// Empty without a document.
    std::u16string GetXML() const;

    /// The three Init operations start a new event.
    void InitFunctionEvent(std::u16string_view display);

    void InitVariableEvent(std::u16string_view name, std::u16string_view oldDisplay,
                           std::u16string_view newDisplay);
    void AddVariableUnit(Value value, std::u16string_view unit);
    void AddVariableRange(Value value, std::u16string_view lower, std::u16string_view upper);
    /// These entries count from 0.
    void AddVariableStatusEntry(Value value, std::u16string_view name);

    void InitDeviceStatusEvent(StatusFlag flag);
    /// These entries count from 1.
    void AddDeviceStatusEntry(std::u16string_view name);

    // These only change an attribute that a loaded document has: a new event has none of the three.
    void SetEventDescriptor(std::u16string_view descriptor);
    void SetVariableDescriptor(std::u16string_view descriptor);
    void SetVariableStatusFlag(Value value, StatusFlag flag);

    /// Empty for a number that is no flag.
    static std::u16string_view StatusFlagToText(StatusFlag flag);

private:
    /// Empty unless the event is of that kind.
    IXMLDOMNode Select(Kind kind, std::u16string_view path) const;
    IXMLDOMNode SelectValue(Value value) const;

    Kind m_kind = Kind::None;
    IXMLDOMDocument2 m_document;
};

} // namespace Ui
