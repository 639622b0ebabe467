// The numbers with which the user interfaces call IParameterAccess.
#pragma once

#include <cstdint>

/// Also the id of the data set that the view shows.
enum ViewMode : int32_t { OfflineView = 1, OnlineView = 2 };

/// The actions of ManageEditSession. A comment on an action describes its data argument.
enum class EditSessionAction : int32_t {
    Refresh = 0,
    /// With the data CancelConsistencyUpload (DtmWords.h) it cancels that instead, unless an apply, a
    /// download or a HART command waits for it.
    DiscardEdits = 1,
    ApplyEdits = 2,
    DiscardViewEdits = 3,
    /// A parameter's id.
    ReadParameter = 4,
    /// A parameter's id.
    WriteParameter = 5,
    StopReads = 6,
    StopWrites = 7,
    /// A function's id.
    SelectDocumentation = 8,
    /// A `UserDocumentation` element.
    StoreUserDocumentation = 9,
    /// An audit-trail document.
    AuditEvent = 11,
    Upload = 12,
    Download = 13,
    /// The controls of a view.
    PreEditActions = 14,
    /// A parameter's id.
    PostEditAction = 15,
    /// A `CommandIdentifier` element.
    HartCommand = 16,
};
