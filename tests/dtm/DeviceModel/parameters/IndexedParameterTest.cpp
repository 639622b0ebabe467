#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/DeviceModel/parameters/HARTIndexArray.h"
#include "dtm/DeviceModel/parameters/StandardCollectionParameter.h"
#include "dtm/base/BaseException.h"
#include "tests/support/DataSetFixture.h"

namespace {
/// An array whose element 1 is a measure and whose element 2 is the measure's member that the selector names.
class IndexedParameterTest : public DataSetFixture {
protected:
    enum Id : int32_t { Pressure = 1, Unit = 2, Selector = 3, Measure = 10, Array = 20 };

    IndexedParameterTest() {
        factory.CreateNumericParameter(Pressure, u"pressure", ValueType::Float);
        factory.CreateEnumParameter(Unit, u"unit", ValueType::Enum8);
        factory.CreateIndexParameter(Selector, u"selector", 1);
        factory.CreateStandardCollectionParameter(Measure, u"measure")->SetMembers(Members);
        array.AddElement({.index = 0, .parameterId = Pressure});
        array.AddElement({.index = 1, .parameterId = Measure});
        array.AddElement({.index = 2, .parameterId = Measure, .specification = {Selector, true}});
        Select(1);
    }

    void Select(uint8_t member) {
        dataSet.GetPrimitiveParameter(Selector).GetValueWrapper().SetUInt8(member);
    }

    int32_t Resolve(int32_t id, std::vector<CIndexSpecification> path) {
        return ResolveIndexedParameter(id, dataSet, path)->GetParameterId();
    }

    static constexpr CCollectionMember Members[] = {{0, Unit}, {1, Pressure}};
    CHARTIndexArray& array = *factory.CreateHARTIndexArray(Array, u"array");
};
} // namespace

TEST_F(IndexedParameterTest, FollowsThePathThroughArraysAndCollections) {
    EXPECT_EQ(Resolve(Pressure, {{5}}), Pressure);
    EXPECT_EQ(Resolve(Array, {}), Array);
    EXPECT_EQ(Resolve(Array, {{0}}), Pressure);
    EXPECT_EQ(Resolve(Array, {{1}}), Measure);
    EXPECT_EQ(Resolve(Array, {{1}, {0}}), Unit);
    EXPECT_EQ(Resolve(Array, {{1}, {Selector, true}}), Pressure);
    EXPECT_EQ(Resolve(Array, {{2}}), Pressure);
    Select(0);
    EXPECT_EQ(Resolve(Array, {{2}}), Unit);
    EXPECT_EQ(ResolveIndexedParameter(99, dataSet, {}), nullptr);
}

TEST_F(IndexedParameterTest, SaysWhenThereIsNoSuchElement) {
    EXPECT_THROW(Resolve(Array, {{7}}), CBaseException);
    EXPECT_THROW(Resolve(Array, {{99, true}}), std::runtime_error);
    EXPECT_THROW(Resolve(Measure, {{7}}), std::runtime_error);
}

TEST_F(IndexedParameterTest, TakesEachNumberOnce) {
    EXPECT_THROW(array.AddElement({.index = 0, .parameterId = Unit}), std::runtime_error);
    EXPECT_THROW(array.AddElement({.index = 5, .parameterId = 99}), std::runtime_error);
    EXPECT_EQ(array.GetElementCount(), 3U);

    CStandardCollectionParameter& collection = *factory.CreateStandardCollectionParameter(11, u"");
    collection.AddMember({0, Unit});
    EXPECT_THROW(collection.AddMember({0, Pressure}), std::runtime_error);
    EXPECT_EQ(&collection.GetElement(0), dataSet.GetParameter(Unit));
}

TEST_F(IndexedParameterTest, HasNoValueOfItsOwn) {
    EXPECT_EQ(array.GetRawSize(), 4U);
    EXPECT_THROW(array.GetValueWrapper(), std::runtime_error);
    EXPECT_THROW(array.GetRawData(), std::runtime_error);
    std::u16string error;
    EXPECT_THROW(array.SetFromEngineeringValue(u"1", error), std::runtime_error);
}
