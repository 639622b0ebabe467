// What the frame prints for a function: the document of the DTMDocumentationSchema.
#pragma once

#include "dtm/documents/FdtTexts.h"
#include "platform/xml/Dom.h"

#include <string>
#include <string_view>

/// A header and a tree of lists with variables, written in the order in which they are to appear. Made for
/// one request, on one thread. A method that lacks the document or the variable that it needs fails with
/// NotInitialized.
class CDocumentation {
public:
    /// Starts the document with an empty root list. Name, vendor, version and date are the device type's.
    void Initialize(std::u16string_view title, std::u16string_view name, std::u16string_view vendor,
                    std::u16string_view version, std::u16string_view date, std::u16string_view listName);

    /// Opens a list inside the current one. The schema wants a list's lists ahead of its variables.
    void PushVariableList(std::u16string_view name);
    /// Returns to the enclosing list; the root list stays current.
    void PopVariableList();
    void AddDocumentVariable(std::u16string_view name, std::u16string_view display,
                             StatusFlag status = StatusFlag::None);

    // For the variable added last, unless a list has been opened or closed since.

    /// None sets nothing.
    void SetStatusFlag(StatusFlag status);
    /// An empty unit adds nothing.
    void AddUnit(std::u16string_view unit);
    /// Two empty limits add nothing.
    void AddRange(std::u16string_view lower, std::u16string_view upper);

    /// Both are empty before Initialize.
    std::u16string GetXML() const;
    IXMLDOMDocument2 GetDocument() const { return m_document; }

private:
    IXMLDOMDocument2 m_document;
    IXMLDOMNode m_list;
    IXMLDOMNode m_variable;
};
