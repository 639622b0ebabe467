/*
 * Pins down what a fresh pair of data sets contains and in which order its parameters are
 * transferred. The first test compares the online with the offline set, then checks initial values
 * and byte offsets of the offline one. The second sorts the download list by transfer order and
 * looks at the parameters that depend on the primary unit. Changed offsets would make data that
 * was stored earlier unreadable in the new layout.
 */
#include "dtm/DtmSpecific/ParameterInitializer.h"

#include "dtm/DtmSpecific/tables/TransferLists.h"
#include "tests/support/TransmitterDataSets.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace {

using namespace Transmitter;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(ParameterInitializerTest, BothDataSetsBeginWithTheSameValuesInTheStoredLayout) {
    const TransmitterDataSets data;
    EXPECT_THAT(data.commonServices.log, IsEmpty());
    EXPECT_EQ(data.online.GetLayoutSize(), 278u);
    EXPECT_THAT(data.online.GetDifferingParameterIds(data.offline), IsEmpty());

    const std::pair<ParameterId, std::u16string_view> values[] = {
        {tag, u"TAG     "},
        {primary_units, u"6"},
        {sensor_units, u"6"},
        {primary_upper_range_limit, u"1000.0000"},
        {primary_upper_range_value, u"7.0000"},
        {primary_lower_range_value, u"0.0000"},
        {manufacturer_id, u"20"},
        {request_preambles, u"2"},
        {transmitter_revision, u"3"},
        {descriptor, u"DISCRIPTOR      "},
        {date, u"2000-01-01"},
        {private_label_distributor, u"20"},
        {Trend_LeftXTo, u"20.00"},
    };
    for (const auto& [id, text] : values)
        EXPECT_EQ(data.offline.GetPrimitiveParameter(id).GetEngineeringValue(), text) << id;
    // These offsets are part of the stored format.
    EXPECT_EQ(data.offline.GetPrimitiveParameter(primary_units).GetValueWrapper().GetOffset(), 8u);
    EXPECT_EQ(data.offline.GetPrimitiveParameter(primary_upper_range_value).GetValueWrapper().GetOffset(),
              58u);
    // This one-byte value closes the layout: offset 277 plus one byte gives the 278 bytes expected
    // above.
    EXPECT_EQ(data.offline.GetPrimitiveParameter(analog_output_fixed3).GetValueWrapper().GetOffset(), 277u);
}

TEST(ParameterInitializerTest, DownloadsTakeTheParametersInTheOrderThatTheDeviceNeeds) {
    const TransmitterDataSets data;
    std::vector<int32_t> ids(std::begin(DownloadList), std::end(DownloadList));
    // Greater transfer orders go first. The sort has to be stable, because parameters with equal
    // order keep the sequence in which DownloadList names them.
    std::ranges::stable_sort(ids, std::ranges::greater{}, [&](int32_t id) {
        return data.offline.GetPrimitiveParameter(id).GetTransferOrder();
    });
    EXPECT_THAT(
        ids, ElementsAre(29, 12, 13, 15, 14, 16, 22, 4, 21, 19, 18, 17, 24, 23, 30, 31, 2, 71, 70, 69, 224));

    std::vector<int32_t> readAgain;
    for (const CPrimitiveParameter* parameter :
         data.offline.GetPrimitiveParameter(primary_units).GetDependentParameters())
        readAgain.push_back(parameter->GetParameterId());
    // The sequence counts here as well as the members, since ElementsAre compares position by
    // position.
    EXPECT_THAT(readAgain, ElementsAre(7, 17, 18, 6, 9, 10, 14, 15, 25));
}

} // namespace
