#include "ui/online/pages/commands/CommandPage.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "platform/fdt/NotificationKind.h"
#include "platform/windows/Keyboard.h"
#include "platform/windows/controls/Edit.h"
#include "ui/framework/IUIController.h"
#include "ui/framework/areas/IActionArea.h"
#include "ui/framework/areas/INavigationArea.h"
#include "ui/framework/utilities/Guard.h"
#include "ui/online/ResponseCodeInfo.h"
#include "ui/pages/DtmServices.h"
#include "ui/pages/PageNotification.h"
#include "ui/pages/records/ActivityLogPage.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr std::u16string_view MessageTitle = u"COMMAND_MSGBOX_TITLE";
constexpr std::u16string_view NotAccepted = u"COMMAND_NOT_ACCEPTED";

/// The DTM returns this text unchanged when the command has ended.
std::u16string RequestText(DeviceCommand command) {
    return u"<CommandIdentifier commandNumber='" + CConversions::int_to_string(command.number) +
           u"' commandTransaction='" + CConversions::int_to_string(command.transaction) + u"' />";
}
} // namespace

void CCommandPage::OnNotify(int32_t kind, std::u16string_view text) {
    const HWND window = Handle();
    switch (kind) {
    case PageNotification::ActionPressed:
        if (IsActiveView())
            OnAction(static_cast<ActionId>(CConversions::to_long(text)));
        break;
    case ResponseCodeReceived:
        OnReply(text);
        break;
    case HartCommandEnded:
        OnCommandEnded(text);
        break;
    case WritePassEnded:
    case DownloadEnded:
        OnWritesEnded(kind);
        break;
    default:
        break;
    }
    if (IsWindow(window))
        OnPageNotify(kind, text);
}

// Commands

bool CCommandPage::RunCommand(DeviceCommand command, OnOutcome done) {
    const bool accepted =
        QueueCommand(command, [this, done = std::move(done)](const CommandOutcome& outcome) {
            EnableButtons(true);
            done(outcome);
        });
    if (accepted)
        EnableButtons(false);
    else
        Warn(GetText(NotAccepted));
    return accepted;
}

bool CCommandPage::QueueCommand(DeviceCommand command, OnOutcome done) {
    SetDtmItem(DtmItem::ApplyToWorkingBuffer, Variant(u"")); // the command sends what the page shows now
    if (!Request(EditSessionAction::HartCommand, RequestText(command)))
        return false;
    m_pending.push_back({command, std::move(done)});
    return true;
}

void CCommandPage::QueueRead(DeviceCommand command) const {
    Request(EditSessionAction::HartCommand, RequestText(command));
}

void CCommandPage::QueueRead(ParameterId parameter) const {
    Request(EditSessionAction::ReadParameter, TagOf(parameter));
}

void CCommandPage::DropWaitingReads() const {
    VARIANT_BOOL dropped = VARIANT_FALSE;
    CheckError(Context().parameterAccess->CancelParameterReads(Bstr(u"").Get(), VARIANT_TRUE, &dropped));
}

bool CCommandPage::Request(EditSessionAction action, std::u16string_view data) const {
    VARIANT_BOOL accepted = VARIANT_FALSE;
    const HRESULT result = Context().parameterAccess->ManageEditSession(
        Context().viewMode, static_cast<int32_t>(action), Bstr(data).Get(), &accepted);
    return result == S_OK && accepted != VARIANT_FALSE;
}

void CCommandPage::OnReply(std::u16string_view responseCodeInfo) {
    ResponseCodeInfo info;
    if (m_pending.empty() || !Guarded([&] { info.Parse(responseCodeInfo); }))
        return;
    const auto own = std::ranges::find(m_pending, DeviceCommand{info.commandNumber, info.commandTransaction},
                                       &Pending::command);
    if (own == m_pending.end())
        return;
    using enum CommandOutcome::Kind;
    own->reply = {info.GetResponseCode() == 0 ? Success : Refused, info.GetResponseCode(),
                  info.GetResponseCodeDescription()};
    if (info.IsWarning())
        own->reply->description += u" " + GetText(u"COMMAND_VALUE_TAKEN");
}

void CCommandPage::OnCommandEnded(std::u16string_view request) {
    const auto own = std::ranges::find_if(
        m_pending, [request](const Pending& pending) { return RequestText(pending.command) == request; });
    if (own == m_pending.end())
        return;
    const Pending ended = std::move(*own);
    m_pending.erase(own);
    if (ended.done)
        ended.done(ended.reply.value_or(CommandOutcome{.description = GetText(u"COMMAND_NO_REPLY")}));
}

