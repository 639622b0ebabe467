// Valid and invalid examples of the documents that the frame and the DTM exchange.
#include "platform/files/Files.h"
#include "platform/text/Utf.h"
#include "platform/xml/SchemaCollection.h"
#include "tests/support/XmlTesting.h"

#include <gtest/gtest.h>
#include <memory>
#include <string>
#include <string_view>

namespace {

const IXMLDOMSchemaCollection& Schemas() {
    static const auto schemas = [] {
        auto result = std::make_unique<IXMLDOMSchemaCollection>();
        const std::u16string folder = u"./platform/fdt/schemas/";
        for (const FolderEntry& file : ListFolder(folder))
            if (!file.isFolder)
                result->add(u"x-schema:" + file.name, folder + file.name);
        return result;
    }();
    return *schemas;
}

/// `schema` names the document's own namespace; the prefixes are those that the DTM uses.
IXMLDOMParseError Validate(std::u16string_view schema, std::u16string_view attributes,
                           std::u16string_view content) {
    std::u16string text = u"<FDT xmlns='x-schema:";
    text.append(schema).append(u"Schema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml' "
                               u"xmlns:info='x-schema:DTMInformationSchema.xml' "
                               u"xmlns:func='x-schema:DTMFunctionsSchema.xml' "
                               u"xmlns:appId='x-schema:FDTApplicationIdSchema.xml' "
                               u"xmlns:ops='x-schema:FDTOperationPhaseSchema.xml' ");
    text.append(attributes).append(u">\n").append(content).append(u"</FDT>");
    return Schemas().Validate(Loaded(text));
}

constexpr std::u16string_view DeviceType =
    uR"(<fdt:DtmDeviceType manufacturerId='38' deviceTypeId='6' subDeviceType='' classificationId='pressure'
            deviceTypeInformation='' dtmDevTypeID='a' dtmDevTypeIDVersion='1'>
          <fdt:VersionInformation name='P' vendor='' version='' date=''/>
          <fdt:BusCategories><fdt:BusCategory busCategory='036D1498-387B-11D4-86E1-00E0987270B9' busCategoryName='HART'>
            <fdt:CommunicationTypeEntry communicationType='supported'/><fdt:CommunicationTypeEntry communicationType='required'/>
          </fdt:BusCategory></fdt:BusCategories>
          <fdt:DeviceIcon path='a.ico'/><fdt:DeviceIcon deviceGraphicState='diagnosis' path='b.ico'/>
          <fdt:DtmDocuments><fdt:DtmDocument label='Manual' documentClassification='help' documentLanguageId='1033'>
            <fdt:DocumentFile file='m.pdf'/></fdt:DtmDocument></fdt:DtmDocuments>
          <fdt:DeviceBitmap path='a.bmp'/>
          <fdt:DataSetFormats><fdt:Current dataSetID='1' description=''/>
            <fdt:Supported dataSetID='0' levelOfSupport='partial' description=''/></fdt:DataSetFormats>
        </fdt:DtmDeviceType>)";

