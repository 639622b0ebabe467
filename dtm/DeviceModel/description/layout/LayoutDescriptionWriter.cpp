#include "dtm/DeviceModel/description/layout/LayoutDescriptionWriter.h"

#include "dtm/base/Conversions.h"

#include <utility>

CLayoutDescriptionWriter::CLayoutDescriptionWriter(IXMLDOMDocument2 document)
    : m_document(std::move(document)) {
    EnsureRoot();
}

void CLayoutDescriptionWriter::EnsureRoot() {
    if (!m_root)
        m_root = m_document.selectSingleNode(u"//UILayoutDescription");
    if (!m_root)
        m_root = m_document.appendChild(m_document.createElement(u"UILayoutDescription"));
}

void CLayoutDescriptionWriter::EnsureApplicationArea() {
    if (!m_applicationArea)
        m_applicationArea = m_document.selectSingleNode(u"//ApplicationArea");
    if (!m_applicationArea)
        m_applicationArea = m_root.appendChild(m_document.createElement(u"ApplicationArea"));
}

IXMLDOMNode CLayoutDescriptionWriter::AddGenericView(uint32_t viewId, LayoutKind layout, LabelSize labelSize,
                                                     uint32_t helpContextId) {
    EnsureApplicationArea();
    IXMLDOMNode view = m_applicationArea.appendChild(m_document.createElement(u"GenericView"));
    view.setAttribute(u"layoutManager", layout == LayoutKind::Dummy ? u"DummyLayout" : u"SingleColumnLayout");
    if (labelSize == LabelSize::FitText)
        view.setAttribute(u"autoSizeLables", u"1"); // The user interfaces look for this spelling.
    if (helpContextId != NoHelpContext)
        view.setAttribute(u"helpContextId", CConversions::ulong_to_string(helpContextId));
    view.setAttribute(u"viewId", CConversions::uint_to_string(viewId));
    m_currentView = view;
    return view;
}

IXMLDOMNode CLayoutDescriptionWriter::AddCaptionControl(uint32_t controlId, std::u16string_view label) {
    IXMLDOMNode caption = m_currentView.appendChild(m_document.createElement(u"FdtCaptionControl"));
    caption.setAttribute(u"controlId", CConversions::uint_to_string(controlId));
    caption.setAttribute(u"label", label);
    return caption;
}
