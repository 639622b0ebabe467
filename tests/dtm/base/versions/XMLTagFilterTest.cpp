#include "dtm/base/versions/XMLTagFilter_1_2.h"
#include "dtm/base/versions/XMLTagFilter_1_2_1.h"
#include "platform/text/Utf.h"
#include "tests/support/DtmStatusDouble.h"
#include "tests/support/ProcessLog.h"
#include "tests/support/XmlTesting.h"

#include <gmock/gmock.h>

#include <string>

using testing::HasSubstr;
using testing::Not;

namespace {

using Filter = std::u16string (CXMLTagFilterBase::*)(std::u16string_view) const;

/// Both as the DTM writes its documents, with the prefixes declared on the root.
std::u16string Document(std::u16string_view schema, std::u16string_view content) {
    std::u16string text = u"<FDT xmlns=\"x-schema:";
    text.append(schema).append(u"Schema.xml\" xmlns:fdt=\"x-schema:FDTDataTypesSchema.xml\" "
                               u"xmlns:appId=\"x-schema:FDTApplicationIdSchema.xml\"");
    return text.append(content).append(u"</FDT>");
}

class XMLTagFilter : public testing::Test {
protected:
    void Expect(Filter filter, std::u16string_view schema, std::u16string_view given,
                std::u16string_view expected) {
        const std::u16string text = Document(schema, given);
        EXPECT_EQ(ToUtf8(Loaded((CXMLTagFilter_1_2(m_status).*filter)(text)).xml()),
                  ToUtf8(Loaded(Document(schema, expected)).xml()));
        EXPECT_EQ((CXMLTagFilter_1_2_1().*filter)(text), text);
    }

    DtmStatusDouble m_status;
};

TEST_F(XMLTagFilter, RemovesNewerContentFromParameters) {
    const ProcessLog log;
    Expect(&CXMLTagFilterBase::FilterParameterDocument, u"DTMParameter",
           uR"( fdt:storageState="persistent" fdt:modifiedInDevice="0"><fdt:DtmDeviceType/><DtmDevice>
               <fdt:ChannelReference idref="a"><fdt:ChannelInformation/></fdt:ChannelReference>
               <BusInformation fdt:busCategory="b"><fdt:BusRedundancy/><SlaveAddress slaveAddress="1"/><UserDefinedBus/></BusInformation>
               <BusInformation/>
               <fdt:LowerRange><fdt:NumberData number="1"/></fdt:LowerRange><fdt:UpperRange><fdt:TimeData/></fdt:UpperRange>
               <fdt:LowerRawValue/><fdt:SemanticInformation/></DtmDevice>)",
           uR"( fdt:storageState="persistent"><fdt:DtmDeviceType/><DtmDevice>
               <fdt:ChannelReference idref="a"/>
               <BusInformation><SlaveAddress slaveAddress="1"/></BusInformation>
               <fdt:LowerRange><fdt:NumberData number="1"/></fdt:LowerRange><fdt:UpperRange/></DtmDevice>)");
    EXPECT_THAT(log.Text(), HasSubstr("Level: 2, PT-1\n"));
    EXPECT_THAT(log.Text(), HasSubstr("\nRemoved element \"BusInformation\" from ParameterDocument\n"));
    EXPECT_THAT(log.Text(),
                HasSubstr("\nRemoved attribute \"fdt:busCategory\" from node \"BusInformation\" in "
                          "ParameterDocument\n"));
    EXPECT_THAT(log.Text(), Not(HasSubstr("dtmDevTypeID"))) << "What was not there was not removed";
    EXPECT_THAT(log.Text(), Not(HasSubstr("Level: 1")));
}

