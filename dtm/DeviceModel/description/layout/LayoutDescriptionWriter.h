// Writes views and captions into the `UILayoutDescription` of a document.
#pragma once

#include "platform/xml/Dom.h"

#include <cstdint>
#include <string>
#include <string_view>

enum class LayoutKind : int32_t { SingleColumn = 0, Dummy = 1 };
/// Whether the user interface sizes each label to its text.
enum class LabelSize : bool { Fixed, FitText };

/// Lives for one writing job, on one thread. The description and its `ApplicationArea` are made where the
/// document lacks them. A failure is the COM error of the document, which keeps what was written before.
class CLayoutDescriptionWriter {
public:
    static constexpr uint32_t NoHelpContext = 0;

    explicit CLayoutDescriptionWriter(IXMLDOMDocument2 document);

    /// Appends a view, which receives the controls added after it.
    IXMLDOMNode AddGenericView(uint32_t viewId, LayoutKind layout, LabelSize labelSize,
                               uint32_t helpContextId);
    /// Throws before the first view.
    IXMLDOMNode AddCaptionControl(uint32_t controlId, std::u16string_view label);

    /// The whole document.
    std::u16string GetXML() const { return m_document.xml(); }

private:
    void EnsureRoot();
    void EnsureApplicationArea();

    IXMLDOMDocument2 m_document;
    IXMLDOMNode m_root;
    IXMLDOMNode m_applicationArea;
    IXMLDOMNode m_currentView;
};
