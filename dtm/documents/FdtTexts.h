// The fixed English words by which FDT documents name what the DTM holds as numbers. They are never
// translated.
#pragma once

#include "dtm/base/IDTMStatus.h"
#include "dtm/base/versions/FdtVersionExtenderBase.h"
#include "platform/fdt/UserMessage.h"

#include <cstdint>
#include <string_view>

enum class CommunicationError : int32_t {
    Abort = 1,
    NoConnection,
    InvalidCommunicationReference,
    NotSupportedFeature,
    Busy,
    NoParallelServices,
    Timeout,
    NoPendingRequest,
    DtmSpecific,
    UnknownError,
    SequenceTimeExpired,
};

enum class OperationPhase : int32_t { NotSupported, Engineering, Commissioning, Runtime, Service };
enum class UserLevel : int32_t { Observer, Operator, Maintenance, PlanningEngineer };

enum class DeviceGraphicState : int32_t { Device, Diagnosis, Oem, None };
enum class DocumentClassification : int32_t {
    Help,
    TechnicalDocumentation,
    OrderingInformation,
    Miscellaneous
};
enum class CommunicationType : int32_t { Supported, Required };
enum class LevelOfSupport : int32_t { Full, Partial };

enum class ApplicationId : int32_t {
    None,
    AdjustSetValue,
    AssetManagement,
    AuditTrail,
    Configuration,
    Diagnosis,
    Force,
    Management,
    Observe,
    OfflineCompare,
    OfflineParameterize,
    OnlineCompare,
    OnlineParameterize,
    Identify,
    Calibration,
    MainOperation,
    NetworkManagement,
};

enum class DataType : int32_t {
    None,
    Byte,
    Float,
    Double,
    Int,
    Unsigned,
    Enumerator,
    BitEnumerator,
    Index,
    Ascii,
    PackedAscii,
    Password,
    BitString,
    HexString,
    Date,
    Time,
    DateAndTime,
    Duration,
    Binary,
    Structured,
    DtmSpecific,
};

enum class StatusFlag : int32_t { None, Ok, Warning, Error, Invalid };

// A number outside its enumeration gives the word named here, else an empty text.
std::u16string_view CommunicationErrorToString(CommunicationError error);
std::u16string_view MessageTypeToString(MessageType type); // "messageInformation"
std::u16string_view ButtonsToString(Buttons buttons);      // "buttonsOk"
std::u16string_view ButtonToString(Button button);
std::u16string_view OperationPhaseToString(OperationPhase phase); // "notSupported"
std::u16string_view UserLevelToString(UserLevel level);           // "observer"
std::u16string_view DataSetStateToString(DataSetState state);     // "default"
std::u16string_view FdtVersionToString(FdtVersion version);       // "Fdt 1.2"
std::u16string_view DeviceGraphicStateToString(DeviceGraphicState state);
std::u16string_view DocumentClassificationToString(DocumentClassification classification);
std::u16string_view CommunicationTypeToString(CommunicationType type);
std::u16string_view LevelOfSupportToString(LevelOfSupport level);
std::u16string_view ApplicationIdToString(ApplicationId id);
std::u16string_view DataTypeToString(DataType type);
std::u16string_view StatusFlagToString(StatusFlag flag);

// The exact word, with its case; any other text gives the enumeration's 0.
OperationPhase StringToOperationPhase(std::u16string_view text);
UserLevel StringToUserLevel(std::u16string_view text);
DataSetState StringToDataSetState(std::u16string_view text);
UserAnswer StringToButton(std::u16string_view text);
