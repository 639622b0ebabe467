/*
 * Shows status values as an icon and a text in the panes of the status bar. Update reads the
 * attributes of a DTMInfo document and passes those it finds to the setters; words for the
 * connection and the data set are first looked up by name to get the enum value. The setters turn
 * a value into its Look, mostly through the tables, and Show puts that into the pane. The
 * connection pane depends on two stored fields, m_state and m_online, which ShowState combines.
 * Create has to come first, since the output goes to its bar.
 */
#include "ui/framework/areas/StatusArea.h"

#include "dtm/base/Conversions.h"
#include "platform/fdt/DtmWords.h"
#include "platform/fdt/NotificationKind.h"
#include "ui/framework/areas/SharedIcons.h"
#include "ui/framework/utilities/GlobalUtilities.h"

#include <array>

namespace {
using Look = CStatusArea::Look;
using State = IStatusArea::State;
using DataSetState = IStatusArea::DataSetState;
using DataAccess = IStatusArea::DataAccess;
using DeviceStatus = IStatusArea::DeviceStatus;

constexpr int STATUS_BAR_ID = 0xE801;
// In pixels. Show also compares with this width to choose between tooltip and text, so a pane that
// gets another width starts to write its text into the bar.
constexpr int ICON_PANE_WIDTH = 24;

/// The shared icons that only the status bar shows.
enum : int32_t {
    AbortedIcon = 1,
    DisconnectedIcon = 2,
    GoingOfflineIcon = 3,
    GoingOnlineIcon = 4,
    ConnectedIcon = 5,
    DataSetIcon = 6,
    DataSetLockedIcon = 7,
    DeviceIcon = 8,
    DeviceLockedIcon = 9,
    MaintenanceIcon = 11,
    FunctionalCheckIcon = 13,
    DirectModeIcon = 15,
    ModifiedInDeviceIcon = 37,
};

// Ties a value to its look. A value whose row has no name cannot be reached by a word: an unknown
// word ends at the first row.
template <class Value>
struct Row {
    Value value;
    Look look;
    /// In a `DTMInfo` element.
    std::u16string_view name = {};
};

// The first row of each table also stands for the values and names that it does not have.
constexpr Row<State> STATES[] = {
    {State::Offline, {DisconnectedIcon, TextId::Disconnected}},
    {State::Online, {ConnectedIcon, TextId::Connected}, u"Online"},
    {State::GoingOnline, {GoingOnlineIcon, TextId::GoingOnline}, u"GoingOnline"},
    {State::GoingOffline, {GoingOfflineIcon, TextId::GoingOffline}, u"GoingOffline"},
    {State::Aborted, {AbortedIcon, TextId::ConnectionAborted}, u"Aborted"},
    {State::Unanswered, {AbortedIcon, TextId::NoAnswer}},
    {State::OtherDevice, {AbortedIcon, TextId::OtherDevice}},
};
constexpr Row<DataSetState> DATA_SET_STATES[] = {
    {DataSetState::Default, {.text = TextId::DefaultData}},
    {DataSetState::ValidModified, {SharedIcon::Modified, TextId::ValidModified}, u"validModified"},
    {DataSetState::InvalidModified, {SharedIcon::Error, TextId::InvalidModified}, u"invalidModified"},
    {DataSetState::AllDataLoaded, {.text = TextId::AllDataLoaded}, u"allDataLoaded"},
};
constexpr Row<DataAccess> DATA_ACCESSES[] = {
    {DataAccess::None, {}},
    {DataAccess::DataSet, {DataSetIcon, TextId::DataSet}},
    {DataAccess::DataSetLocked, {DataSetLockedIcon, TextId::DataSetLocked}},
    {DataAccess::Device, {DeviceIcon, TextId::Device}},
    {DataAccess::DeviceLocked, {DeviceLockedIcon, TextId::DeviceLocked}},
};
constexpr Row<DeviceStatus> DEVICE_STATUSES[] = {
    {DeviceStatus::None, {}},
    {DeviceStatus::Failure, {SharedIcon::DeviceFailure, TextId::Failure}},
    {DeviceStatus::FunctionalCheck, {FunctionalCheckIcon, TextId::FunctionalCheck}},
    {DeviceStatus::OffSpecification, {SharedIcon::DeviceWarning, TextId::OffSpecification}},
    {DeviceStatus::MaintenanceRequired, {MaintenanceIcon, TextId::MaintenanceRequired}},
    {DeviceStatus::Ok, {SharedIcon::DeviceGood, TextId::DeviceOk}},
};

// Gives the first row whose column equals the key, or else row 0. The column is a member pointer,
// so the same search serves values and names. An empty name matches the first row without a name,
// which is row 0 in both tables searched by name, so it also ends at Offline or Default.
template <class Value, size_t Count, class Key>
const Row<Value>& Find(const Row<Value> (&table)[Count], Key Row<Value>::*column, const Key& key) {
    for (const auto& row : table)
        if (row.*column == key)
            return row;
    return table[0];
}

template <class Value, size_t Count>
Look LookOf(const Row<Value> (&table)[Count], Value value) {
    return Find(table, &Row<Value>::value, value).look;
}

// MessagePane would fall under the default too, but its width is not asked for: Create stops
// before it, and SetMessageText writes to the bar without Show.
constexpr int WidthOf(int pane) {
    switch (pane) {
    case CStatusArea::StatePane:
        return 120;
    case CStatusArea::DataAccessPane:
        return 140;
    default:
        return ICON_PANE_WIDTH;
    }
}
} // namespace

