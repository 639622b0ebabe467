#include "dtm/DtmSpecific/VatnorDeviceModel.h"

#include "dtm/DeviceModel/datasets/AdaptToValues.h"

#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/DeviceModel/export/IExportService.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "dtm/base/XMLLoader.h"
#include "tests/support/ProcessLog.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/ScriptedHartAccess.h"
#include "tests/support/XmlTesting.h"

#include <gmock/gmock.h>

using namespace Transmitter;

namespace {

struct VatnorDeviceModelTest : testing::Test {
    VatnorDeviceModelTest() {
        GetXMLLoader().AddSchemas(u".\\platform\\fdt\\schemas");
        model.Initialize(base, device, UIServiceVariant::MenuBuilder, nullptr, u"Offline", u"Online");
    }

    IXMLDOMDocument2 WriteVariables() {
        const IXMLDOMDocument2 document =
            Loaded(u"<FDT xmlns='x-schema:DTMParameterSchema.xml' "
                   u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml' fdt:storageState='persistent' "
                   u"fdt:dataSetState='default'><fdt:DtmDeviceType/><DtmDevice fdt:tag=''/></FDT>");
        model.GetExportService()->WriteExportedVariables(document);
        return document;
    }

    CPrimitiveParameter& Offline(int32_t id) {
        return model.GetParameters().GetDataSet(OfflineDataSet).GetPrimitiveParameter(id);
    }

    /// As a user who applies each value.
    void Set(int32_t id, std::u16string_view value) {
        std::u16string error;
        EXPECT_TRUE(Offline(id).SetFromEngineeringValue(value, error)) << ToUtf8(error);
        Offline(id).GetDataSet().GetBufferAdministration()->ApplyEditBuffer();
        AdaptToValues(Offline(id).GetDataSet());
    }

    const ProcessLog log;
    RecordingDTMBase base;
    ScriptedHartAccess device;
    CVatnorDeviceModel model;
};

TEST_F(VatnorDeviceModelTest, StartsWithoutAnErrorAndShowsItsValuesToTheFrame) {
    // The steps of the start-up log their failures and go on.
    EXPECT_THAT(log.Text(), testing::HasSubstr("Device Model is up and running!"));
    EXPECT_THAT(log.Text(), testing::Not(testing::HasSubstr("Level: 1")));

    const IXMLDOMDocument2 document = WriteVariables();
    const auto variables = document.selectNodes(u"//fdt:DtmVariable/@name");
    ASSERT_EQ(variables.size(), 39u);
    EXPECT_EQ(variables.front().text(), u"tag");
    EXPECT_EQ(variables.back().text(), u"device_status");
    EXPECT_EQ(document.selectNodes(u"//fdt:Ranges").size(), 23u) << "every exported number has limits";
    EXPECT_TRUE(GetXMLLoader().IsValid(u"variables", document.xml(), Validation::On));

    EXPECT_EQ(base.channelDocuments.size(), 10u) << "the four channels and what their commands carry";
    for (const std::u16string& channel : base.channelDocuments)
        EXPECT_TRUE(GetXMLLoader().IsValid(u"channel", channel, Validation::On));
}

TEST_F(VatnorDeviceModelTest, TakesAWholeConfigurationFromTheFrame) {
    constexpr std::u16string_view linear = u"0", squareRoot = u"240", mbar = u"8", cubicMetresPerHour = u"19";
    const auto check = [&](std::u16string_view function, std::u16string_view unit,
                           std::u16string_view range) {
        Set(primary_output_transfer_function, function);
        Set(primary_units, unit);
        Set(primary_upper_range_value, range);
        const float exactRange = Offline(primary_upper_range_value).GetValueWrapper().GetFloat();
        const std::u16string writtenUnit = Offline(varPVRangeUnits).GetEngineeringValue();
        const IXMLDOMDocument2 document = WriteVariables();
        for (IXMLDOMNode status : document.selectNodes(u"//fdt:StatusInformation"))
            status.setAttribute(u"writeAccess", u"1");

        model.GetExportService()->ReadExportedVariables(document);
        EXPECT_EQ(Offline(primary_upper_range_value).GetValueWrapper().GetFloat(), exactRange)
            << "unchanged, so not rounded to the text";

        Set(primary_output_transfer_function, function == linear ? squareRoot : linear);
        if (function == linear)
            Set(varPVRangeUnits, u"6");
        base.TakeTold();
        model.GetExportService()->ReadExportedVariables(document);
        EXPECT_EQ(Offline(primary_output_transfer_function).GetEngineeringValue(), function);
        EXPECT_EQ(Offline(primary_units).GetEngineeringValue(), unit);
        EXPECT_EQ(Offline(varPVRangeUnits).GetEngineeringValue(), writtenUnit);
        EXPECT_THAT(base.TakeTold("error"), testing::IsEmpty());
        EXPECT_EQ(WriteVariables().xml(), [&] {
            for (IXMLDOMNode status : document.selectNodes(u"//fdt:StatusInformation"))
                status.setAttribute(u"writeAccess", u"0");
            return document.xml();
        }());
    };
    check(linear, mbar, u"400.00003");
    check(linear, u"1", u"100"); // inH2O, which is also the substitute for a flow unit
    check(squareRoot, cubicMetresPerHour, u"300");
}

} // namespace
