#include "dtm/DeviceModel/datasets/AdaptToValues.h"
#include "dtm/DeviceModel/datasets/UpdaterBase.h"
#include "dtm/DeviceModel/parameters/NumericParameter.h"
#include "dtm/base/BaseException.h"
#include "tests/support/DataSetFixture.h"
#include "tests/support/Notified.h"

#include <functional>
#include <stdexcept>

namespace {
using Ids = std::vector<int32_t>;
using Lines = std::vector<std::string>;

class TestUpdater final : public CUpdaterBase {
public:
    TestUpdater(IVirtualMemory& dataSet, std::function<void()> run)
        : CUpdaterBase(dataSet, nullptr)
        , m_run(std::move(run)) {}

    void AfterValueChanged() override { m_run(); }
    void AfterRawValueStored() override { m_run(); }

private:
    std::function<void()> m_run;
};

class VirtualMemoryTest : public DataSetFixture {
protected:
    VirtualMemoryTest() {
        for (const int32_t id : {7, 3, 5})
            factory.CreateNumericParameter(id, u"", ValueType::UInt8);
        factory.CreateHARTIndexArray(1, u"");
    }

    CPrimitiveParameter& At(int32_t id) { return dataSet.GetPrimitiveParameter(id); }
    void AddUpdater(int32_t id, std::function<void()> run) {
        At(id).AddUpdater(std::make_unique<TestUpdater>(dataSet, std::move(run)));
    }
    void Receive(int32_t id, uint8_t value) { dataSet.SetRawValue(id, &value); }
};
} // namespace

TEST_F(VirtualMemoryTest, NotifiesOfUpdatersThenOfTheChangedValueThenOfItsDependents) {
    AddUpdater(3, [] {});
    AddUpdater(7, [this] { At(3).GetValueWrapper().SetUInt8(1); });
    At(7).AddDependentParameter(At(5));
    At(7).AddDependentParameter(At(3));
    Receive(7, 1);
    EXPECT_EQ(
        userInterface.notifications,
        (Lines{Describe(UpdatersRan, "3 -> Online"), Describe(ParameterReceived, "7 -> Online"),
               Describe(ParameterReceived, "5 -> Online"), Describe(ParameterReceived, "3 -> Online")}));

    Receive(7, 1);
    At(5).GetValueWrapper().SetUInt8(1);
    EXPECT_EQ(userInterface.notifications.size(), 4U);
}

TEST_F(VirtualMemoryTest, AdaptToValuesKeepsTheValuesWhateverUpdatersWrite) {
    dataSet.CreateEditBuffer();
    Receive(7, 5);
    At(3).GetValueWrapper().SetUInt8(1);
    AddUpdater(5, [this] {
        At(3).SetVisible(false);
        At(7).GetValueWrapper().SetUInt8(0);
        throw std::runtime_error("No such unit");
    });
    EXPECT_THROW(AdaptToValues(dataSet), CBaseException);
    EXPECT_FALSE(At(3).IsVisible());
    EXPECT_EQ(MainBytes(), u"050000");
    EXPECT_EQ(EditBytes(), u"050100");
}

TEST_F(VirtualMemoryTest, ListsPrimitiveParametersByAscendingId) {
    AddUpdater(5, [] {});
    At(5).SetAccessMode(AccessMode::WriteOnly);
    EXPECT_EQ(dataSet.GetReadableParameterIds(), (Ids{3, 7}));
    EXPECT_EQ(dataSet.GetParameterIdsWithUpdaters(), Ids{5});

    CVirtualMemory other(services, u"OfflineParameters", DataSetKind::Offline);
    for (const int32_t id : {7, 5, 3})
        CParameterFactory(other).CreateNumericParameter(id, u"", ValueType::UInt8);
    Receive(7, 1);
    EXPECT_EQ(dataSet.GetDifferingParameterIds(other), Ids{7});
}

TEST_F(VirtualMemoryTest, EditsWaitUntilTheyAreAppliedOrDiscarded) {
    EXPECT_FALSE(dataSet.ResetEditBuffer());
    EXPECT_FALSE(dataSet.ApplyEditBuffer());
    dataSet.CreateEditBuffer();
    EXPECT_FALSE(dataSet.ApplyEditBuffer());
    EXPECT_FALSE(dataSet.IsModified());

    At(3).GetValueWrapper().SetUInt8(1);
    EXPECT_EQ(dataSet.GetEditedParameterIds(), Ids{3});
    EXPECT_EQ(MainBytes(), u"000000");
    EXPECT_TRUE(dataSet.ResetEditBuffer());
    EXPECT_FALSE(dataSet.EditBufferDiffers());

    At(3).GetValueWrapper().SetUInt8(2);
    EXPECT_TRUE(dataSet.ApplyEditBuffer());
    EXPECT_EQ(MainBytes(), u"000200");
    EXPECT_TRUE(dataSet.IsModified());
    EXPECT_EQ(dataSet.GetEditedParameterIds(), Ids{});
    dataSet.ResetModified();
    EXPECT_FALSE(dataSet.IsModified());
}

TEST_F(VirtualMemoryTest, RefusesABufferOfAnotherLayout) {
    CBinaryBuffer stored;
    stored.SetFromHexString(u"0102");
    EXPECT_THROW(dataSet.CopyBufferFrom(stored), std::length_error);
    EXPECT_EQ(MainBytes(), u"000000");
    stored.AppendZeros(1);
    dataSet.CopyBufferFrom(stored);
    EXPECT_EQ(MainBytes(), u"010200");
}

TEST_F(VirtualMemoryTest, SaysWhatIsWrongWithAnId) {
    EXPECT_EQ(dataSet.GetParameter(99), nullptr);
    EXPECT_THROW(At(99), std::runtime_error);
    EXPECT_THROW(At(1), std::runtime_error);
    EXPECT_EQ(services.log, (Lines{"0 Access violation!|##PARAMETER_ID_NOT_FOUND",
                                   "0 Access violation!|##PARAMETER_ID_NOT_FOUND", "0 Type violation!|"}));
    EXPECT_EQ(dataSet.GetParameterByIndex(2), nullptr);
    EXPECT_THROW(dataSet.GetParameterByIndex(4), std::runtime_error);
}

TEST_F(VirtualMemoryTest, ALaterParameterReplacesTheOneWithItsId) {
    const auto* second = factory.CreateNumericParameter(3, u"", ValueType::UInt16);
    EXPECT_EQ(dataSet.GetParameter(3), second);
    EXPECT_EQ(services.log, Lines{"0 Access violation!|##PARAMETER_ID_DUPLICATE"});
}
