// Layout descriptions that were written by hand, in a file beside the DTM.
#pragma once

#include "platform/xml/Dom.h"

#include <string>
#include <string_view>

inline constexpr std::u16string_view EmptyLayoutDescription = u"<UILayoutDescription />";

/// The file holds `UILayoutDescription` elements at any depth: one with a `progId` is meant for that user
/// interface, one without for all others. One thread at a time.
class CLayoutBuilder {
public:
    /// Throws CBaseException for a file that is missing or does not load.
    void Load(std::u16string_view path);

    /// The first description that fits, with its text keys translated; EmptyLayoutDescription when none does.
    /// Throws before a file was loaded.
    std::u16string GetLayoutDescription(std::u16string_view progId) const;

private:
    IXMLDOMNode FindDescription(std::u16string_view progId) const;

    IXMLDOMDocument2 m_document;
};
