// Shows the DTM at its main job, on a simulated transmitter.
#include "frame/console/Session.h"
#include "frame/host/Installation.h"
#include "platform/com/Apartment.h"
#include "platform/files/Files.h"
#include "platform/text/Utf.h"

#include <iostream>

#include <unistd.h>

namespace {

constexpr std::string_view Usage = R"(Usage: ./run [CONDITION]

Connects to a simulated pressure transmitter. CONDITION makes it a difficult one:
  busy       It answers everything with "busy".
  protected  It is write-protected.
  other      It is a device of another type.
  gone       Nothing answers.
)";

constexpr std::u16string_view Help = uR"(
  Damping = 2    changes a value, here the damping; any label of the configuration will do
  write          writes the configuration into the transmitter
  read           reads it out of the transmitter
  show           shows it
  quit)";

/// False for an unknown condition.
bool SetCondition(std::string_view condition, Simulation::SimulatedTransmitter& transmitter,
                  Simulation::HartLine& line) {
    constexpr uint8_t anotherType = 99;
    if (condition == "busy")
        line.Inject(Simulation::Fault::Busy, Simulation::HartLine::Always);
    else if (condition == "protected")
        transmitter.SetWriteProtected(true);
    else if (condition == "other")
        transmitter = Simulation::SimulatedTransmitter({.deviceType = anotherType});
    else if (condition == "gone")
        line.Inject(Simulation::Fault::NoReply, Simulation::HartLine::Always);
    else
        return condition.empty();
    return true;
}

bool ShowMainJob(Session& session, Console& console) {
    if (!session.Connect() || !session.Upload())
        return false;
    session.ShowConfiguration();
    console.WriteLine(u"Changing the damping to 2 s.");
    return session.Change(u"Damping", u"2") && session.Download();
}

std::u16string Trim(std::u16string text) {
    constexpr std::u16string_view blanks = u" \t\r";
    text.erase(text.find_last_not_of(blanks) + 1);
    return text.erase(0, text.find_first_not_of(blanks));
}

/// Until the user quits or the input ends.
void TakeOrders(Session& session, Console& console) {
    console.WriteLine(Help);
    for (std::string input; std::cout << "> " << std::flush, std::getline(std::cin, input);) {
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
}

/// The exit status.
int Run(std::string_view condition, Console& console, Host::ConfigurationFile& file) {
    Simulation::SimulatedTransmitter transmitter(Host::InstalledTransmitter());
    Simulation::HartLine line(transmitter);
    if (!SetCondition(condition, transmitter, line)) {
        std::cerr << Usage;
        return 2;
    }

    Session session(console, file, line);
    const bool done = ShowMainJob(session, console);
    if (isatty(STDIN_FILENO))
        TakeOrders(session, console);
    return done ? 0 : 1;
}

} // namespace

int main(int argc, char** argv) {
    const ComScope com;
    Host::ConfigurationFile file(GetAppDataFolder() + u"\\VatnorDtm\\Transmitter.dtm");
    Console console(std::cout, file);
    try {
        return Run(argc > 1 ? argv[1] : "", console, file);
    } catch (const _com_error& error) {
        console.OnError(u"The DTM cannot be used: " + error.ErrorMessage() + u' ' + error.Description());
    } catch (const std::exception& error) {
        console.OnError(FromUtf8(error.what()));
    }
    return 1;
}