HWND CStatusArea::Create(HWND parent) {
    m_bar =
        CStatusBarCtrl(CreateWindowEx(parent, {.windowClass = WindowClass::StatusBar, .id = STATUS_BAR_ID}));
    m_height = GetWindowRect(m_bar.Handle()).Height();

    // The edges add up from the left: StatePane ends at 120, CommunicationPane at 120 + PartGap +
    // 24, which is 144 + PartGap, and DataAccessPane at 284 + 2 * PartGap.
    std::array<int, MessagePane + 1> rightEdges = {WidthOf(StatePane)};
    for (int pane = 1; pane < MessagePane; ++pane)
        rightEdges[pane] = rightEdges[pane - 1] + CStatusBarCtrl::PartGap + WidthOf(pane);
    // For a status bar, -1 as the right edge extends the last part to the end of the window.
    rightEdges[MessagePane] = -1;
    m_bar.SetParts(rightEdges);
    return m_bar.Handle();
}

void CStatusArea::Update(int32_t kind, std::u16string_view text) {
    if (kind != DTMInfoChanged)
        return;
    const auto info = CGlobalUtilities::LoadXMLFromString(text);
    const auto read = [&](std::u16string_view path) { return CGlobalUtilities::GetNodeValue(info, path); };
    if (const auto state = read(u"//@state"); !state.empty())
        SetStateText(state);
    if (const auto answer = read(u"//@deviceAnswer"); !answer.empty())
        SetDeviceAnswerText(answer);
    if (const auto state = read(u"//@dataSetState"); !state.empty())
        SetDataSetStateText(state);
    if (const auto communicating = read(u"//@isCommunicating"); !communicating.empty())
        SetCommunicating(communicating == u"1");
    // When to_bool throws for this value, the panes for the attributes above have already been
    // updated.
    if (const auto modified = read(u"//@modifiedInDevice"); !modified.empty())
        SetModifiedInDevice(CConversions::to_bool(modified));
}

void CStatusArea::SetStateText(std::u16string_view state) {
    SetState(Find(STATES, &Row<State>::name, state).value);
}

void CStatusArea::SetDataSetStateText(std::u16string_view state) {
    SetDataSetState(Find(DATA_SET_STATES, &Row<DataSetState>::name, state).value);
}

void CStatusArea::SetDeviceAnswerText(std::u16string_view answer) {
    // The answer is kept through later state changes until the next one comes. With
    // DeviceAnswerText::None while m_state is Offline, the pane still shows Disconnected; a
    // following SetState(Online) then shows NoAnswer.
    m_online = answer == DeviceAnswerText::None          ? State::Unanswered
               : answer == DeviceAnswerText::OtherDevice ? State::OtherDevice
                                                         : State::Online;
    ShowState();
}

void CStatusArea::SetState(State state) {
    m_state = state;
    ShowState();
}

void CStatusArea::ShowState() const {
    // Only Online is replaced by m_online. In a state such as GoingOnline or Aborted, the stored
    // answer does not affect the pane.
    Show(StatePane, LookOf(STATES, m_state == State::Online ? m_online : m_state));
}

void CStatusArea::SetDataSetState(DataSetState state) {
    Show(DataSetStatePane, LookOf(DATA_SET_STATES, state));
}

void CStatusArea::SetDataAccess(DataAccess access) { Show(DataAccessPane, LookOf(DATA_ACCESSES, access)); }

void CStatusArea::SetDeviceStatus(DeviceStatus status) {
    Show(DeviceStatusPane, LookOf(DEVICE_STATUSES, status));
}

void CStatusArea::SetCommunicating(bool communicating) {
    // The empty Look replaces both the icon and the tooltip, so nothing of the active state
    // remains.
    Show(CommunicationPane, communicating ? Look{SharedIcon::Refreshing, TextId::Communicating} : Look{});
}

void CStatusArea::SetModifiedInDevice(bool modified) {
    Show(ModifiedInDevicePane, modified ? Look{ModifiedInDeviceIcon, TextId::ModifiedInDevice} : Look{});
}

void CStatusArea::SetDirectMode(bool direct) {
    Show(DirectModePane, direct ? Look{DirectModeIcon, TextId::DirectMode} : Look{});
}

void CStatusArea::Show(Pane pane, const Look& look) const {
    m_bar.SetIcon(pane, CSharedIcons::GetIcon(look.icon));
    // Without a provider or a text the pane is given an empty string, so that the words of an
    // earlier value do not stay behind.
    const auto text = look.text && m_textProvider ? m_textProvider->GetTextById(*look.text) : u"";
    if (WidthOf(pane) == ICON_PANE_WIDTH)
        m_bar.SetTipText(pane, text);
    else
        m_bar.SetText(pane, text);
}
