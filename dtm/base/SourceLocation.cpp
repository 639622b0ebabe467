#include "dtm/base/SourceLocation.h"

#include "dtm/base/Conversions.h"
#include "platform/text/Utf.h"

#include <utility>

namespace {
bool IsNameCharacter(char c) {
    return c == '_' || (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}

/// The length of the bracketed group at the start of the text.
size_t GroupLength(std::string_view text) {
    const char open = text.front();
    const char close = open == '<' ? '>' : ')';
    int depth = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        depth += text[i] == open;
        depth -= text[i] == close;
        if (depth == 0)
            return i + 1;
    }
    return text.size();
}

/// The full name of the operator at the start of the text; empty if there is none.
std::string_view OperatorName(std::string_view text) {
    constexpr std::string_view keyword = "operator";
    if (!text.starts_with(keyword) || text.size() == keyword.size() || IsNameCharacter(text[keyword.size()]))
        return {};
    const size_t symbol = keyword.size() + (text.starts_with("operator()") ? 2 : 0);
    return text.substr(0, text.find('(', symbol));
}
} // namespace

std::string MethodName(std::string_view signature) {
    std::string scope;
    std::string name;
    for (auto rest = signature; !rest.empty();) {
        const auto operatorName = name.empty() ? OperatorName(rest) : std::string_view();
        if (!operatorName.empty()) {
            name = operatorName;
            break;
        }
        size_t length = 1;
        if (rest.front() == '(' && !name.empty())
            break; // the parameter list; a lambda named after it counts as this method
        if (rest.front() == '<' || rest.front() == '(') {
            length = GroupLength(rest);
        } else if (rest.starts_with("::")) {
            scope = std::exchange(name, {});
            length = 2;
        } else if (rest.front() == ' ') { // everything before it was the return type
            scope.clear();
            name.clear();
        } else {
            name += rest.front();
        }
        rest.remove_prefix(length);
    }
    if (name.empty())
        return std::string(signature);
    return scope.empty() || scope.front() == '{' ? name : scope + "::" + name;
}

std::u16string FormatSourceLocation(const std::source_location& place) {
    std::string_view file = place.file_name();
    while (file.starts_with("../")) // a compiler cache may name files from the build folder
        file.remove_prefix(3);
    return FromUtf8(MethodName(place.function_name()).append(" (").append(file) + ':') +
           CConversions::ulong_to_string(place.line()) + u")";
}
