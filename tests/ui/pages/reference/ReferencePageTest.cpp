/*
 * Checks which address a click on a link hands to the desktop. The tests put their own entries
 * into the text table, click, and read the list of opened addresses.
 */
#include "ui/pages/reference/ReferencePage.h"

#include "tests/ui/pages/SinglePage.h"

using namespace testing;

namespace {

struct ReferencePage : SinglePage<CReferencePage> {
    /// What the click handed to the desktop; empty for nothing.
    std::u16string Follow(std::u16string_view link) {
        // A refused click leaves earlier addresses in the list, so back() alone would report an
        // old one. The count tells them apart.
        const size_t before = desktop.OpenedAddresses().size();
        User::Click(Find(link));
        return desktop.OpenedAddresses().size() > before ? desktop.OpenedAddresses().back() : u"";
    }
};

TEST_F(ReferencePage, AsShippedItHasAllTextsAndNoLinkLeadsAnywhere) {
    Show();
    SavePicture("reference");
    // A key without a text shows up as "##" and the key.
    for (const std::u16string& text : User::VisibleTexts(page->Handle()))
        EXPECT_THAT(ToUtf8(text), Not(HasSubstr("##")));
    for (HWND item : User::Children(page->Handle(), WindowClass::Static))
        User::Click(item);
    EXPECT_THAT(desktop.OpenedAddresses(), IsEmpty());
}

TEST_F(ReferencePage, TheModelCodeChoosesTheDocuments) {
    ownTexts = {{u"URL_PARTSLIST_LABEL_RTN42", u"https://example.org/n42"},
                {u"URL_PARTSLIST_LABEL_DEFAULT", u"https://example.org/any"},
                {u"URL_DIMPRINT_LABEL_RTM", u"https://example.org/m"},
                {u"URL_DIMPRINT_LABEL_RTN", u"https://example.org/n"}};
    Show();
    // RTN42-D22 finds the entry for RTN42. RTN4 has none, so its parts list comes from DEFAULT,
    // yet it still gets the RTN print. An empty code gets DEFAULT and the RTM print.
    for (const auto& [model, parts, print] :
         {std::tuple{u"RTN42-D22", u"/n42", u"/n"}, {u"RTN4", u"/any", u"/n"}, {u"", u"/any", u"/m"}}) {
        page->SetModelCode(model);
        EXPECT_TRUE(Follow(u"Parts List").ends_with(parts)) << ToUtf8(model);
        EXPECT_TRUE(Follow(u"Dimensional Print").ends_with(print)) << ToUtf8(model);
    }
}

TEST_F(ReferencePage, OpensOnlyWebAndMailAddressesAndOnlyWithPrivateDialogs) {
    Show();
    for (const auto* refused : {u"file:///etc/passwd", u"/bin/sh", u"--help", u"##URL", u"javascript:f()"}) {
        ownTexts[u"URL_DTM_MANUAL"] = refused;
        EXPECT_EQ(Follow(u"DTM Manual"), u"");
    }
    // Changed after Show, so the click has to use the present text.
    ownTexts[u"URL_EMAIL_LABEL"] = u"service@example.org";
    EXPECT_EQ(Follow(u"Write to us"), u"mailto:service@example.org");
    // The same link has just worked, so only this setting can stop it.
    controller.SetPrivateDialogEnabled(false);
    EXPECT_EQ(Follow(u"Write to us"), u"");
}

} // namespace