constexpr std::u16string_view Device = uR"(<DtmDevice fdt:tag='PT-1'>
          <fdt:ChannelReferences><fdt:ChannelReference idref='PV_Id'><fdt:ChannelInformation>
            <fdt:BusCategories><fdt:BusCategory busCategory='036D1498-387B-11D4-86E1-00E0987270B9'/></fdt:BusCategories>
            <fdt:ChannelModes><fdt:ChannelMode channelMode='processValue'/></fdt:ChannelModes>
          </fdt:ChannelInformation></fdt:ChannelReference></fdt:ChannelReferences>
          <BusInformation><SlaveAddress slaveAddress='0'/></BusInformation>
          <ExportedVariables><fdt:DtmVariables name='DTM Variables'>
            <fdt:DtmVariable name='pressure'>
              <fdt:Value><fdt:Variant dataType='float' byteLength='4'><fdt:NumberData number='1.50'/></fdt:Variant></fdt:Value>
              <fdt:Unit><fdt:EnumeratorVariable><fdt:Variable><fdt:EnumeratorEntry index='1' name='mbar'/></fdt:Variable></fdt:EnumeratorVariable></fdt:Unit>
              <fdt:Ranges><fdt:Range><fdt:LowerRange><fdt:NumberData number='0'/></fdt:LowerRange>
                <fdt:UpperRange><fdt:NumberData number='100'/></fdt:UpperRange></fdt:Range></fdt:Ranges>
              <fdt:StatusInformation readAccess='1' writeAccess='0'><fdt:EnumeratorEntry index='0' name=''/></fdt:StatusInformation>
            </fdt:DtmVariable>
            <fdt:DtmVariable name='alarms' statusFlag='invalid'>
              <fdt:Value><fdt:Variant dataType='bitEnumerator' byteLength='1'><fdt:BitEnumeratorVariable>
                <fdt:BitVariable><fdt:EnumeratorEntry index='5' name='UNKNOWN_VALUE'/></fdt:BitVariable>
                <fdt:EnumeratorEntries><fdt:EnumeratorEntry index='1' name='LOW'/></fdt:EnumeratorEntries>
              </fdt:BitEnumeratorVariable></fdt:Variant></fdt:Value>
            </fdt:DtmVariable>
          </fdt:DtmVariables></ExportedVariables>
        </DtmDevice>)";

struct Case {
    std::u16string_view schema, attributes, content;
};

