// The data types that a schema gives to attributes and to the text of elements.
#pragma once

#include <string_view>

namespace Xml {

struct DataType {
    std::u16string_view name;
    /// Gets the value trimmed, unless the type is a text.
    bool (*accepts)(std::u16string_view value);
    bool isText = false;
};

/// By the name that schemas use; null when there is no such type.
const DataType* FindDataType(std::u16string_view name);

/// Numbers, dates and booleans may be padded with blanks; texts are taken as they are.
bool Accepts(const DataType& type, std::u16string_view value);

} // namespace Xml