TEST_F(XMLTagFilter, RemovesNewerContentFromDeviceTypes) {
    const struct {
        std::u16string_view given, expected;
    } cases[] = {
        {uR"(<fdt:DtmDeviceType deviceTypeId="1" dtmDevTypeID="a" dtmDevTypeIDVersion="1" deviceTypeInformationPath="p" classificationId="controlValve">
               <fdt:VersionInformation name="n"/><fdt:BusCategories><fdt:BusCategory busCategory="b"><fdt:PhysicalLayer/></fdt:BusCategory></fdt:BusCategories>
               <fdt:DtmDocuments/><fdt:DeviceBitmap/><fdt:DeviceBitmap/><fdt:ClassificationIds/><fdt:DataSetFormats/><fdt:DeviceTypeVariant/></fdt:DtmDeviceType>)",
         uR"(<fdt:DtmDeviceType deviceTypeId="1"><fdt:VersionInformation name="n"/>
               <fdt:BusCategories><fdt:BusCategory busCategory="b"/></fdt:BusCategories></fdt:DtmDeviceType>)"},
        {uR"(<fdt:DtmDeviceType classificationId="pressure"><fdt:DeviceIcon path="A" deviceGraphicState="oem"/><fdt:DeviceIcon path="B"/><fdt:DeviceIcon path="C"/></fdt:DtmDeviceType>)",
         uR"(<fdt:DtmDeviceType classificationId="pressure"><fdt:DeviceIcon path="B"/></fdt:DtmDeviceType>)"},
        {uR"(<fdt:DtmDeviceType><fdt:DeviceIcon path="A" deviceGraphicState="oem"/><fdt:DeviceIcon path="C" deviceGraphicState="device"/></fdt:DtmDeviceType>)",
         uR"(<fdt:DtmDeviceType><fdt:DeviceIcon path="A"/></fdt:DtmDeviceType>)"},
    };
    for (const auto& [given, expected] : cases)
        Expect(&CXMLTagFilterBase::FilterInformationDocument, u"DTMInformation",
               std::u16string(uR"(><DtmInfo><FDTVersion major="1" minor="2" release="1" build="0"/>)")
                   .append(u"<DtmSchemaPaths/><DtmDeviceTypes>")
                   .append(given)
                   .append(u"</DtmDeviceTypes></DtmInfo>"),
               std::u16string(uR"(><DtmInfo><FDTVersion major="1" minor="2"/><DtmDeviceTypes>)")
                   .append(expected)
                   .append(u"</DtmDeviceTypes></DtmInfo>"));
}

TEST_F(XMLTagFilter, StandardFunctionsOfNewApplicationsBecomeOrdinaryOnes) {
    const ProcessLog log;
    Expect(&CXMLTagFilterBase::FilterFunctionsDocument, u"DTMFunctions",
           uR"( defaultFunctionId="1"><Functions label="" moduleId="m">
               <StandardFunction functionId="2" printableStandardFunction="0"><Status/><appId:ApplicationId applicationId="fdtOfflineParameterize"/></StandardFunction>
               <StandardFunction functionId="4" printableStandardFunction="1"><Status/><appId:ApplicationId applicationId="fdtIdentify"/></StandardFunction>
               <Function label="f"><appId:FDTApplicationIds><appId:ApplicationId applicationId="fdtCalibration"/><appId:ApplicationId applicationId="fdtForce"/></appId:FDTApplicationIds></Function>
             </Functions>
             <StandardFunctions><appId:ApplicationId applicationId="fdtCalibration"/>
               <StandardFunctions><appId:ApplicationId applicationId="fdtMainOperation"/>
                 <StandardFunction functionId="5"><appId:ApplicationId applicationId="fdtNetworkManagement"/></StandardFunction></StandardFunctions>
             </StandardFunctions>)",
           uR"(><Functions label="">
               <StandardFunction functionId="2" printableStandardFunction="0"><Status/><appId:ApplicationId applicationId="fdtOfflineParameterize"/></StandardFunction>
               <Function functionId="4" label="fdtIdentify" printable="1"><Status/></Function>
               <Function label="f"><appId:FDTApplicationIds><appId:ApplicationId applicationId="fdtForce"/></appId:FDTApplicationIds></Function>
             </Functions>
             <Functions label="fdtCalibration"><Functions label="fdtMainOperation"><Function functionId="5" label="fdtNetworkManagement"/></Functions></Functions>)");
    EXPECT_THAT(log.Text(),
                HasSubstr("Replaced element \"StandardFunction\" with \"Function\" from FunctionsDocument"));
    EXPECT_THAT(log.Text(), Not(HasSubstr("Level: 1")));
}

TEST_F(XMLTagFilter, GoesOnAfterWhatIsMissing) {
    const ProcessLog log;
    Expect(&CXMLTagFilterBase::FilterInformationDocument, u"DTMInformation",
           u"><DtmSchemaPaths/><DtmDeviceTypes><fdt:DtmDeviceType dtmDevTypeID=\"a\"/></DtmDeviceTypes>",
           u"><DtmDeviceTypes><fdt:DtmDeviceType/></DtmDeviceTypes>");
    EXPECT_THAT(log.Text(), HasSubstr("Level: 1, PT-1\nCXMLUtilities::RemoveXMLAttribute"));

    const std::u16string broken = u"<FDT><DtmSchemaPaths/>";
    EXPECT_EQ(CXMLTagFilter_1_2(m_status).FilterInformationDocument(broken), broken);
    EXPECT_THAT(log.Text(), HasSubstr("Invalid XML format"));
}

} // namespace
