// A parameter as an FDT DTM variable.
#pragma once

#include "platform/xml/Dom.h"

#include <optional>
#include <string>
#include <string_view>

class CParameterBase;
class CPrimitiveParameter;

/// Appends the variable to an "fdt:DtmVariables" element. Kinds of parameters that FDT has no variable for
/// are left out.
void WriteDtmVariable(const IXMLDOMNode& variables, CParameterBase& parameter);

/// The value in an "fdt:DtmVariable" element; empty for a kind of parameter that has no variable. Throws when
/// the element has no value of the parameter's kind.
std::optional<std::u16string> ReadDtmVariable(const IXMLDOMNode& variable,
                                              const CPrimitiveParameter& parameter);

/// The caption in the log when such a parameter refuses a value.
std::u16string_view CaptionOfRefusal(const CPrimitiveParameter& parameter);
