#include "dtm/base/versions/FrameCalls.h"

#include <algorithm>
#include <initializer_list>
#include <iterator>

namespace {

/// A set of DTM states.
class States {
public:
    constexpr States(std::initializer_list<DTMState> states) {
        for (const DTMState state : states)
            m_bits |= 1U << static_cast<int32_t>(state);
    }
    constexpr States operator|(States other) const {
        other.m_bits |= m_bits;
        return other;
    }
    constexpr bool Contains(DTMState state) const { return m_bits >> static_cast<int32_t>(state) & 1U; }

private:
    uint32_t m_bits = 0;
};

using enum DTMState;
using enum FrameCall;

constexpr States WithCommunication{GoingOffline, Online, GoingOnline, CommunicationSet};
constexpr States WhileExchanging{Online, GoingOnline, CommunicationSet};
constexpr States FromConfigured = States{Configured} | WithCommunication;
constexpr States FromRunning = States{Running} | FromConfigured;
constexpr States FromCreated = States{NewEnabled, ExistingCreated} | FromRunning;

struct Rule {
    FrameCall call;
    States allowedIn;
    std::u16string_view name;
};

constexpr Rule Rules[] = {
    {GetXMLSchemaPath, FromCreated, u"IFdtContainer::GetXMLSchemaPath"},
    {LockDataSet, FromRunning, u"IFdtContainer::LockDataSet"},
    {SaveRequest, FromRunning, u"IFdtContainer::SaveRequest"},
    {UnlockDataSet, FromRunning, u"IFdtContainer::UnlockDataSet"},
    {OnApplicationClosed, FromRunning, u"IDtmEvents::OnApplicationClosed"},
    {OnDownloadFinished, {Online}, u"IDtmEvents::OnDownloadFinished"},
    {OnErrorMessage, FromCreated, u"IDtmEvents::OnErrorMessage"},
    {OnFunctionChanged, FromRunning, u"IDtmEvents::OnFunctionChanged"},
    {OnChannelFunctionChanged, FromRunning, u"IDtmEvents::OnChannelFunctionChanged"},
    {OnInvokedFunctionFinished, FromRunning, u"IDtmEvents::OnInvokedFunctionFinished"},
    {OnNavigation, FromConfigured, u"IDtmEvents::OnNavigation"},
    {OnOnlineStateChanged, WithCommunication, u"IDtmEvents::OnOnlineStateChanged"},
    {OnParameterChanged, FromRunning, u"IDtmEvents::OnParameterChanged"},
    {OnPreparedToRelease, {Zombie}, u"IDtmEvents::OnPreparedToRelease"},
    {OnPreparedToReleaseCommunication, WithCommunication, u"IDtmEvents::OnPreparedToReleaseCommunication"},
    {OnPrint, FromRunning, u"IDtmEvents::OnPrint"},
    {OnProgress, FromConfigured, u"IDtmEvents::OnProgress"},
    {OnScanResponse, {Online}, u"IDtmEvents::OnScanResponse"},
    {OnUploadFinished, {Online}, u"IDtmEvents::OnUploadFinished"},
    {AuditTrailEvents, FromConfigured, u"IDtmAuditTrailEvents"},
    {ActiveX, FromRunning, u"IFdtActiveX"},
    {ActiveX2, FromRunning, u"IFdtActiveX2"},
    {BulkData, States{NewEnabled} | FromRunning, u"IFdtBulkData"},
    {Dialog, FromRunning, u"IFdtDialog"},
    {Topology, FromConfigured, u"IFdtTopology"},
    {OnItemListResponse, FromConfigured, u"IDtmSingleDeviceDataAccessEvents::OnItemListResponse"},
    {OnDeviceItemListChanged, FromConfigured, u"IDtmSingleDeviceDataAccessEvents::OnDeviceItemListChanged"},
    {OnReadResponse, WhileExchanging, u"IDtmSingleDeviceDataAccessEvents::OnReadResponse"},
    {OnWriteResponse, WhileExchanging, u"IDtmSingleDeviceDataAccessEvents::OnWriteResponse"},
    {SingleInstanceDataAccessEvents, FromConfigured, u"IDtmSingleInstanceDataAccessEvents"},
};

constexpr bool StandsInOrder() {
    for (size_t i = 0; i < std::size(Rules); ++i)
        if (static_cast<size_t>(Rules[i].call) != i)
            return false;
    return std::size(Rules) == static_cast<size_t>(FrameCall::SingleInstanceDataAccessEvents) + 1;
}
static_assert(StandsInOrder(), "A call is found by its number");

const Rule* Find(FrameCall call) {
    const auto index = static_cast<size_t>(call);
    return index < std::size(Rules) ? &Rules[index] : nullptr;
}

} // namespace

std::u16string_view NameOf(FrameCall call) {
    const Rule* rule = Find(call);
    return rule ? rule->name : u"? Unknown Condition ?";
}

bool IsAllowedIn(DTMState state, FrameCall call) {
    const Rule* rule = Find(call);
    return rule && rule->allowedIn.Contains(state);
}
