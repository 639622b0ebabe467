#include "dtm/base/ErrorTexts.h"

#include <array>

namespace {
struct Row {
    ErrorCode code;
    std::u16string_view text;
};

constexpr auto Texts = std::to_array<Row>({
    {ErrorCode::NotSpecified, u"Not specified"},
    {ErrorCode::InvalidIndex, u"Invalid index"},
    {ErrorCode::InvalidConversion, u"Invalid conversion"},
    {ErrorCode::OutOfMemory, u"Out of memory"},
    {ErrorCode::Unknown, u"Unknwon error"},
    {ErrorCode::Internal, u"Internal implementation error"},
    {ErrorCode::InvalidStateTransition, u"Invalid state transition"},
    {ErrorCode::MissingResource, u"Missing Resource"},
    {ErrorCode::LanguageNotSupported, u"Language is not supported"},
    {ErrorCode::MissingRegistryEntry, u"Missing Registry Entry"},
    {ErrorCode::Stream, u"Stream error"},
    {ErrorCode::InvalidKey, u"Invalid Key"},
    {ErrorCode::ItemNotFound, u"Item was not found in the collection"},
    {ErrorCode::RejectedByStateMachine, u"Operation rejected by the state machine"},
    {ErrorCode::InvalidXml, u"Invalid XML format"},
    {ErrorCode::NoSchemaPath, u"FDT schema path is not available"},
    {ErrorCode::NotInitialized, u"Class is not initialized"},
    {ErrorCode::DataSetLocked, u"DataSet is locked"},
    {ErrorCode::FunctionNotFound, u"Function not found"},
    {ErrorCode::NotSupported, u"Not supported"},
    {ErrorCode::NoActiveXControl, u"Function does not support an ActiveX control"},
    {ErrorCode::NoDocumentation, u"Function does not support documentation"},
    {ErrorCode::CreateComObject, u"Failed to create a COM object"},
    {ErrorCode::InvalidProgId, u"The ActiveX ProgId is not valid"},
    {ErrorCode::NoProtocols, u"No protocols available"},
    {ErrorCode::OpenViews, u"DTM has open view(s)"},
    {ErrorCode::Busy, u"DTM is busy"},
    {ErrorCode::NotInTopology, u"DTM is not found in the topology"},
    {ErrorCode::InterfaceNotSupported, u"Requested interface is not supported"},
    {ErrorCode::ParameterDocumentNotAccepted, u"The parameter document was not accepted"},
    {ErrorCode::InvalidCommunicationPointer, u"Invalid Communication Pointer"},
    {ErrorCode::CreateObject, u"Cannot create object"},
    {ErrorCode::CreateThread, u"Failed to create thread"},
    {ErrorCode::MissingAttribute, u"Missing attribute in XML"},
    {ErrorCode::InvalidCommunicationReference, u"Invalid communication reference"},
    {ErrorCode::InvokeIdModified, u"InvokeId was modified"},
    {ErrorCode::RegisterInterface, u"Interface cannot be registered to the global interface table"},
    {ErrorCode::ComException, u"Catched COM wrapper exception"},
    {ErrorCode::StandardException, u"Catched standard exception"},
    {ErrorCode::InvalidArgument, u"Invalid function argument"},
    {ErrorCode::ElementNotFound, u"Expected Xml element not found"},
    {ErrorCode::TypeMismatch, u"Type mismatch"},
    {ErrorCode::UnknownType, u"Unknown type"},
    {ErrorCode::InvalidCommunicationData, u"Invalid communication data"},
    {ErrorCode::InformationNotAvailable, u"Requested information is not available"},
    {ErrorCode::ProtocolNotSupported, u"Protocol is not supported"},
    {ErrorCode::InvalidXPath, u"Invalid XPath"},
    {ErrorCode::InvalidTagCharacter, u"Tag contains an invalid character"},
    {ErrorCode::UnknownParameter, u"Unknown Parameter"},
    {ErrorCode::LockDataSet, u"DataSet cannot be locked"},
    {ErrorCode::UnlockDataSet, u"DataSet cannot be unlocked"},
    {ErrorCode::FdtCommunication, u"FDT communication error"},
    {ErrorCode::Dpv1, u"DPV1 error code"},
    {ErrorCode::Timeout, u"Timeout"},
    {ErrorCode::ConnectionAborted, u"Connection aborted"},
    {ErrorCode::RequestDenied, u"Request denied"},
    {ErrorCode::NoResponse, u"No response available"},
    {ErrorCode::ChannelParametersNotAccepted, u"Channel parameters not accepted"},
    {ErrorCode::NoJob, u"No job found for request"},
    {ErrorCode::UnsupportedFdtVersion, u"Unsupported FDT version"},
    {ErrorCode::MissingFile, u"Missing File"},
    {ErrorCode::SchemaVersion, u"Schema version error"},
    {ErrorCode::ProtocolSchemaNotFound, u"Protocol specific schema not found"},
    {ErrorCode::DeviceTypeNotSupported, u"Device type not supported"},
    {ErrorCode::ChannelScan, u"Channel scan operation failed"},
    {ErrorCode::ChannelProtected, u"Channel is protected and cannot be modified"},
    {ErrorCode::NoConnection, u"No connection is established"},
    {ErrorCode::UnexpectedResponse, u"Unexpected response received"},
    {ErrorCode::ComMarshaling, u"Insufficient COM marshaling"},
    {ErrorCode::UnexpectedFileContent, u"The file content is unexpected"},
});

// The table is indexed by the code, so it needs one row for each code, in order.
static_assert([] {
    for (size_t i = 0; i < Texts.size(); ++i)
        if (static_cast<size_t>(Texts[i].code) != static_cast<size_t>(Texts.front().code) + i)
            return false;
    return true;
}());
} // namespace

std::u16string_view DefaultErrorText(ErrorCode code) {
    const size_t row = static_cast<size_t>(code) - static_cast<size_t>(Texts.front().code);
    return row < Texts.size() ? Texts[row].text : u"_not_found_";
}
