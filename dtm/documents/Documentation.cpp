#include "dtm/documents/Documentation.h"

#include "dtm/base/BaseException.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/documents/Elements.h"

namespace {
constexpr std::u16string_view Template =
    u"<?xml version='1.0'?>"
    u"<FDT xmlns='x-schema:DTMDocumentationSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml' "
    u"xmlns:dtmInfo='x-schema:DTMInformationSchema.xml' title=''>"
    u"<fdt:VersionInformation name='' vendor='' version='' date=''/>"
    u"<DocumentVariables fdt:name=''></DocumentVariables>"
    u"</FDT>";

void Require(const IXMLDOMNode& node, const std::source_location& place = std::source_location::current()) {
    if (!node)
        throw CBaseException(ErrorCode::NotInitialized, {}, place);
}
} // namespace

void CDocumentation::Initialize(std::u16string_view title, std::u16string_view name,
                                std::u16string_view vendor, std::u16string_view version,
                                std::u16string_view date, std::u16string_view listName) {
    m_document = GetXMLLoader().LoadFromString(Template, Validation::On);
    m_list = m_document.selectSingleNode(u"/FDT/DocumentVariables");
    m_variable = {};
    m_document.documentElement().setAttribute(u"title", title);
    SetAttributes(m_document.selectSingleNode(u"/FDT/fdt:VersionInformation"),
                  {{u"name", name}, {u"vendor", vendor}, {u"version", version}, {u"date", date}});
    m_list.setAttribute(u"fdt:name", listName);
}

void CDocumentation::PushVariableList(std::u16string_view name) {
    Require(m_list);
    m_list = InsertElement(m_list, {u"DocumentVariables"}, u"DocumentVariables", {{u"fdt:name", name}});
    m_variable = {};
}

void CDocumentation::PopVariableList() {
    if (m_list && m_list.parentNode().nodeName() == u"DocumentVariables")
        m_list = m_list.parentNode();
    m_variable = {};
}

void CDocumentation::AddDocumentVariable(std::u16string_view name, std::u16string_view display,
                                         StatusFlag status) {
    Require(m_list);
    m_variable = AddElement(m_list, u"DocumentVariable", {{u"fdt:name", name}, {u"fdt:display", display}});
    SetStatusFlag(status);
}

void CDocumentation::SetStatusFlag(StatusFlag status) {
    Require(m_variable);
    if (status != StatusFlag::None)
        m_variable.setAttribute(u"fdt:statusFlag", StatusFlagToString(status));
}

void CDocumentation::AddUnit(std::u16string_view unit) {
    Require(m_variable);
    if (unit.empty())
        return;
    const IXMLDOMNode element = AddElement(m_variable, u"fdt:Unit", {}, ChildPosition::First);
    const IXMLDOMNode variable = AddElement(AddElement(element, u"fdt:EnumeratorVariable"), u"fdt:Variable");
    AddElement(variable, u"fdt:EnumeratorEntry", {{u"index", u"1"}, {u"name", unit}});
}

void CDocumentation::AddRange(std::u16string_view lower, std::u16string_view upper) {
    Require(m_variable);
    if (lower.empty() && upper.empty())
        return;
    const IXMLDOMNode ranges = InsertElement(m_variable, {u"fdt:Unit"}, u"fdt:Ranges");
    const IXMLDOMNode range = AddElement(ranges, u"fdt:Range");
    AddElement(AddElement(range, u"fdt:LowerRange"), u"fdt:NumberData", {{u"number", lower}});
    AddElement(AddElement(range, u"fdt:UpperRange"), u"fdt:NumberData", {{u"number", upper}});
}

std::u16string CDocumentation::GetXML() const { return m_document ? m_document.xml() : std::u16string(); }
