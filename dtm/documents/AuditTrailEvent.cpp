#include "dtm/documents/AuditTrailEvent.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

namespace {
std::u16string_view EventOf(CAuditTrailEvent::Kind kind) {
    switch (kind) {
    case CAuditTrailEvent::Kind::Function:
        return u"<AuditTrailFunctionEvent fdt:display=''/>";
    case CAuditTrailEvent::Kind::Variable:
        return u"<AuditTrailVariableEvent fdt:name=''>"
               u"<ChangedFrom><AuditTrailVariable fdt:display=''/></ChangedFrom>"
               u"<ChangedTo><AuditTrailVariable fdt:display=''/></ChangedTo>"
               u"</AuditTrailVariableEvent>";
    case CAuditTrailEvent::Kind::DeviceStatus:
        return u"<AuditTrailDeviceStatusEvent fdt:statusFlag=''/>";
    }
    throw CBaseException(ErrorCode::InvalidArgument, u"The kind of an audit-trail event");
}
} // namespace

void CAuditTrailEvent::Create(Kind kind) {
    m_document = {};
    LogErrors([&] {
        m_document = GetXMLLoader().LoadFromString(
            std::u16string(u"<?xml version='1.0'?><FDT xmlns='x-schema:DTMAuditTrailSchema.xml' "
                           u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><AuditTrailEvent>")
                .append(EventOf(kind))
                .append(u"</AuditTrailEvent></FDT>"));
    });
}

void CAuditTrailEvent::InitFunctionEvent(std::u16string_view display) {
    Create(Kind::Function);
    CXMLUtilities::SetAttributeValue(Document(), u"//AuditTrailFunctionEvent", u"fdt:display", display);
}

void CAuditTrailEvent::InitVariableEvent(std::u16string_view name, std::u16string_view before,
                                         std::u16string_view after) {
    Create(Kind::Variable);
    const auto set = [this](std::u16string_view element, std::u16string_view attribute,
                            std::u16string_view value) {
        CXMLUtilities::SetAttributeValue(Document(), element, attribute, value);
    };
    set(u"//AuditTrailVariableEvent", u"fdt:name", name);
    set(u"//ChangedFrom/AuditTrailVariable", u"fdt:display", before);
    set(u"//ChangedTo/AuditTrailVariable", u"fdt:display", after);
}

std::u16string CAuditTrailEvent::GetXML() const {
    std::u16string xml = Document().xml();
    GetXMLLoader().Validate(u"CAuditTrailEvent::GetXML", xml, Validation::On);
    return xml;
}

const IXMLDOMDocument2& CAuditTrailEvent::Document() const {
    if (!m_document)
        throw CBaseException(ErrorCode::NotInitialized);
    return m_document;
}
