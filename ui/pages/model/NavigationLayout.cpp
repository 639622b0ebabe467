#include "ui/pages/model/NavigationLayout.h"

#include "ui/framework/texts/ITextResource.h"
#include "ui/framework/utilities/GlobalUtilities.h"

#include <vector>

std::u16string BuildNavigationLayout(std::span<const NavigationRow> rows, const ITextResource& texts) {
    const IXMLDOMDocument2 layout = CGlobalUtilities::LoadXMLFromString(
        u"<UILayoutDescription><NavigationArea hide='0'/></UILayoutDescription>");
    // The area, and the latest entry of each level.
    std::vector<IXMLDOMNode> parents{layout.selectSingleNode(u"//NavigationArea")};
    for (const NavigationRow& row : rows) {
        IXMLDOMNode entry = parents.at(row.level - 1).appendChild(layout.createElement(u"Entry"));
        entry.setAttribute(u"label", texts.GetText(row.labelKey));
        entry.setAttribute(u"assignedApplicationViewId", CGlobalUtilities::ULongToString(row.view));
        parents.resize(row.level);
        parents.push_back(entry);
    }
    return layout.xml();
}
