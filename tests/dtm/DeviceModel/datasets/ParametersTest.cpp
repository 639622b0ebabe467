#include "dtm/DeviceModel/datasets/Parameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "tests/support/DataSetFixture.h"

namespace {
class ParametersTest : public DataSetFixture {
protected:
    ParametersTest() {
        container.AddDataSet(dataSet, OnlineDataSet);
        container.AddDataSet(offline, OfflineDataSet);
    }

    CVirtualMemory offline{services, u"OfflineParameters", DataSetKind::Offline};
    CParameters container;
};
} // namespace

TEST_F(ParametersTest, OneDataSetIsCurrent) {
    EXPECT_EQ(container.GetCurrentDataSet(), nullptr);
    EXPECT_THROW(container.GetCurrentDataSetId(), std::invalid_argument);
    container.SelectDataSet(OfflineDataSet);
    EXPECT_THROW(container.SelectDataSet(3), std::invalid_argument);
    EXPECT_EQ(container.GetCurrentDataSet(), &offline);
    container.SelectDataSetByName(dataSet);
    EXPECT_EQ(container.GetCurrentDataSetId(), OnlineDataSet);
}

TEST_F(ParametersTest, AnIdIsTakenOnce) {
    CVirtualMemory other(services, u"Other", DataSetKind::Offline);
    EXPECT_FALSE(container.AddDataSet(other, OfflineDataSet));
    EXPECT_EQ(&container.GetDataSet(OfflineDataSet), &offline);
    EXPECT_EQ(other.GetCriticalSection(), nullptr);
    EXPECT_EQ(offline.GetCriticalSection(), &container.GetCriticalSection());
}

TEST_F(ParametersTest, KnowsWhichDataSetWasModified) {
    CParameterFactory(offline).CreateNumericParameter(1, u"", ValueType::UInt8);
    offline.CreateEditBuffer();
    offline.GetPrimitiveParameter(1).GetValueWrapper().SetUInt8(1);
    offline.ApplyEditBuffer();
    EXPECT_TRUE(container.IsDataSetModified(OfflineDataSet));
    EXPECT_FALSE(container.IsDataSetModified(OnlineDataSet));
    EXPECT_THROW(container.IsDataSetModified(3), std::invalid_argument);
}
