/*
 * Builds audit trail events and user documentation and compares the XML they give back. An event
 * gets its kind from one of the Init calls or from loaded XML, and the later Add and Set calls
 * fill in that document. Calls that do not fit the kind, or find no place in the document, change
 * nothing and raise no error.
 */
#include "ui/framework/audit/AuditTrailEvent.h"

#include "platform/text/Utf.h"
#include "ui/framework/audit/UserDocumentation.h"

#include <gmock/gmock.h>

namespace {
using testing::HasSubstr;
using Event = Ui::CAuditTrailEvent;

// Turns double quotes into single ones so that the expected XML can be written without escapes; a
// mix-up of the two would therefore go unnoticed.
std::string TextOf(const auto& source) {
    auto text = ToUtf8(source.GetXML());
    std::ranges::replace(text, '"', '\'');
    return text;
}

TEST(UiAuditTrailEvent, AFunctionEventEscapesItsText) {
    Event event;
    EXPECT_EQ(TextOf(event), "");
    event.InitFunctionEvent(u"Trim <low>");
    EXPECT_THAT(
        TextOf(event),
        HasSubstr("<FDT xmlns='x-schema:DTMAuditTrailSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
                  "<AuditTrailEvent><AuditTrailFunctionEvent fdt:display='Trim &lt;low&gt;'/>"));
}

TEST(UiAuditTrailEvent, AVariableHasUnitRangesAndStatusInThisOrder) {
    Event event;
    event.InitVariableEvent(u"URV", u"1", u"2");
    // The calls are deliberately out of order: the result must list unit, ranges and status in
    // that sequence, with both status entries gathered in one element and numbered from 0.
    event.AddVariableStatusEntry(Event::Value::New, u"a");
    event.AddVariableUnit(Event::Value::New, u"bar");
    event.AddVariableRange(Event::Value::New, u"0", u"9");
    event.AddVariableStatusEntry(Event::Value::New, u"b");
    // Neither of these two calls leaves a trace, as the event is a variable event and has no
    // descriptor attribute.
    event.AddDeviceStatusEntry(u"of another kind");
    event.SetVariableDescriptor(u"no such attribute");
    EXPECT_THAT(
        TextOf(event),
        HasSubstr(
            "<AuditTrailVariableEvent fdt:name='URV'>"
            "<ChangedFrom><AuditTrailVariable fdt:display='1'/></ChangedFrom>"
            "<ChangedTo><AuditTrailVariable fdt:display='2'>"
            "<fdt:Unit><fdt:EnumeratorVariable><fdt:Variable><fdt:EnumeratorEntry index='1' name='bar'/>"
            "</fdt:Variable></fdt:EnumeratorVariable></fdt:Unit>"
            "<fdt:Ranges><fdt:Range><fdt:LowerRange><fdt:NumberData number='0'/></fdt:LowerRange>"
            "<fdt:UpperRange><fdt:NumberData number='9'/></fdt:UpperRange></fdt:Range></fdt:Ranges>"
            "<fdt:StatusInformation><fdt:EnumeratorEntry index='0' name='a'/>"
            "<fdt:EnumeratorEntry index='1' name='b'/></fdt:StatusInformation>"
            "</AuditTrailVariable></ChangedTo></AuditTrailVariableEvent>"));
}

TEST(UiAuditTrailEvent, ALoadedEventGoesOnAsItsKind) {
    Event first;
    first.InitDeviceStatusEvent(Event::StatusFlag::Warning);
    first.AddDeviceStatusEntry(u"a");
    Event event;
    event.LoadFromXML(first.GetXML());
    // The numbering goes on from the loaded entry: a has index 1, so b gets 2.
    event.AddDeviceStatusEntry(u"b");
    EXPECT_THAT(TextOf(event),
                HasSubstr("fdt:statusFlag='warning'><fdt:StatusInformation>"
                          "<fdt:EnumeratorEntry index='1' name='a'/>"
                          "<fdt:EnumeratorEntry index='2' name='b'/></fdt:StatusInformation>"));

    // The empty descriptor and statusFlag attributes give the setters something to fill. There is
    // no ChangedTo, so the unit for the new value is dropped.
    event.LoadFromXML(u"<AuditTrailVariableEvent xmlns:fdt='f' fdt:descriptor=''><ChangedFrom>"
                      u"<AuditTrailVariable fdt:statusFlag=''/></ChangedFrom></AuditTrailVariableEvent>");
    event.SetVariableDescriptor(u"d");
    event.SetVariableStatusFlag(Event::Value::Old, Event::StatusFlag::Invalid);
    event.AddVariableUnit(Event::Value::New, u"has no place");
    EXPECT_THAT(TextOf(event), HasSubstr("'d'><ChangedFrom><AuditTrailVariable fdt:statusFlag='invalid'/>"));

    // Text that cannot be parsed also discards the event loaded before, and the calls after it
    // have nothing to work on.
    event.LoadFromXML(u"no XML");
    event.AddVariableRange(Event::Value::Old, u"0", u"1");
    event.SetEventDescriptor(u"d");
    EXPECT_EQ(TextOf(event), "");
}

TEST(UserDocumentation, HoldsItsTextAsText) {
    CUserDocumentation documentation;
    documentation.Set(7, u"a<b");
    EXPECT_THAT(TextOf(documentation),
                HasSubstr("<UserDocumentation functionId='7'><DocumentationData>a&lt;b</DocumentationData>"));
}
} // namespace
