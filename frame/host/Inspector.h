// Checks that a DTM keeps the rules of FDT.
#pragma once

#include "frame/host/FrameListener.h"
#include "frame/host/FrameSettings.h"
#include "platform/xml/SchemaCollection.h"

#include <source_location>

namespace Host {

/// Tells the listener of each violation. It checks nothing unless the settings ask for it. Made on the
/// frame's thread.
class Inspector {
public:
    Inspector(const FrameSettings& settings, FrameListener& listener);

    /// Every call of the DTM must arrive on the frame's thread.
    void CheckThread(const std::source_location& call = std::source_location::current()) const;
    /// The document, which must follow the schema; that is named without ".xml".
    IXMLDOMDocument2 Read(std::u16string_view text, std::u16string_view schema) const;
    void Require(bool condition, std::u16string_view violation) const;

private:
    FrameListener& m_listener;
    const DWORD m_thread;
    const bool m_inspects;
    IXMLDOMSchemaCollection m_schemas;
};

} // namespace Host