TEST(FdtSchemas, AcceptWhatTheDtmAndTheFrameWrite) {
    const std::u16string parameters = std::u16string(DeviceType).append(Device);
    const std::u16string information =
        std::u16string(u"<DtmInfo><FDTVersion major='1' minor='2'/>"
                       u"<fdt:VersionInformation name='D' date=''/>"
                       u"<DtmSchemaPaths><DtmSchemaPath fdt:busCategory='b' fdt:path='p'/>"
                       u"</DtmSchemaPaths><DtmDeviceTypes>")
            .append(DeviceType)
            .append(u"</DtmDeviceTypes></DtmInfo>");
    const Case cases[] = {
        {u"DTMParameter",
         u"fdt:storageState='persistent' fdt:dataSetState='default' fdt:modifiedInDevice='0'", parameters},
        {u"DTMParameter", u"fdt:storageState='persistent' fdt:dataSetState='default'",
         u"<fdt:DtmDeviceType></fdt:DtmDeviceType><DtmDevice fdt:tag=''></DtmDevice>"},
        {u"DTMInformation", u"", information},
        {u"DTMFunctions", u"", uR"(<Functions label='' fdt:name='' help=''>
               <StandardFunction fdt:name='Configuration' help='' functionId='2' printableStandardFunction='0'>
                 <Status toggle='0' checked='0' enabled='1' hidden='0' separator='0'/>
                 <appId:ApplicationId applicationId='fdtOfflineParameterize'/></StandardFunction></Functions>)"},
        {u"DTMFunctionCall", u"", u"<FDTFunctionCall func:functionId='0'/>"},
        {u"DTMFunctionCall", u"",
         u"<FDTFunctionCall func:functionId='3' ops:operationPhase='runtime'>"
         u"<appId:ApplicationId applicationId='fdtOnlineParameterize'/></FDTFunctionCall>"},
        {u"FDTOperationPhase", u"operationPhase='engineering'", u""},
        {u"FDTUserInformation", u"",
         u"<FDTUserInformation userLevel='planningEngineer' administrator='1' oemService='0'/>"},
        {u"FDTUserMessage", u"",
         u"<FDTUserMessage messageType='messageQuestion' messageButtons='buttonsYesNo' "
         u"messageDefault='buttonNo' "
         u"title='' resultMessage='buttonYes'><TextLine fdt:string=''/></FDTUserMessage>"},
        {u"DTMAuditTrail", u"",
         u"<AuditTrailEvent><AuditTrailFunctionEvent fdt:display=''/></AuditTrailEvent>"},
        {u"DTMAuditTrail", u"",
         u"<AuditTrailEvent><AuditTrailVariableEvent fdt:name='tag'>"
         u"<ChangedFrom><AuditTrailVariable fdt:display='1'/></ChangedFrom>"
         u"<ChangedTo><AuditTrailVariable "
         u"fdt:display='2'/></ChangedTo></AuditTrailVariableEvent></AuditTrailEvent>"},
        {u"DTMAuditTrail", u"",
         u"<AuditTrailEvent><AuditTrailDeviceStatusEvent fdt:statusFlag='ok'/></AuditTrailEvent>"},
        {u"DTMDocumentation", u"title=''",
         u"<fdt:VersionInformation name='' vendor='' version='' date=''/><DocumentVariables fdt:name=''>"
         u"<DocumentVariables fdt:name='a'/><DocumentVariable fdt:name='b' fdt:display='1'>"
         u"<fdt:Ranges><fdt:Range><fdt:LowerRange><fdt:NumberData number='0'/></fdt:LowerRange>"
         u"<fdt:UpperRange><fdt:NumberData number=''/></fdt:UpperRange></fdt:Range></fdt:Ranges>"
         u"</DocumentVariable></DocumentVariables>"},
        {u"DTMProtocols", u"", u"<fdt:BusCategories></fdt:BusCategories>"},
        {u"DTMState", u"",
         u"<DtmStateTransition><PreviousState fdt:dtmStateMachine='online'/>"
         u"<CurrentState fdt:dtmStateMachine='communicationSet'/>"
         u"<fdt:CommunicationError communicationError='abort' tag=''/></DtmStateTransition>"},
        {u"DTMDeviceStatus", u"", u"<DtmDeviceStatus fdt:statusFlag='warning'></DtmDeviceStatus>"},
        {u"DTMOnlineCompare", u"", u"<CompareResult statusFlag='notEqual'></CompareResult>"},
        {u"DTMOnlineCompare", u"", u"<fdt:CommunicationError communicationError='unknownError' tag=''/>"},
        {u"DTMDeviceList", u"", u"<DeviceList><Device fdt:tag='a' slaveAddress='1'/></DeviceList>"},
        {u"FDTHARTCommunication", u"",
         u"<ConnectRequest fdt:tag='a' fdt:systemTag='b'><ShortAddress shortAddress='15'/></ConnectRequest>"},
        {u"FDTHARTCommunication", u"", u"<ConnectResponse communicationReference='r'/>"},
        {u"FDTHARTCommunication", u"",
         u"<DataExchangeRequest commandNumber='6' communicationReference='r'>"
         u"<fdt:CommunicationData byteArray='0A1B'/></DataExchangeRequest>"},
        {u"FDTHARTCommunication", u"",
         u"<DataExchangeResponse commandNumber='6' communicationReference='r'><Status deviceStatus='64'>"
         u"<CommandResponse value='0'/></Status><fdt:CommunicationData "
         u"byteArray=''/></DataExchangeResponse>"},
        {u"FDTHARTCommunication", u"", u"<DisconnectRequest communicationReference='r'/>"},
        {u"FDTHARTCommunication", u"", u"<Abort communicationReference=''/>"},
        {u"FDTConnectResponse", u"",
         u"<ParentVersion><info:FDTVersion major='0' minor='0' release='0' build='0'/></ParentVersion>"},
        {u"FDTBasicChannelParameter", u"",
         u"<FDTChannelType><fdt:VersionInformation name=''/></FDTChannelType>"
         u"<FDTBasicChannel fdt:tag='CHANNEL_TAG' fdt:id='CHANNEL_ID'/>"},
        {u"FDTHARTChannelParameter", u"",
         u"<FDTChannelType><fdt:VersionInformation name='PV_ProcessChannel' "
         u"date='2008-04-03'/></FDTChannelType>"
         u"<FDTChannel fdt:tag='PV_Tag' fdt:id='PV_Id' protectedByChannelAssignment='0' fdt:dataType='float' "
         u"byteLength='4' fdt:signalType='input'><ReadCommand commandNumber='1'>"
         u"<Reply><fdt:ChannelReference idref='PV_Id'/></Reply>"
         u"<ResponseCodes><fdt:EnumeratorEntry index='0' name='OK'/></ResponseCodes></ReadCommand>"
         u"<WriteCommand commandNumber='35'><Request/></WriteCommand></FDTChannel>"},
        {u"FDTFailSafeData", u"", u""},
    };
    for (const auto& [schema, attributes, content] : cases) {
        const IXMLDOMParseError fault = Validate(schema, attributes, content);
        EXPECT_EQ(fault.errorCode, 0)
            << ToUtf8(schema) << " line " << fault.line << ": " << ToUtf8(fault.reason);
    }
}

