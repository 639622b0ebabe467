// The numbered texts of the framework.
#pragma once

#include <cstdint>

/// The language file holds each under "UI_TEXT_" and its number.
enum class TextId : int32_t {
    Connected = 0,
    Disconnected = 1,
    ConnectionAborted = 2,
    ValidModified = 3,
    InvalidModified = 4,
    AllDataLoaded = 5,
    DefaultData = 6,
    Communicating = 7,
    DataSet = 8,
    DataSetLocked = 9,
    Device = 10,
    DeviceLocked = 11,
    Failure = 13,
    FunctionalCheck = 14,
    OffSpecification = 15,
    MaintenanceRequired = 16,
    DeviceOk = 17,
    DiagnosisDeactivated = 18,
    UnknownValidationError = 19,
    /// With "{min}" and "{max}".
    NumberOutOfRange = 20,
    /// With "{min}" and "{max}".
    LengthOutOfRange = 21,
    NotAWholeNumber = 22,
    NotAFloatingNumber = 23,
    /// With "{step}".
    NotAMultipleOfStep = 24,
    ModifiedInDevice = 25,
    DirectMode = 26,
    ButtonDisabled = 27,
    ValueNotAvailable = 28,
    ValueRefreshing = 29,
    ValueModified = 30,
    GoingOnline = 31,
    GoingOffline = 32,
    NoAnswer = 33,
    OtherDevice = 34,
};
