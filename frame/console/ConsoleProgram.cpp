#include "frame/console/ConsoleProgram.h"

#include "frame/console/Session.h"
#include "frame/host/QuitSignals.h"
#include "platform/text/Utf.h"

#include <algorithm>
#include <iostream>

#include <poll.h>
#include <unistd.h>

namespace {

constexpr std::u16string_view Help = uR"(
  Damping = 2    changes a value, here the damping; any label of the configuration will do
  write          writes the configuration into the transmitter
  read           reads it out of the transmitter
  show           shows it
  quit)";

/// A configuration that is stored already may be what somebody has prepared, so it is only shown.
bool ShowMainJob(Session& session, Console& console) {
    using Step = std::function<bool()>;
    const Step connect = [&] { return session.Connect(); };
    const Step show = [&] {
        session.ShowConfiguration();
        return true;
    };
    const Step change = [&] {
        console.WriteLine(u"Changing the damping to 2 s.");
        return session.Change(u"Damping", u"2");
    };
    std::vector<Step> steps{connect, show};
    if (!session.IsConfigured())
        steps = {connect, [&] { return session.Upload(); }, show, change, [&] { return session.Download(); }};
    return std::ranges::all_of(steps, [](const Step& step) { return !Host::IsQuitRequested() && step(); });
}

std::u16string Trim(std::u16string text) {
    constexpr std::u16string_view blanks = u" \t\r";
    text.erase(text.find_last_not_of(blanks) + 1);
    return text.erase(0, text.find_first_not_of(blanks));
}

/// False when the user wants to quit instead.
bool AwaitInput() {
    pollfd sources[] = {{STDIN_FILENO, POLLIN, 0}, {Host::QuitDescriptor(), POLLIN, 0}};
    while (poll(sources, std::size(sources), -1) < 0 && errno == EINTR) {
    }
    return !Host::IsQuitRequested();
}

/// Until the user quits or the input ends.
void TakeOrders(Session& session, Console& console) {
    console.WriteLine(Help);
    for (std::string input; std::cout << "> " << std::flush, AwaitInput() && std::getline(std::cin, input);) {
        const std::u16string order = Trim(FromUtf8(input));
        if (order == u"quit")
            return;
        if (order == u"write")
            session.Download();
        else if (order == u"read")
            session.Upload();
        else if (order == u"show")
            session.ShowConfiguration();
        else if (const size_t equals = order.find(u'='); equals != order.npos)
            session.Change(Trim(order.substr(0, equals)), Trim(order.substr(equals + 1)));
        else if (!order.empty())
            console.WriteLine(Help);
    }
    console.WriteLine();
}

} // namespace

int RunOnConsole(Host::ConfigurationFile& file, Simulation::Plant& plant) {
    Console console(std::cout, file);
    Session session(console, file, plant.Line());
    const bool done = ShowMainJob(session, console);
    if (isatty(STDIN_FILENO) && !Host::IsQuitRequested())
        TakeOrders(session, console);
    return session.End() && done ? 0 : 1;
}
