// The online control in its frame, with what the tests of its edit model look at.
#pragma once

#include "tests/support/ui/OpenedControl.h"
#include "ui/pages/configuration/GeneralPageDialog.h"

#include <algorithm>

class OnlineEditModel : public OpenedControl {
protected:
    static constexpr DWORD Cycle = 5000;
    static constexpr int TagEdit = GeneralDialog::Tag.value;

    /// Connects, opens the control and lets it read the transmitter.
    void Open() {
        StartOnline();
        online.Open();
        commands.clear();
    }
    void OpenAndEditTag() {
        Open();
        online.GoTo(u"General");
        online.Enter(TagEdit, u"PT-7");
    }
    /// Until the hook is replaced, every reply to the command is followed by a damaged exchange.
    void FailAfter(int command) {
        afterExchange = [this, command](uint8_t sent) {
            if (sent == command)
                line.Inject(Simulation::Fault::CommunicationError, 1);
        };
    }
    /// And lets the DTM notice it, also on a page that is not refreshed.
    void LoseLine() {
        line.Inject(Simulation::Fault::LinkLost, Simulation::HartLine::Always);
        Manage(OnlineView, Action::ReadParameter, u"7");
        online.Wait(3 * Cycle);
    }
    void AllowPrivateDialogs(VARIANT_BOOL allowed) {
        VARIANT_BOOL done = VARIANT_FALSE;
        frame.Dtm()->PrivateDialogEnabled(allowed, &done);
        online.Wait();
    }

    bool DeviceHasNewTag() const { return state.tag == Simulation::PackedText<6>("PT-7"); }

    bool ShowsOverview() const { return online.Shows(u"PV as % of Span"); }
    auto Sent(int command) const { return std::ranges::count(commands, command); }
};