TEST(FdtSchemas, CheckEveryNamedElementWhateverItStandsIn) {
    const auto validate = [](std::u16string_view text) { return Schemas().Validate(Loaded(text)).reason; };
    EXPECT_EQ(validate(u"<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
                       u"<fdt:CommunicationError communicationError='timeout' tag='' errorCode='1'/></FDT>"),
              u"");
    EXPECT_EQ(
        validate(u"<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
                 u"<fdt:CommunicationError communicationError='late' tag=''/></FDT>"),
        u"The attribute 'communicationError' of 'fdt:CommunicationError' cannot have the value 'late'.");
    EXPECT_EQ(validate(u"<TopologyScan xmlns='x-schema:DTMTopologyScanSchema.xml'/>"), u"");
    EXPECT_EQ(validate(u"<DeviceModel version='0'><OnlineData/></DeviceModel>"), u"");
}

TEST(FdtSchemas, TellTheVersionOfHartChannels) {
    const auto request = Loaded(u"<FDT xmlns='x-schema:FDTHARTCommunicationSchema.xml'>"
                                u"<Abort communicationReference=''/></FDT>");
    ASSERT_EQ(Schemas().Validate(request).errorCode, 0);
    EXPECT_EQ(request.documentElement().getAttribute(u"schemaVersion"), u"1.2.1.0");
}

TEST(FdtSchemas, NameTheFaultAndItsLine) {
    const struct {
        Case document;
        int32_t line;
        std::u16string_view fault;
    } cases[] = {
        {{u"DTMOnlineCompare", u"", u"<CompareResult statusFlag='same'/>"},
         2,
         u"The attribute 'statusFlag' of 'CompareResult' cannot have the value 'same'."},
        {{u"DTMAuditTrail", u"", u"<AuditTrailEvent>\n<AuditTrailFunctionEvent/></AuditTrailEvent>"},
         3,
         u"The element 'AuditTrailFunctionEvent' needs the attribute 'fdt:display'."},
        {{u"FDTHARTCommunication", u"",
          u"<ConnectRequest fdt:tag=''>\n\n<ShortAddress shortAddress='300'/></ConnectRequest>"},
         4,
         u"The attribute 'shortAddress' of 'ShortAddress' cannot have the value '300'."},
        {{u"DTMState", u"",
          u"<DtmStateTransition><CurrentState fdt:dtmStateMachine='online'/></DtmStateTransition>"},
         2,
         u"The element 'CurrentState' cannot stand here in 'DtmStateTransition'. Expected: 'PreviousState'."},
        {{u"DTMProtocols", u"", u""}, 1, u"The element 'FDT' is not complete. Expected: 'BusCategories'."},
        {{u"DTMFunctionCall", u"", u"<FDTFunctionCall func:functionId='2' functionId='2'/>"},
         2,
         u"The element 'FDTFunctionCall' cannot have the attribute 'functionId'."},
    };
    for (const auto& [document, line, expected] : cases) {
        const IXMLDOMParseError fault = Validate(document.schema, document.attributes, document.content);
        EXPECT_EQ(fault.reason, expected);
        EXPECT_EQ(fault.line, line) << ToUtf8(expected);
    }
}

} // namespace
