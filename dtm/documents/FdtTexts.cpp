#include "dtm/documents/FdtTexts.h"

#include <algorithm>
#include <iterator>

namespace {
using Word = std::u16string_view;

// Each word stands at the place of its number.
constexpr Word CommunicationErrors[] = {
    u"",
    u"abort",
    u"noConnection",
    u"invalidCommunicationReference",
    u"notSupportedFeature",
    u"busy",
    u"noParallelServices",
    u"timeout",
    u"noPendingRequest",
    u"dtmSpecific",
    u"unknownError",
    u"sequenceTimeExpired",
};
constexpr Word MessageTypes[] = {
    u"messageExclamation",
    u"messageInformation",
    u"messageQuestion",
    u"messageStop",
};
constexpr Word ButtonSets[] = {
    u"buttonsAbortRetryIgnore", u"buttonsOk",    u"buttonsOkCancel",
    u"buttonsRetryCancel",      u"buttonsYesNo", u"buttonsYesNoCancel",
};
constexpr Word Answers[] = {
    u"nobutton", u"buttonAbort",  u"buttonRetry", u"buttonIgnore",
    u"buttonOk", u"buttonCancel", u"buttonYes",   u"buttonNo",
};
constexpr Word OperationPhases[] = {u"notSupported", u"engineering", u"commissioning", u"runtime",
                                    u"service"};
constexpr Word UserLevels[] = {u"observer", u"operator", u"maintenance", u"planningEngineer"};
constexpr Word DataSetStates[] = {u"default", u"validModified", u"invalidModified", u"allDataLoaded"};
constexpr Word FdtVersions[] = {u"Fdt 1.2", u"Fdt 1.2.1"};
constexpr Word DeviceGraphicStates[] = {u"device", u"diagnosis", u"oem"};
constexpr Word DocumentClassifications[] = {
    u"help",
    u"technicalDocumentation",
    u"orderingInformation",
    u"miscellaneous",
};
constexpr Word CommunicationTypes[] = {u"supported", u"required"};
constexpr Word LevelsOfSupport[] = {u"full", u"partial"};
constexpr Word ApplicationIds[] = {
    u"",
    u"fdtAdjustSetValue",
    u"fdtAssetManagement",
    u"fdtAuditTrail",
    u"fdtConfiguration",
    u"fdtDiagnosis",
    u"fdtForce",
    u"fdtManagement",
    u"fdtObserve",
    u"fdtOfflineCompare",
    u"fdtOfflineParameterize",
    u"fdtOnlineCompare",
    u"fdtOnlineParameterize",
    u"fdtIdentify",
    u"fdtCalibration",
    u"fdtMainOperation",
    u"fdtNetworkManagement",
};
constexpr Word DataTypes[] = {
    u"",           u"byte",          u"float",       u"double", u"int",         u"unsigned",
    u"enumerator", u"bitEnumerator", u"index",       u"ascii",  u"packedAscii", u"password",
    u"bitString",  u"hexString",     u"date",        u"time",   u"dateAndTime", u"duration",
    u"binary",     u"structured",    u"dtmSpecific",
};
constexpr Word StatusFlags[] = {u"", u"ok", u"warning", u"error", u"invalid"};

template <class Number, size_t Count>
Word WordOf(Number number, const Word (&words)[Count], Word other = {}) {
    const auto at = static_cast<size_t>(number);
    return at < Count ? words[at] : other;
}

template <class Number, size_t Count>
Number NumberOf(Word word, const Word (&words)[Count]) {
    const auto found = std::ranges::find(words, word);
    return static_cast<Number>(found == std::end(words) ? 0 : found - std::begin(words));
}
} // namespace

Word CommunicationErrorToString(CommunicationError error) { return WordOf(error, CommunicationErrors); }
Word MessageTypeToString(MessageType type) { return WordOf(type, MessageTypes, u"messageInformation"); }
Word ButtonsToString(Buttons buttons) { return WordOf(buttons, ButtonSets, u"buttonsOk"); }

Word ButtonToString(Button button) {
    // The answers have the same words behind "nobutton".
    return button < Button::Abort ? Word() : WordOf(static_cast<int64_t>(button) + 1, Answers);
}

Word OperationPhaseToString(OperationPhase phase) {
    return WordOf(phase, OperationPhases, OperationPhases[0]);
}
Word UserLevelToString(UserLevel level) { return WordOf(level, UserLevels, UserLevels[0]); }
Word DataSetStateToString(DataSetState state) { return WordOf(state, DataSetStates, DataSetStates[0]); }
Word FdtVersionToString(FdtVersion version) { return WordOf(version, FdtVersions, FdtVersions[0]); }
Word DeviceGraphicStateToString(DeviceGraphicState state) { return WordOf(state, DeviceGraphicStates); }

Word DocumentClassificationToString(DocumentClassification classification) {
    return WordOf(classification, DocumentClassifications);
}

Word CommunicationTypeToString(CommunicationType type) { return WordOf(type, CommunicationTypes); }
Word LevelOfSupportToString(LevelOfSupport level) { return WordOf(level, LevelsOfSupport); }
Word ApplicationIdToString(ApplicationId id) { return WordOf(id, ApplicationIds); }
Word DataTypeToString(DataType type) { return WordOf(type, DataTypes); }
Word StatusFlagToString(StatusFlag flag) { return WordOf(flag, StatusFlags); }

OperationPhase StringToOperationPhase(Word text) { return NumberOf<OperationPhase>(text, OperationPhases); }
UserLevel StringToUserLevel(Word text) { return NumberOf<UserLevel>(text, UserLevels); }
DataSetState StringToDataSetState(Word text) { return NumberOf<DataSetState>(text, DataSetStates); }
UserAnswer StringToButton(Word text) { return NumberOf<UserAnswer>(text, Answers); }
