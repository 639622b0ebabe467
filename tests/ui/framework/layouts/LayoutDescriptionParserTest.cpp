#include "platform/windows/controls/ScrollView.h"
#include "tests/ui/framework/FrameFixture.h"

namespace {

struct LayoutParser : InitializedFrame {
    /// "a3(b4,c5)": labels with view ids, children in parentheses.
    std::string Shape(HTREEITEM first) const {
        const CTreeViewCtrl tree(Tree());
        std::string shape;
        for (HTREEITEM item = first; item; item = tree.GetNextSiblingItem(item)) {
            shape += (item == first ? "" : ",") + ToUtf8(tree.GetItemText(item)) +
                     std::to_string(control.Controller().GetNavigationArea()->GetEntry(item)->viewId);
            if (const HTREEITEM child = tree.GetChildItem(item))
                shape += '(' + Shape(child) + ')';
        }
        return shape;
    }
    std::string Shape() const { return Shape(CTreeViewCtrl(Tree()).GetRootItem()); }
    LONG FirstLabelWidth(int32_t viewId) const {
        return GetWindowRect(User::Children(ViewWindow(viewId)).at(0)).Width();
    }
};

TEST_F(LayoutParser, BuildsTheTreeAndComesBackToTheSelectedView) {
    const std::u16string entries =
        u"<Entry label='a' assignedApplicationViewId='3'><Entry label='b' assignedApplicationViewId='4x'>"
        u"<Entry label='c'/></Entry></Entry><Entry label='d' assignedApplicationViewId='4'/>";
    Parse(entries, ViewWithField(3) + ViewWithField(4));
    EXPECT_EQ(Shape(), "a3(b4(c0)),d4");
    EXPECT_EQ(Events(), Lines{"activated 3"});

    control.Controller().GetNavigationArea()->SelectView(4);
    const HWND oldView = ViewWindow(4);
    Parse(entries, ViewWithField(4));
    EXPECT_EQ(Events(), (Lines{"activated 4", "activated 4"}));
    EXPECT_FALSE(IsWindow(oldView));
    EXPECT_TRUE(IsWindowVisible(ViewWindow(4)));

    Parse(u"", ViewWithField(5));
    Parse(u"<Entry>", ViewWithField(6));
    EXPECT_EQ(Shape(), "a3(b4(c0)),d4");
    EXPECT_FALSE(control.Controller().FindView(6));
    Parse(u"<Entry label='e' assignedApplicationViewId='3'/>", u"");
    EXPECT_EQ(Events(), Lines{});

    control.Controller().ParseLayout(u"<NavigationArea hide='true'/>");
    EXPECT_TRUE(IsWindowVisible(Tree()));
    control.Controller().ParseLayout(u"<NavigationArea hide='1'/>");
    EXPECT_FALSE(IsWindowVisible(Tree()));
}

TEST_F(LayoutParser, AnAutomaticLabelWidthStaysWithItsView) {
    const std::u16string fields =
        u"<FdtTextControl label='Tag'/><!-- --><Unknown/><FdtTextControl label='PV URV'/>";
    Parse(u"", u"<GenericView viewId='1' autoSizeLables='true'>" + fields + u"</GenericView>");
    EXPECT_EQ(FirstLabelWidth(1), GetTextExtent(u"PV URV").cx);

    for (const auto* broken :
         {u"<GenericView viewId='3' autoSizeLables='yes'/>",
          u"<GenericView viewId='3' autoSizeLables='1'><FdtTextControl groupType='x'/></GenericView>"}) {
        EXPECT_ANY_THROW(Parse(u"", ViewWithField(2) + broken));
        EXPECT_EQ(FirstLabelWidth(2), 160);
        EXPECT_EQ(User::Children(control.Area(WindowClass::Splitter), WindowClass::Window).size(), 2U);
    }
}

TEST_F(LayoutParser, ChoosesLayoutAndDivider) {
    struct Case {
        std::u16string attributes;
        size_t windows;
        SIZE content;
    };
    const std::u16string columns = u"layoutManager='DoubleColumnLayout' ";
    for (const auto& [attributes, windows, content] : {
             Case{u"", 1, {400, 20}},
             Case{u"layoutManager='dummylayout'", 1, {0, 0}},
             Case{columns, 1, {910, 48}},
             Case{columns + u"verticalDivider='2'", 2, {910, 48}},
             Case{columns + u"verticalDivider=''", 2, {910, 48}},
         }) {
        SCOPED_TRACE(ToUtf8(attributes));
        Parse(u"", u"<GenericView " + attributes + u"><FdtCaptionControl/></GenericView>");
        EXPECT_EQ(User::Children(ViewWindow(0)).size(), windows);
        EXPECT_EQ(CScrollView(ViewWindow(0)).GetContentSize(), content);
    }
}

} // namespace