void CCommandPage::OnWritesEnded(int32_t kind) {
    // An apply and a download use some of the pages' commands too: the replies so far were theirs.
    for (Pending& pending : m_pending)
        pending.reply.reset();
    if (kind == WritePassEnded && std::exchange(m_applying, false)) {
        EnableButtons(true);
        EnableNavigation(true);
    }
}

// Values

bool CCommandPage::SettlePendingEdits() {
    if (GetDtmItem(DtmItem::IsDirty).Text() != u"1")
        return true;

    const auto answer = Ask(MessageType::Question, GetText(MessageTitle), GetText(u"COMMAND_PENDING_EDITS"),
                            Buttons::YesNoCancel, Button::Cancel);
    if (answer != UserAnswer::Yes && answer != UserAnswer::No)
        return false;
    const bool apply = answer == UserAnswer::Yes;
    if (!Request(apply ? EditSessionAction::ApplyEdits : EditSessionAction::DiscardEdits)) {
        Warn(GetText(NotAccepted));
    } else if (apply) {
        m_applying = true;
        EnableButtons(false);
        EnableNavigation(false);
    }
    return false;
}

std::optional<double> CCommandPage::TakeEntry(ParameterId parameter, int editItem) const {
    const HWND edit = DlgItem(editItem);
    const std::u16string entry = GetWindowText(edit);
    const std::optional<double> number = ToNumber(entry);
    std::u16string objection;
    if (!number || FindControlByTag(TagOf(parameter))->GetState() == ControlState::Error)
        objection = GetText(u"COMMAND_INVALID_ENTRY");
    else if (entry != ValueOf(parameter)) // not left yet, or the DTM has read the transmitter anew since
        objection = WriteValue(parameter, entry);
    if (objection.empty())
        return number;
    CEdit(edit).SelectAll();
    SetFocus(edit);
    Warn(objection);
    return std::nullopt;
}

std::u16string CCommandPage::WriteValue(ParameterId parameter, std::u16string_view value) const {
    Bstr objection;
    CheckError(Context().parameterAccess->SetEngineeringValue(Context().viewMode, parameter,
                                                              Bstr(value).Get(), objection.Out()));
    return objection.Text();
}

bool CCommandPage::WriteOrWarn(ParameterId parameter, std::u16string_view value) const {
    const std::u16string objection = WriteValue(parameter, value);
    if (!objection.empty())
        Warn(objection);
    return objection.empty();
}

std::optional<double> CCommandPage::ToNumber(std::u16string_view text) {
    const double number =
        ValueOr(std::nan(""), [text] { return CConversions::to_double(CStringUtilities::Trim(text)); });
    return std::isfinite(number) ? std::optional(number) : std::nullopt;
}

// The frame and the other pages

void CCommandPage::EnableButtons(bool enable) const {
    if (IActionArea* actions = GetUIController()->GetActionArea())
        actions->EnableAllButtons(enable);
}

void CCommandPage::EnableNavigation(bool enable) const {
    if (INavigationArea* navigation = GetUIController()->GetNavigationArea())
        navigation->Enable(enable);
}

void CCommandPage::PauseTrend() const { NotifyView(View::Trend, PageNotification::Left); }

void CCommandPage::ResumeTrend() const { NotifyView(View::Trend, PageNotification::ResumeSampling); }

void CCommandPage::LogActivity(std::u16string_view type, std::u16string_view activity) const {
    if (auto* log = dynamic_cast<CActivityLogPage*>(GetUIController()->FindView(View::ActivityLog)))
        log->AddLogEntry(type, activity);
}

void CCommandPage::Warn(std::u16string_view text) const {
    Tell(MessageType::Exclamation, GetText(MessageTitle), text);
}

void CCommandPage::Tell(MessageType type, std::u16string_view title, std::u16string_view text) const {
    TellUser(Context().parameterAccess, type, title, text);
}

std::optional<UserAnswer> CCommandPage::Ask(MessageType type, std::u16string_view title,
                                            std::u16string_view text, Buttons buttons,
                                            Button defaultButton) const {
    const HWND window = Handle();
    const UserAnswer answer = AskUser(Context().parameterAccess, type, title, text, buttons, defaultButton);
    return IsWindow(window) ? std::optional(answer) : std::nullopt;
}
