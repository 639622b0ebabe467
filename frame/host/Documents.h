// The small FDT documents that a frame writes and reads.
#pragma once

#include "frame/host/FrameListener.h"
#include "frame/host/FrameSettings.h"
#include "platform/xml/Dom.h"

#include <initializer_list>
#include <utility>

namespace Host {

/// A text that is no XML gives a document without nodes.
IXMLDOMDocument2 Parse(std::u16string_view text);
/// The value of the first attribute that the pattern selects; empty when there is none.
std::u16string ValueOf(const IXMLDOMNode& node, std::u16string_view pattern);

/// The root element of a new document of the schema, which is named without ".xml".
IXMLDOMNode NewDocument(std::u16string_view schema);
using Attributes = std::initializer_list<std::pair<std::u16string_view, std::u16string_view>>;
IXMLDOMNode AddElement(const IXMLDOMNode& parent, std::u16string_view name, Attributes attributes = {});

std::u16string FrameVersionDocument();
std::u16string UserInformationDocument(std::u16string_view userLevel);
std::u16string OperationPhaseDocument();
std::u16string FunctionCallDocument(int32_t functionId);

UserMessage ReadUserMessage(const IXMLDOMDocument2& message);
/// The message with the user's answer in it.
std::u16string AnswerUserMessage(const IXMLDOMDocument2& message, UserAnswer answer);

} // namespace Host
