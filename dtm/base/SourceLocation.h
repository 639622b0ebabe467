// Formats source locations for the log and for the trail of an error.
#pragma once

#include <source_location>
#include <string>
#include <string_view>

/// Extracts "Class::Method" from a compiler's function signature.
std::string MethodName(std::string_view signature);

/// "Class::Method (file:line)", the file relative to the project.
std::u16string FormatSourceLocation(const std::source_location& place = std::source_location::current());
