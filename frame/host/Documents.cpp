#include "frame/host/Documents.h"

#include "platform/text/Format.h"

#include <algorithm>
#include <span>

namespace Host {
namespace {

// Each in the order of its enumeration.
constexpr std::u16string_view MessageTypes[] = {u"messageExclamation", u"messageInformation",
                                                u"messageQuestion", u"messageStop"};
constexpr std::u16string_view ButtonSets[] = {
    u"buttonsAbortRetryIgnore", u"buttonsOk",    u"buttonsOkCancel",
    u"buttonsRetryCancel",      u"buttonsYesNo", u"buttonsYesNoCancel"};
constexpr std::u16string_view Answers[] = {u"nobutton", u"buttonAbort",  u"buttonRetry", u"buttonIgnore",
                                           u"buttonOk", u"buttonCancel", u"buttonYes",   u"buttonNo"};
constexpr std::span<const std::u16string_view> SingleButtons = std::span(Answers).subspan(1);

constexpr std::u16string_view OperationPhase = u"commissioning";

template <class Enumeration>
Enumeration FromWord(std::span<const std::u16string_view> words, std::u16string_view word,
                     Enumeration unknown) {
    const auto found = std::ranges::find(words, word);
    return found == words.end() ? unknown : static_cast<Enumeration>(found - words.begin());
}

} // namespace

IXMLDOMDocument2 Parse(std::u16string_view text) {
    IXMLDOMDocument2 document = IXMLDOMDocument2::Create();
    document.loadXML(text);
    return document;
}

std::u16string ValueOf(const IXMLDOMNode& node, std::u16string_view pattern) {
    const IXMLDOMNode attribute = node.selectSingleNode(pattern);
    return attribute ? attribute.text() : std::u16string();
}

IXMLDOMNode NewDocument(std::u16string_view schema) {
    return AddElement(IXMLDOMDocument2::Create(), u"FDT",
                      {{u"xmlns", u"x-schema:" + std::u16string(schema) + u".xml"},
                       {u"xmlns:fdt", u"x-schema:FDTDataTypesSchema.xml"}});
}

IXMLDOMNode AddElement(const IXMLDOMNode& parent, std::u16string_view name, Attributes attributes) {
    const IXMLDOMDocument2 document =
        parent.nodeType() == NODE_DOCUMENT ? IXMLDOMDocument2(parent) : parent.ownerDocument();
    IXMLDOMNode element = parent.appendChild(document.createElement(name));
    for (const auto& [attribute, value] : attributes)
        element.setAttribute(attribute, value);
    return element;
}

std::u16string FrameVersionDocument() {
    return u"<FDT xmlns='x-schema:FDTConnectResponseSchema.xml' "
           u"xmlns:fdtvers='x-schema:DTMInformationSchema.xml'>"
           u"<ParentVersion><fdtvers:FDTVersion major='1' minor='2' release='1' "
           u"build='0'/></ParentVersion></FDT>";
}

std::u16string UserInformationDocument(std::u16string_view userLevel) {
    const IXMLDOMNode root = NewDocument(u"FDTUserInformationSchema");
    AddElement(root, u"FDTUserInformation",
               {{u"userLevel", userLevel}, {u"administrator", u"0"}, {u"oemService", u"0"}});
    return root.xml();
}

std::u16string OperationPhaseDocument() {
    IXMLDOMNode root = NewDocument(u"FDTOperationPhaseSchema");
    root.setAttribute(u"operationPhase", OperationPhase);
    return root.xml();
}

std::u16string FunctionCallDocument(int32_t functionId) {
    IXMLDOMNode root = NewDocument(u"DTMFunctionCallSchema");
    root.setAttribute(u"xmlns:func", u"x-schema:DTMFunctionsSchema.xml");
    root.setAttribute(u"xmlns:ops", u"x-schema:FDTOperationPhaseSchema.xml");
    AddElement(
        root, u"FDTFunctionCall",
        {{u"func:functionId", FormatText(u"%d", {functionId})}, {u"ops:operationPhase", OperationPhase}});
    return root.xml();
}

UserMessage ReadUserMessage(const IXMLDOMDocument2& message) {
    std::u16string text;
    for (const IXMLDOMNode& line : message.selectNodes(u"//TextLine/@fdt:string"))
        text += (text.empty() ? u"" : u"\n") + line.text();
    return {.type = FromWord(MessageTypes, ValueOf(message, u"//@messageType"), MessageType::Information),
            .buttons = FromWord(ButtonSets, ValueOf(message, u"//@messageButtons"), Buttons::Ok),
            .defaultButton = FromWord(SingleButtons, ValueOf(message, u"//@messageDefault"), Button::Ok),
            .title = ValueOf(message, u"//@title"),
            .text = text};
}

std::u16string AnswerUserMessage(const IXMLDOMDocument2& message, UserAnswer answer) {
    if (IXMLDOMNode element = message.selectSingleNode(u"//FDTUserMessage"))
        element.setAttribute(u"resultMessage", Answers[static_cast<size_t>(answer)]);
    return message.xml();
}

} // namespace Host
