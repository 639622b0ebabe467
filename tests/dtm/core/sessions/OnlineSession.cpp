/*
 * Play runs a list of steps through pointers to member functions and stops at the first broken
 * promise. After each step of the user that took place, Rest lets the traffic end, reads for two
 * cycles and has the transmitter and the pages judged. Meanwhile the line and the control call
 * back into the session, which keeps track of faults, confirmations and readings. The snapshot
 * m_held carries over from step to step, so whatever changes the transmitter must either be judged
 * or renew it.
 */
#include "tests/dtm/core/sessions/OnlineSession.h"

#include "platform/text/Format.h"

using namespace Transmitter;

OnlineSession::Outcome OnlineSession::Play(const std::vector<Step>& steps,
                                           const Simulation::SimulatedTransmitter& with) {
    OnlineSession session(with);
    for (const Step& step : steps) {
        // The other two kinds get no rest after them, so that a fault or a change still meets the
        // user's next step.
        const bool isUsersStep =
            step.deed != &OnlineSession::Disturb && step.deed != &OnlineSession::Intervene;
        // The control is closed here just before the user's first step. Disturbances at the head
        // of the list therefore act before it is first opened.
        if (isUsersStep && !session.m_open)
            session.Rest();
        if (!session.m_outcome.failure.empty())
            break;
        // A step that was impossible has changed nothing and needs no rest.
        if ((session.*step.deed)(step) && isUsersStep)
            session.Rest();
    }
    if (session.m_outcome.failure.empty())
        session.CheckRecovery();
    return session.m_outcome;
}

OnlineSession::OnlineSession(const Simulation::SimulatedTransmitter& transmitter) {
    device = transmitter;
    // Both callbacks are set before the connect, so that its exchanges and notices are seen too.
    line.observer = [this](uint8_t command, auto, const Simulation::Telegram* reply) {
        commands.push_back(command);
        OnExchange(command, reply);
    };
    control->inNotify = [this](int32_t kind, const std::string& text) { OnNotified(kind, text); };
    frame.InitNew(CreateDtm());
    frame.Connect();
    // The baseline: from here on, a change needs an entry or an intervention to explain it.
    m_held = AllHeldBy(state);
    if (state.pollingAddress != 0)
        m_outdated = {polling_address}; // the frame does not know it
}

OnlineSession::~OnlineSession() {
    // The release may still notify, and the session is already being torn down. The line is
    // repaired first, so that no injected fault meets the last exchanges.
    control->inNotify = nullptr;
    line.Repair();
    frame.Release();
    Settle();
}

/// However the line was, the control works as soon as it is sound.
void OnlineSession::CheckRecovery() {
    // Everything that could rightly stop a write is taken away first, the faults as well as the
    // write protection and the access codes.
    line.Repair();
    m_coming.reset();
    m_faultsLeft = 0;
    state.writeProtected = false;
    state.settings.accessCodeA = state.settings.accessCodeB = {};
    if (!m_open)
        Open();
    Rest();
    // Picks 8 if the damping is already 7, so that there is a real change to write. No deed is
    // needed, since the step is not played.
    if (m_outcome.failure.empty() &&
        Enter({.deed = nullptr, .id = primary_damping_value, .value = state.damping == 7 ? u"8" : u"7"}) &&
        Apply({}))
        Rest();
}

// The control

void OnlineSession::Open() {
    OpenView(OnlineView);
    m_open = true;
    // A refresh is asked for only if the identity or the consistency is still open.
    const bool checks = Item(u"IsIdentityCheckNeeded") != "0" || Item(u"IsConsistencyUploadNeeded") != "0";
    if (checks)
        Manage(OnlineView, Action::Refresh);
}

void OnlineSession::Close() {
    Manage(OnlineView, Action::StopReads);
    CloseView(OnlineView);
    m_open = false;
}

