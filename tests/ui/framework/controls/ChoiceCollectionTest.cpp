/*
 * Checks how a list of choices keeps its selection, which is found by tag and plays no part in
 * comparing two lists.
 */
#include "ui/framework/controls/ChoiceCollection.h"

#include <gtest/gtest.h>

namespace {
TEST(ChoiceCollection, ASelectionThatNamesNoChoiceIsTheEmptyOne) {
    CChoiceCollection choices;
    choices.Add({u"bar", u"7"});
    choices.Add({u"mbar", u"8"});
    const auto unselected = choices;

    EXPECT_EQ(choices.SelectByTag(u"8"), 1);
    EXPECT_EQ(choices.GetSelected().GetCaption(), u"mbar");
    EXPECT_TRUE(choices == unselected);

    auto cleared = choices;
    cleared.Clear();
    EXPECT_TRUE(cleared.GetSelected().IsEmpty());
    // An unknown tag returns -1 and drops the earlier selection.
    EXPECT_EQ(choices.SelectByTag(u"9"), -1);
    EXPECT_TRUE(choices.GetSelected().IsEmpty());
}
} // namespace
