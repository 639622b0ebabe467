/*
 * Answers from one constant table what a frame call is named and in which DTM states it is
 * expected. NameOf and IsAllowedIn both look up the row of the call with FindRule and return one
 * part of it. A compile-time check ties the table to the order of the FrameCall enumeration, so
 * the two have to be changed together.
 */
#include "dtm/base/versions/FrameCalls.h"

#include "dtm/base/CallRules.h"

namespace {

using enum DTMState;
using enum FrameCall;

// Adds the two states before running to the running ones, for calls such as OnErrorMessage that
// are expected early.
constexpr DTMStates FromCreated = DTMStates{NewEnabled, ExistingCreated} | DTMStates::FromRunning;

// A row holds the call, the states that allow it and its name. The sets range from a single state,
// such as Zombie for OnPreparedToRelease, to FromCreated. A name without a method, such as
// IFdtDialog, stands for the interface as a whole.
constexpr CallRule<FrameCall> Rules[] = {
    {GetXMLSchemaPath, FromCreated, u"IFdtContainer::GetXMLSchemaPath"},
    {LockDataSet, DTMStates::FromRunning, u"IFdtContainer::LockDataSet"},
    {SaveRequest, DTMStates::FromRunning, u"IFdtContainer::SaveRequest"},
    {UnlockDataSet, DTMStates::FromRunning, u"IFdtContainer::UnlockDataSet"},
    {OnApplicationClosed, DTMStates::FromRunning, u"IDtmEvents::OnApplicationClosed"},
    {OnDownloadFinished, {Online}, u"IDtmEvents::OnDownloadFinished"},
    {OnErrorMessage, FromCreated, u"IDtmEvents::OnErrorMessage"},
    {OnFunctionChanged, DTMStates::FromRunning, u"IDtmEvents::OnFunctionChanged"},
    {OnChannelFunctionChanged, DTMStates::FromRunning, u"IDtmEvents::OnChannelFunctionChanged"},
    {OnInvokedFunctionFinished, DTMStates::FromRunning, u"IDtmEvents::OnInvokedFunctionFinished"},
    {OnNavigation, DTMStates::FromConfigured, u"IDtmEvents::OnNavigation"},
    {OnOnlineStateChanged, DTMStates::WithCommunication, u"IDtmEvents::OnOnlineStateChanged"},
    {OnParameterChanged, DTMStates::FromRunning, u"IDtmEvents::OnParameterChanged"},
    {OnPreparedToRelease, {Zombie}, u"IDtmEvents::OnPreparedToRelease"},
    {OnPreparedToReleaseCommunication, DTMStates::WithCommunication,
     u"IDtmEvents::OnPreparedToReleaseCommunication"},
    {OnPrint, DTMStates::FromRunning, u"IDtmEvents::OnPrint"},
    {OnProgress, DTMStates::FromConfigured, u"IDtmEvents::OnProgress"},
    {OnScanResponse, {Online}, u"IDtmEvents::OnScanResponse"},
    {OnUploadFinished, {Online}, u"IDtmEvents::OnUploadFinished"},
    {AuditTrailEvents, DTMStates::FromConfigured, u"IDtmAuditTrailEvents"},
    {ActiveX, DTMStates::FromRunning, u"IFdtActiveX"},
    {ActiveX2, DTMStates::FromRunning, u"IFdtActiveX2"},
    {BulkData, DTMStates{NewEnabled} | DTMStates::FromRunning, u"IFdtBulkData"},
    {Dialog, DTMStates::FromRunning, u"IFdtDialog"},
    {Topology, DTMStates::FromConfigured, u"IFdtTopology"},
    {OnItemListResponse, DTMStates::FromConfigured, u"IDtmSingleDeviceDataAccessEvents::OnItemListResponse"},
    {OnDeviceItemListChanged, DTMStates::FromConfigured,
     u"IDtmSingleDeviceDataAccessEvents::OnDeviceItemListChanged"},
    {OnReadResponse, DTMStates::WhileExchanging, u"IDtmSingleDeviceDataAccessEvents::OnReadResponse"},
    {OnWriteResponse, DTMStates::WhileExchanging, u"IDtmSingleDeviceDataAccessEvents::OnWriteResponse"},
    {SingleInstanceDataAccessEvents, DTMStates::FromConfigured, u"IDtmSingleInstanceDataAccessEvents"},
};
// The second argument is the last enumerator; a call appended to the enumeration has to replace it
// here and get its row at the end.
static_assert(ListsEveryCallInOrder(Rules, SingleInstanceDataAccessEvents));

} // namespace

// For a listed call the view refers to a string literal, so it stays valid.
std::u16string_view NameOf(FrameCall call) { return FindRule(Rules, call).name; }

// OnScanResponse, for example, gives true for Online and false for any other state.
bool IsAllowedIn(DTMState state, FrameCall call) { return FindRule(Rules, call).allowedIn.Contains(state); }
