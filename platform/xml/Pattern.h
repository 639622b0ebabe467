// The platform's pattern language, read into steps.
//
//   union      path | path ...
//   path       [/ or //] step, then / or // and the next step
//   step       name, prefix:name, *, @name, @*, ., .. or a union in parentheses, each with any filters
//   filter     [position], counted from 0, or [condition and condition ...]
//   condition  a path that selects something, path = 'text', not(condition and ...)
//
// A name finds what is written like it, whatever namespaces are in force, and what has the same namespace
// under another prefix. What a prefix of the pattern means is told by the document's selection namespaces. A
// name without one means the namespace of the outermost element, or for an attribute that of its element.
// "//" and "/" at the start begin at the top of the tree, wherever the search starts.
#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Xml {

struct Path;
using Union = std::vector<Path>;

struct Condition;

struct Filter {
    std::optional<size_t> position;
    /// All of them must hold.
    std::vector<Condition> conditions;
};

enum class Axis { Child, Attribute, Self, Parent, Group };

struct Step {
    Axis axis = Axis::Child;
    /// The step before was followed by "//".
    bool deep = false;
    /// Empty for any.
    std::u16string_view name;
    Union group;
    std::vector<Filter> filters;
};

struct Path {
    bool fromDocument = false;
    std::vector<Step> steps;
};

struct Condition {
    /// The conditions inside not(...), which has no path.
    std::vector<Condition> negated;
    Path path;
    std::optional<std::u16string_view> text;
};

/// The names and texts are views of the pattern. A malformed one is a COM error.
Union ParsePattern(std::u16string_view pattern);

} // namespace Xml
