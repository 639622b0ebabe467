#include "tests/ui/framework/controls/ControlFixture.h"
#include "ui/framework/layouts/LayoutManagerFactory.h"

namespace {
struct Box final : ILayoutItem {
    Box(LONG width, LONG height)
        : size{width, height} {}

    Box InGroup(int32_t group) {
        SetGroupType(group);
        return *this;
    }
    Box OnTheRight() {
        SetColumn(1);
        return *this;
    }
    Box InTheSameRow() {
        SetNewRow(false);
        return *this;
    }
    Box At(POINT point) {
        position = point;
        return *this;
    }

    SIZE GetSize() const override { return size; }
    POINT GetPosition() const override { return position; }
    void SetPosition(POINT point) override { position = point; }

    SIZE size;
    POINT position;
};

class LayoutManagers : public ControlFixture {
protected:
    /// The position of each box, then the content size.
    std::string Arrange(std::u16string_view name, std::vector<Box> boxes,
                        VerticalDivider divider = VerticalDivider::None) {
        const auto manager = CLayoutManagerFactory::CreateLayoutManager(name, &view, divider);
        manager->AddItem(nullptr);
        for (Box& box : boxes)
            manager->AddItem(&box);
        manager->Arrange();

        std::ostringstream result;
        for (const Box& box : boxes)
            result << box.position.x << ',' << box.position.y << ' ';
        result << view.contentSize.cx << 'x' << view.contentSize.cy;
        return result.str();
    }
};

TEST_F(LayoutManagers, ASingleColumnPutsNeighboursOfOneGroupSideBySide) {
    const auto name = u"SingleColumnLayout";
    EXPECT_EQ(Arrange(name, {}), "22x8");
    EXPECT_EQ(Arrange(name, {Box(100, 24), Box(80, 20).InGroup(5), Box(60, 20).InGroup(5)}),
              "22,20 22,52 124,52 184x72");
    EXPECT_EQ(
        Arrange(name, {Box(10, 10).InGroup(5), Box(10, 10), Box(10, 10).InGroup(5), Box(30, 10).InGroup(7)}),
        "22,20 22,38 22,56 22,74 52x84");
}

TEST_F(LayoutManagers, TwoColumnsLineUpAtEachNewRow) {
    const auto name = u"DoubleColumnLayout";
    EXPECT_EQ(Arrange(name, {}), "22x8");
    EXPECT_EQ(Arrange(name, {Box(50, 10), Box(50, 10), Box(20, 10).OnTheRight()}),
              "22,20 22,38 160,56 210x74");
    EXPECT_TRUE(User::Children(view.Handle()).empty());

    EXPECT_EQ(Arrange(name, {Box(150, 24), Box(100, 24).OnTheRight().InTheSameRow(), Box(150, 24)},
                      VerticalDivider::Drawn),
              "22,20 260,20 22,52 410x84");
    EXPECT_EQ(RectInView(User::Children(view.Handle()).at(0)), (RECT{216, 20, 217, 84}));
}

TEST_F(LayoutManagers, TheDummyLayoutOnlyMeasures) {
    EXPECT_EQ(Arrange(u"DummyLayout", {Box(50, 20).At({10, 10}), Box(30, 10).At({100, 40})}),
              "10,10 100,40 130x50");
}

TEST_F(LayoutManagers, OnlyExactNamesAreKnown) {
    for (const auto* name : {u"singleColumnLayout", u"Dummy", u""})
        EXPECT_FALSE(CLayoutManagerFactory::CreateLayoutManager(name, &view, VerticalDivider::None));
}
} // namespace
