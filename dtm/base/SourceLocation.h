// Places in the source as the log and the trails of errors show them.
#pragma once

#include <source_location>
#include <string>
#include <string_view>

/// "Class::Method" out of a compiler's function signature.
std::string MethodName(std::string_view signature);

/// "Class::Method (file:line)", the file relative to the project.
std::u16string FormatSourceLocation(const std::source_location& place = std::source_location::current());
