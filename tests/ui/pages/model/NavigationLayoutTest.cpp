#include "ui/pages/model/NavigationLayout.h"

#include "tests/support/XmlTesting.h"
#include "ui/framework/texts/ITextResource.h"

#include <gtest/gtest.h>

namespace {

struct KeysAsTexts : ITextResource {
    std::u16string GetText(std::u16string_view key) const override { return std::u16string(key); }
    std::u16string GetTextById(TextId /*id*/) const override { return {}; }
};

TEST(NavigationLayout, NestsByLevelAndKeepsLabelsThatLookLikeMarkup) {
    constexpr NavigationRow rows[] = {{1, u"Réglages", View::General},
                                      {2, u"Sortie", View::AnalogOutput},
                                      {3, u"Seuil d'alarme <\"haut\"> & bas", View::OutputAlarm},
                                      {1, u"Rapport", View::ConfigurationReport}};
    const IXMLDOMDocument2 layout = Loaded(BuildNavigationLayout(rows, KeysAsTexts()));

    EXPECT_EQ(layout.selectNodes(u"//NavigationArea/Entry").size(), 2U);
    const IXMLDOMNode innermost = layout.selectSingleNode(u"//NavigationArea/Entry/Entry/Entry");
    EXPECT_EQ(innermost.getAttribute(u"label"), rows[2].labelKey);
    EXPECT_EQ(innermost.getAttribute(u"assignedApplicationViewId"), u"7");
}

} // namespace
