// One event of the frame's audit trail, as a document.
#pragma once

#include "platform/xml/Dom.h"

#include <cstdint>
#include <string>
#include <string_view>

/// Holds one event at a time and can be used again; belongs to one thread.
class CAuditTrailEvent {
public:
    enum class Kind : int32_t { Function, Variable, DeviceStatus };

    /// Starts an empty event of the kind in place of the present one. Never throws: a failure is logged, and
    /// there is no event then.
    void Create(Kind kind);
    /// An operation of the DTM, told by a text for the user.
    void InitFunctionEvent(std::u16string_view display);
    /// A parameter whose displayed value changed.
    void InitVariableEvent(std::u16string_view name, std::u16string_view before, std::u16string_view after);

    /// Errors: NotInitialized without an event, InvalidXml for one that the schema refuses.
    std::u16string GetXML() const;

private:
    const IXMLDOMDocument2& Document() const;

    IXMLDOMDocument2 m_document;
};
