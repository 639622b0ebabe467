#include "dtm/base/xml/Translator.h"

#include "dtm/base/BaseException.h"
#include "dtm/base/LanguageSupport.h"

void CTranslator::TranslateAttributeValues(const IXMLDOMNode& node) {
    if (!node)
        throw CBaseException(ErrorCode::InvalidArgument);
    for (IXMLDOMNode& attribute : node.selectNodes(u"//@*"))
        TranslateAttributeValue(attribute);
}

void CTranslator::TranslateAttributeValue(IXMLDOMNode& attribute) {
    const std::u16string value = attribute.text();
    if (value.size() > 1 && value.starts_with(u'{') && value.ends_with(u'}'))
        attribute.put_nodeValue(
            GetLanguageSupport().GetText(std::u16string_view(value).substr(1, value.size() - 2)));
}
