#include "dtm/DeviceModel/description/layout/LayoutBuilder.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/Translator.h"

void CLayoutBuilder::Load(std::u16string_view path) {
    PassOnErrors([&] {
        m_document = GetXMLLoader().LoadFromFile(path, Validation::On);
        if (!m_document)
            throw CBaseException::WithMessage(GetLanguageSupport().GetText(u"ID_ERROR_NOPUILAYOUTFILE") +
                                              u" (" + std::u16string(path) + u")");
    });
}

std::u16string CLayoutBuilder::GetLayoutDescription(std::u16string_view progId) const {
    const IXMLDOMNode description = FindDescription(progId);
    if (!description)
        return std::u16string(EmptyLayoutDescription);
    // The file's own document keeps its keys: the language may change.
    const IXMLDOMDocument2 copy = GetXMLLoader().LoadFromString(description.xml());
    CTranslator::TranslateAttributeValues(copy);
    return copy.xml();
}

IXMLDOMNode CLayoutBuilder::FindDescription(std::u16string_view progId) const {
    for (const IXMLDOMNode& description : m_document.selectNodes(u"//UILayoutDescription"))
        if (description.getAttribute(u"progId") == progId)
            return description;
    return m_document.selectSingleNode(u"//UILayoutDescription[not(@progId)]");
}