void OnlineSession::Rest() {
    Settle();
    if (!frame.HasChannel())
        frame.Connect();
    if (!m_open)
        Open();
    Settle();
    // Cleared after the traffic of the step has ended, so that just a fault in the two cycles
    // below excuses the pages.
    m_hadFault = false;
    for (int cycle = 0; cycle < 2; ++cycle) {
        ReadCyclically();
        Settle();
    }
    // With no entries given, any change of the transmitter since the last judgement is a failure.
    JudgeTransmitter({});
    JudgePages();
}

void OnlineSession::ReadCyclically() {
    // While the transmitter cannot be read, one request a cycle makes the DTM try again.
    if (!m_readingFailed) {
        // A field that still shows its question mark is asked for by itself.
        for (const auto& [id, value] : Page())
            if (IsEmpty(id))
                Manage(OnlineView, Action::ReadParameter, FormatText(u"%d", {int32_t{id}}));
        Manage(OnlineView, Action::ReadParameter, u"7");
    }
    Manage(OnlineView, Action::ReadParameter, u"76");
}

void OnlineSession::OnNotified(int32_t kind, const std::string& text) {
    // The two kinds of notice spell their result differently, "Success" here and "success" below,
    // and the comparison is exact.
    if (kind == UploadEnded && text == "Success") {
        m_readingFailed = false;
        m_isRead = true;
        ForgetOutdated();
    }
    if (kind != ConsistencyRunEnded)
        return;
    m_isRead = text == "success";
    // Keeps the former state, so that of several failed readings in a row just the first is put
    // into the audit trail.
    const bool failedBefore = std::exchange(m_readingFailed, !m_isRead);
    if (m_isRead) {
        // Must come before the new requests, while the marks still say which entries were
        // outdated.
        ForgetOutdated();
        for (const char16_t* id : {u"19", u"224"})
            Manage(OnlineView, Action::ReadParameter, id);
        SetItem(u"SynchronizeOffline");
        return;
    }
    Manage(OnlineView, Action::StopReads);
    if (!failedBefore && text == "error")
        Manage(OnlineView, Action::AuditEvent, u"The transmitter could not be read.");
}

// What the user does

bool OnlineSession::Enter(const Step& step) {
    const IXMLDOMDocument2 before = Describe(OnlineView, step.id);
    const IXMLDOMNode choice = before.selectSingleNode(u"//Choice[@tag='" + step.value + u"']");
    // Impossible if the field is hidden, or if it offers choices and the value is not among them.
    if (Host::ValueOf(before, u"//@visible") != u"1" || (before.selectSingleNode(u"//Choice") && !choice))
        return false;
    Bstr refusal;
    Access()->SetEngineeringValue(OnlineView, step.id, Bstr(step.value).Get(), refusal.Out());
    const std::u16string unit = Host::ValueOf(Describe(OnlineView, step.id), u"//@unit");
    Tell(choice ? "choose " + Label(step.id) + " " + ToUtf8(Host::ValueOf(choice, u"@caption"))
                : "enter " + Label(step.id) + " " + ToUtf8(step.value + u" " + unit));
    // A refused entry is not kept, but the step did happen, so the result is still true.
    if (refusal.View().empty())
        Note(step.id);
    return true;
}

bool OnlineSession::Apply(const Step&) {
    Tell("Apply");
    return Write([this] { return Manage(OnlineView, Action::ApplyEdits); });
}

bool OnlineSession::Ok(const Step&) {
    Tell("OK, and open the control again");
    return Write([this] {
        const bool accepted = Manage(OnlineView, Action::ApplyEdits);
        // Closed within the request, so Write judges with the control already shut and then drops
        // all entries.
        if (accepted)
            Close();
        return accepted;
    });
}

bool OnlineSession::Cancel(const Step&) {
    Tell("Cancel, and open the control again");
    Manage(OnlineView, Action::DiscardViewEdits);
    Close();
    // Discarded entries are owed to nobody, and the pages are not judged while there are any, so
    // they go before the rest.
    m_entries.clear();
    errors.clear();
    dialogs.clear();
    Rest();
    return true;
}

