/*
 * Builds and edits the XML document of one audit trail event, which concerns a function, a
 * variable or the device status. An Init method replaces the document with an empty form of its
 * kind and fills in the first values; LoadFromXML takes over an existing document and finds out
 * its kind. The Add and Set methods then extend what is there, and GetXML gives the result. Those
 * meant for one kind reach their element through Select, so they do nothing when there is no
 * document or it is of another kind.
 */
#include "ui/framework/audit/AuditTrailEvent.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/utilities/GlobalUtilities.h"

#include <algorithm>
#include <initializer_list>

namespace Ui {
namespace {
using Kind = CAuditTrailEvent::Kind;

// Create builds a new document from emptyEvent, while LoadFromXML uses path to recognise the kind
// of an existing one.
struct EventForm {
    Kind kind;
    std::u16string_view path;
    std::u16string_view emptyEvent;
};

constexpr EventForm FORMS[] = {
    {Kind::Function, u"//AuditTrailFunctionEvent", u"<AuditTrailFunctionEvent fdt:display=''/>"},
    {Kind::Variable, u"//AuditTrailVariableEvent",
     u"<AuditTrailVariableEvent fdt:name=''>"
     u"<ChangedFrom><AuditTrailVariable fdt:display=''/></ChangedFrom>"
     u"<ChangedTo><AuditTrailVariable fdt:display=''/></ChangedTo>"
     u"</AuditTrailVariableEvent>"},
    {Kind::DeviceStatus, u"//AuditTrailDeviceStatusEvent",
     u"<AuditTrailDeviceStatusEvent fdt:statusFlag=''/>"},
};

std::u16string EmptyDocument(const EventForm& form) {
    return u"<?xml version='1.0'?>"
           u"<FDT xmlns='x-schema:DTMAuditTrailSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
           u"<AuditTrailEvent>" +
           std::u16string(form.emptyEvent) + u"</AuditTrailEvent></FDT>";
}

// A null node is skipped, which lets callers pass the result of Select or SelectValue without
// checking it.
void Update(const IXMLDOMNode& node, std::u16string_view path, std::u16string_view value) {
    if (node)
        CGlobalUtilities::SetNodeValue(node, path, value);
}

/// Appends new elements, each inside the one before, and gives the innermost.
IXMLDOMNode Append(IXMLDOMNode parent, std::initializer_list<std::u16string_view> names) {
    // The parameter serves as a cursor: for the names A and B it ends as B inside A inside the
    // original parent. Elements of the same name that already exist are not reused, unlike in
    // ChildOf.
    for (const auto name : names)
        parent = parent.appendChild(parent.ownerDocument().createElement(name));
    return parent;
}

/// The child of that name. When there is none, it is created in front of `before`, or else as the last.
IXMLDOMNode ChildOf(const IXMLDOMNode& parent, std::u16string_view name, const IXMLDOMNode& before = {}) {
    const auto child = parent.selectSingleNode(name);
    return child ? child : parent.insertBefore(parent.ownerDocument().createElement(name), before);
}

void AppendEntry(const IXMLDOMNode& parent, size_t index, std::u16string_view name) {
    auto entry = Append(parent, {u"fdt:EnumeratorEntry"});
    entry.setAttribute(u"index", CConversions::uint64_to_string(index));
    entry.setAttribute(u"name", name);
}

void AddStatusEntry(const IXMLDOMNode& owner, size_t firstIndex, std::u16string_view name) {
    if (!owner)
        return;
    const auto information = ChildOf(owner, u"fdt:StatusInformation");
    // The new index is the first index plus the number of entries already present. Starting from
    // 0, three calls give 0, 1 and 2; starting from 1, they give 1, 2 and 3. Entries of a loaded
    // document count as well, whatever their own index says.
    AppendEntry(information, firstIndex + information.selectNodes(u"./fdt:EnumeratorEntry").size(), name);
}
} // namespace

void CAuditTrailEvent::Create(Kind kind) {
    // A kind without a form leaves a null document, so that later edits have no effect and GetXML
    // gives an empty text.
    const auto* form = std::ranges::find(FORMS, kind, &EventForm::kind);
    m_document = form == std::end(FORMS) ? IXMLDOMDocument2()
                                         : CGlobalUtilities::LoadXMLFromString(EmptyDocument(*form));
    m_kind = kind;
}

void CAuditTrailEvent::LoadFromXML(std::u16string_view text) {
    m_document = CGlobalUtilities::LoadXMLFromString(text);
    if (!m_document)
        return;
    // The first form in the order of FORMS whose element occurs anywhere in the document decides
    // the kind. If none occurs, m_kind stays as it was.
    const auto* form = std::ranges::find_if(
        FORMS, [&](const EventForm& each) { return bool(m_document.selectSingleNode(each.path)); });
    if (form != std::end(FORMS))
        m_kind = form->kind;
}

std::u16string CAuditTrailEvent::GetXML() const { return m_document ? m_document.xml() : u""; }

void CAuditTrailEvent::InitFunctionEvent(std::u16string_view display) {
    Create(Kind::Function);
    Update(m_document, u"//AuditTrailFunctionEvent/@fdt:display", display);
}

void CAuditTrailEvent::InitVariableEvent(std::u16string_view name, std::u16string_view oldDisplay,
                                         std::u16string_view newDisplay) {
    Create(Kind::Variable);
    Update(m_document, u"//AuditTrailVariableEvent/@fdt:name", name);
    // The path is relative to the selected variable. One that starts with // would search the
    // whole document and so not tell the old value from the new.
    Update(SelectValue(Value::Old), u"./@fdt:display", oldDisplay);
    Update(SelectValue(Value::New), u"./@fdt:display", newDisplay);
}

void CAuditTrailEvent::AddVariableUnit(Value value, std::u16string_view unit) {
    if (const auto variable = SelectValue(value)) {
        // A new unit goes in front of the first child, so it precedes ranges and status
        // information even when those were added earlier. A further call reuses the fdt:Unit
        // element and appends another fdt:EnumeratorVariable to it.
        const auto units = ChildOf(variable, u"fdt:Unit", variable.firstChild());
        AppendEntry(Append(units, {u"fdt:EnumeratorVariable", u"fdt:Variable"}), 1, unit);
    }
}

void CAuditTrailEvent::AddVariableRange(Value value, std::u16string_view lower, std::u16string_view upper) {
    const auto variable = SelectValue(value);
    if (!variable)
        return;
    // Finds the place behind the unit. With the children fdt:Unit and fdt:StatusInformation, the
    // ranges go between them; with only a unit, afterUnit ends as null and they are appended.
    // Together with AddVariableUnit this keeps the order unit, ranges, status, whichever is added
    // first.
    auto afterUnit = variable.firstChild();
    while (afterUnit && afterUnit.nodeName() == u"fdt:Unit")
        afterUnit = afterUnit.nextSibling();
    // Each call adds another fdt:Range, but all of them share one fdt:Ranges element.
    const auto range = Append(ChildOf(variable, u"fdt:Ranges", afterUnit), {u"fdt:Range"});
    Append(range, {u"fdt:LowerRange", u"fdt:NumberData"}).setAttribute(u"number", lower);
    Append(range, {u"fdt:UpperRange", u"fdt:NumberData"}).setAttribute(u"number", upper);
}

void CAuditTrailEvent::AddVariableStatusEntry(Value value, std::u16string_view name) {
    // The status entries of a variable are numbered from 0, those of a device status event from 1.
    AddStatusEntry(SelectValue(value), 0, name);
}

void CAuditTrailEvent::InitDeviceStatusEvent(StatusFlag flag) {
    Create(Kind::DeviceStatus);
    Update(m_document, u"//AuditTrailDeviceStatusEvent/@fdt:statusFlag", StatusFlagToText(flag));
}

void CAuditTrailEvent::AddDeviceStatusEntry(std::u16string_view name) {
    AddStatusEntry(Select(Kind::DeviceStatus, u"//AuditTrailDeviceStatusEvent"), 1, name);
}

void CAuditTrailEvent::SetEventDescriptor(std::u16string_view descriptor) {
    Update(m_document, u"//AuditTrailEvent/@fdt:descriptor", descriptor);
}

void CAuditTrailEvent::SetVariableDescriptor(std::u16string_view descriptor) {
    Update(Select(Kind::Variable, u"//AuditTrailVariableEvent"), u"./@fdt:descriptor", descriptor);
}

void CAuditTrailEvent::SetVariableStatusFlag(Value value, StatusFlag flag) {
    Update(SelectValue(value), u"./@fdt:statusFlag", StatusFlagToText(flag));
}

std::u16string_view CAuditTrailEvent::StatusFlagToText(StatusFlag flag) {
    switch (flag) {
    case StatusFlag::Ok:
        return u"ok";
    case StatusFlag::Warning:
        return u"warning";
    case StatusFlag::Error:
        return u"error";
    case StatusFlag::Invalid:
        return u"invalid";
    }
    // Reached only by a value outside the enumeration, which gives an empty text.
    return {};
}

IXMLDOMNode CAuditTrailEvent::Select(Kind kind, std::u16string_view path) const {
    // The check of the kind comes before the search. The result is also null when the document has
    // no node at the path, so callers need to handle null in either case.
    return m_document && m_kind == kind ? m_document.selectSingleNode(path) : IXMLDOMNode();
}

IXMLDOMNode CAuditTrailEvent::SelectValue(Value value) const {
    return Select(Kind::Variable, value == Value::Old ? u"//ChangedFrom/AuditTrailVariable"
                                                      : u"//ChangedTo/AuditTrailVariable");
}
} // namespace Ui
