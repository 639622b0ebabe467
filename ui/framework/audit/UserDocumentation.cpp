#include "ui/framework/audit/UserDocumentation.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/utilities/GlobalUtilities.h"

void CUserDocumentation::Set(int32_t functionId, std::u16string_view documentation) {
    m_functionId = functionId;
    m_documentation = documentation;
    m_set = true;
}

std::u16string CUserDocumentation::GetXML() const {
    constexpr auto empty = u"<UserDocumentation functionId='0'><DocumentationData/></UserDocumentation>";
    if (!m_set)
        return empty;
    const auto document = CGlobalUtilities::LoadXMLFromString(empty);
    CGlobalUtilities::SetNodeValue(document, u"//UserDocumentation/@functionId",
                                   CConversions::int_to_string(m_functionId));
    document.selectSingleNode(u"//UserDocumentation/DocumentationData").put_text(m_documentation);
    return document.xml();
}