bool OnlineSession::Rerange(const Step& step) {
    const SettingValues page = Page();
    const bool isPrimary = SettingOf(step.id) == primary_output_transfer_function;
    const auto isLinear = [&page](ParameterId mode) { return page.at(mode).number == 0; };
    // Entries must be applied or cancelled first, because the wizard clears all of them at its
    // end. The check that the page has the parameter guards the lookups after it.
    if (!m_entries.empty() || m_readingFailed || Item(u"IsDirty") == "1" || !page.contains(step.id) ||
        !isLinear(primary_output_transfer_function) ||
        (isPrimary && Shown(OnlineView, primary_units) != Shown(OnlineView, varPVRangeUnits)) ||
        (!isPrimary && page.at(secondary_units).number == Simulation::UnitCode::Percent) ||
        (step.id == primary_lower_range_value && !isLinear(secondary_output_transfer_function)))
        return false;

    SetItem(u"BeginCalibration");
    std::u16string value = step.value;
    // For the PV the pressure itself is the input. It is held still for a minute of the simulated
    // clock, and the value then taken is the one that the page shows.
    if (isPrimary) {
        device.Expose({.mean = std::stod(ToUtf8(value)), .swing = 0});
        Manage(OnlineView, Action::ReadParameter, u"7");
        clock.Turn(60000);
        value = FromUtf8(Shown(OnlineView, primary_value));
    }
    Tell("take " + ToUtf8(value) + " for " + Label(step.id) + " in its rerange wizard");
    Bstr refusal;
    Access()->SetEngineeringValue(OnlineView, step.id, Bstr(value).Get(), refusal.Out());
    if (refusal.View().empty()) {
        Note(step.id);
        // Note drops an entry that the transmitter already holds, and the brackets would bring it
        // back as an empty one.
        if (m_entries.contains(step.id))
            m_entries[step.id].isOwed = false; // the wizard's page says how it ended
        SetItem(u"ApplyToWorkingBuffer");
        Write([&] {
            return Manage(OnlineView, Action::HartCommand,
                          isPrimary ? u"<CommandIdentifier commandNumber='35' commandTransaction='0' />"
                                    : u"<CommandIdentifier commandNumber='128' commandTransaction='1' />");
        });
        Manage(OnlineView, Action::ReadParameter, isPrimary ? u"14" : u"19");
    }
    // Reached after a refusal too, so the calibration does not stay open.
    SetItem(u"EndCalibration");
    m_entries.clear();
    return true;
}

bool OnlineSession::Upload(const Step&) {
    Tell("upload");
    frame.Run(Transfer::Upload);
    // The upload puts the transmitter's values in place of the entries, so nothing has to be
    // written or told any more.
    for (auto& [id, entry] : m_entries)
        entry.isPending = entry.isOwed = false;
    return true;
}

bool OnlineSession::Reconnect(const Step&) {
    Tell("disconnect and connect");
    // Reset before the connect, because the reading that follows may set it again.
    m_isRead = false;
    frame.Disconnect();
    frame.Connect();
    // The entries may leave their fields, but they are still owed: if they are not written, the
    // user must hear of it.
    for (auto& [id, entry] : m_entries)
        entry.isPending = false;
    return true;
}

// What happens to the user

bool OnlineSession::Disturb(const Step& step) {
    Tell(step.text);
    // With after 3 and times 2, three exchanges pass and the fourth and fifth meet the fault.
    // OnExchange does the counting. With after 0 the very next one fails.
    if (step.after > 0) {
        m_coming = {step.fault, step.after, step.times};
    } else {
        line.Inject(step.fault, step.times);
        m_faultsLeft = step.times;
    }
    return true;
}

bool OnlineSession::Intervene(const Step& step) {
    Tell(step.text);
    step.intervention(state);
    // The snapshot is renewed at once, or the next judgement would blame the DTM for this change.
    const SettingValues before = std::exchange(m_held, AllHeldBy(state));
    for (const auto& [id, value] : before)
        if (!m_held.contains(id) || !(m_held[id] == value) ||
            !(LookAt(id, m_held).unit == LookAt(id, before).unit)) // 0 is 0 in each
            m_outdated.insert(id);
    if (m_outdated.contains(primary_output_transfer_function))
        m_outdated.insert(M1_Display); // a flow hides it
    return true;
}
