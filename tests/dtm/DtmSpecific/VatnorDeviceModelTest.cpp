#include "dtm/DtmSpecific/VatnorDeviceModel.h"

#include "dtm/DeviceModel/IExportService.h"
#include "tests/support/ProcessLog.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/ScriptedHartAccess.h"
#include "tests/support/XmlTesting.h"

#include <gmock/gmock.h>

namespace {

TEST(VatnorDeviceModelTest, StartsWithoutAnErrorAndShowsItsVariablesToTheFrame) {
    // The steps of the start-up log their failures and go on.
    const ProcessLog log;
    RecordingDTMBase base;
    ScriptedHartAccess device;
    CVatnorDeviceModel model;
    model.Initialize(base, device, UIServiceVariant::MenuBuilder, nullptr, u"Offline", u"Online");
    EXPECT_THAT(log.Text(), testing::HasSubstr("Device Model is up and running!"));
    EXPECT_THAT(log.Text(), testing::Not(testing::HasSubstr("Level: 1")));

    const IXMLDOMDocument2 document =
        Loaded(u"<FDT xmlns='x-schema:DTMParameterSchema.xml' "
               u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><DtmDevice/></FDT>");
    model.GetExportService()->WriteExportedVariables(document);
    const auto variables = document.selectNodes(u"//fdt:DtmVariable/@name");
    ASSERT_EQ(variables.size(), 39u);
    EXPECT_EQ(variables.front().text(), u"tag");
    EXPECT_EQ(variables.back().text(), u"device_status");
}

} // namespace
