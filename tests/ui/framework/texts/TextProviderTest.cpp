#include "ui/framework/texts/TextProvider.h"

#include "tests/support/ui/ScriptedDtm.h"

#include <gtest/gtest.h>

namespace {
TEST(TextProvider, PrefersTheDtmsTextThenTheBuiltInOneThenShowsTheKey) {
    CTextProvider texts;
    EXPECT_EQ(texts.GetText(u"KEY"), u"##KEY");
    EXPECT_EQ(texts.GetTextById(TextId::ButtonDisabled), u"This button is currently disabled!");

    const auto dtm = MakeObject<ScriptedDtm>();
    dtm->texts = {{u"KEY", u"Text"}, {u"UI_TEXT_27", u"Gesperrt"}};
    texts.SetBaseServices(dtm);
    EXPECT_EQ(texts.GetText(u"KEY"), u"Text");
    EXPECT_EQ(texts.GetTextById(TextId::ButtonDisabled), u"Gesperrt");
    EXPECT_EQ(texts.GetTextById(TextId::DirectMode), u"Direct mode");
    EXPECT_EQ(texts.GetTextById(TextId{12}), u"##UI_TEXT_12");
    EXPECT_EQ(texts.Translate(u"KEY"), u"Text");
    EXPECT_EQ(texts.Translate(u"A name"), u"A name");

    dtm->result = E_FAIL;
    EXPECT_EQ(texts.GetText(u"KEY"), u"##KEY");
    EXPECT_EQ(texts.GetTextById(TextId::ButtonDisabled), u"This button is currently disabled!");
}

TEST(TextProvider, TheAlternativeServicesComeFirst) {
    struct Alternative : ComObject<IAltBaseServices> {
        HRESULT GetText(BSTR, BSTR* text) override {
            *text = SysAllocString(u"Other");
            return S_OK;
        }
        HRESULT GetDTMInfo(BSTR*) override { return E_NOTIMPL; }
    };
    CTextProvider texts;
    texts.SetBaseServices(MakeObject<ScriptedDtm>());
    texts.SetAltServices(MakeObject<Alternative>());
    EXPECT_EQ(texts.GetText(u"KEY"), u"Other");
}
} // namespace
