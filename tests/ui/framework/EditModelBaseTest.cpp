/*
 * Checks the edit model base class without any window, between a recording controller and a
 * scripted DTM. What the model answers depends on both: the controller supplies user level and
 * lock, the DTM supplies texts, and both arrive through Init. Tests that need neither call the
 * model without Init. The last test sends events straight to the model and looks at its return
 * value and at the error left in the event.
 */
#include "ui/framework/EditModelBase.h"

#include "tests/support/ui/RecordingUIController.h"
#include "tests/support/ui/ScriptedDtm.h"
#include "ui/framework/events/BitEnumGetEvent.h"
#include "ui/framework/events/ComboBoxGetEvent.h"
#include "ui/framework/events/OptionGetEvent.h"
#include "ui/framework/events/TextDataGetEvent.h"

#include <gtest/gtest.h>

namespace {
struct EditModelBase : testing::Test {
    RecordingUIController controller;
    ComPtr<ScriptedDtm> dtm = MakeObject<ScriptedDtm>();

    void Init(CEditModelBase& model) {
        model.Init(&controller, nullptr, dtm->Unknown(), u"invoke", u"Prog.Id");
    }
};

// Before Init the model is not editable. Afterwards it needs the lock and a level other than
// "observer"; the comparison is case-sensitive, so "Observer" may still edit.
TEST_F(EditModelBase, EditingNeedsTheLockAndAUserWhoIsNoObserver) {
    CEditModelBase model;
    EXPECT_FALSE(model.IsEditable());
    Init(model);
    for (const auto& [level, locked, editable] : {std::tuple{u"maintenance", true, true},
                                                  {u"maintenance", false, false},
                                                  {u"observer", true, false},
                                                  {u"Observer", true, true}}) {
        controller.SetUserLevel(level);
        controller.SetEditAllowed(locked);
        EXPECT_EQ(model.IsEditable(), editable) << ToUtf8(level) << locked;
    }
}

TEST_F(EditModelBase, TextsComeFromTheDtmUntilItIsReleased) {
    dtm->texts[u"KEY"] = u"Text";
    CEditModelBase model;
    Init(model);
    EXPECT_EQ(model.GetText(u"KEY"), u"Text");
    model.Release();
    // Without a DTM the key itself comes back behind "##", not an empty text.
    EXPECT_EQ(model.GetText(u"KEY"), u"##KEY");
}

TEST_F(EditModelBase, FindsTheFunctionIdUnderAnyPrefix) {
    CEditModelBase model;
    // The attribute is matched by its namespace, so the prefixes f and func are equally good. An
    // id that is no number, a missing call and text that is no XML all give 0, and none of them
    // throws.
    for (const auto& [call, id] :
         {std::pair{u"<FDT xmlns:f='x-schema:DTMFunctionsSchema.xml'><Call f:functionId='12'/></FDT>", 12U},
          {u"<FDT xmlns:func='x-schema:DTMFunctionsSchema.xml'><Call func:functionId='x'/></FDT>", 0U},
          {u"<FDT/>", 0U},
          {u"no XML", 0U}}) {
        model.SetFunctionCall(call);
        EXPECT_EQ(model.GetFunctionId(), id) << ToUtf8(call);
    }
}

TEST_F(EditModelBase, AnEventReachesOnlyItsOwnHandlerAndCarriesTheAnswerBack) {
    struct Refusing : CEditModelBase {
        bool OnTextDataSet(CTextDataSetEvent& event) override {
            event.SetError(u"");
            return true;
        }
    } model;
    CTextDataSetEvent text({}, u"1", Input::Valid);
    CGenericSetEvent generic({}, u"1", Input::Valid);
    CTextDataGetEvent question({});

    EXPECT_TRUE(model.OnUIEvent(text));
    // An error counts even when its text is empty, so HasError cannot be derived from the length
    // of the text.
    EXPECT_TRUE(text.HasError());
    EXPECT_FALSE(model.OnUIEvent(generic));
    EXPECT_FALSE(generic.HasError());
    EXPECT_FALSE(model.OnUIEvent(question));
}
} // namespace
