#include "dtm/base/storage/StringObject.h"

#include "dtm/base/XMLLoader.h"

namespace {
std::u16string Unwrap(std::u16string_view text) {
    try {
        const auto element = GetXMLLoader().LoadFromString(text).selectSingleNode(u"//StringObject");
        if (element)
            return element.text();
    } catch (...) {
        // Not XML, so it is the plain text.
    }
    return std::u16string(text);
}
} // namespace

void CStringObject::SetString(std::u16string_view text) {
    if (text == m_text)
        return;
    m_text = text;
    m_dirty = true;
}

void CStringObject::ReadFromXML(std::u16string_view text) {
    m_text = Unwrap(text);
    m_dirty = false;
}
