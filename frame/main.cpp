// Shows the DTM at its main job, on a simulated transmitter.
#include "dtm/base/CatchOrder.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/Paths.h"
#include "dtm/base/StringUtilities.h"
#include "dtm/base/XMLLoader.h"
#include "frame/Session.h"
#include "frame/simulation/SimulatedTransmitter.h"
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

bool ShowMainJob(Session& session, ConsoleHost& console) {
    if (!session.Identify() || !session.Upload())
        return false;
    session.ShowConfiguration();
    console.WriteLine(u"Changing the damping to 2 s.");
    return session.Change(u"Damping", u"2") && session.Download();
}

/// Until the user has enough.
void TakeOrders(Session& session, ConsoleHost& console) {
    console.WriteLine(Help);
    for (std::string input; std::cout << "> " << std::flush, std::getline(std::cin, input);) {
        const std::u16string order = CStringUtilities::Trim(FromUtf8(input));
        if (order == u"quit")
            return;
        if (order == u"write")
            session.Download();
        else if (order == u"read")
            session.Upload();
        else if (order == u"show")
            session.ShowConfiguration();
        else if (const size_t equals = order.find(u'='); equals != order.npos)
            session.Change(CStringUtilities::Trim(order.substr(0, equals)),
                           CStringUtilities::Trim(order.substr(equals + 1)));
        else if (!order.empty())
            console.WriteLine(Help);
    }
}

/// The exit status.
int Run(std::string_view condition, ConsoleHost& console) {
    const std::u16string folder = CombinePath(GetModuleDirectory(), u"XML");
    GetLanguageSupport().SetLanguageFromFile(CombinePath(folder, u"Language.xml"), u"1033", OldTexts::Drop);
    const AccessCodes codes = ReadAccessCodes(
        CreateXMLLoader()->LoadFromFile(CombinePath(folder, u"DTMSettings.xml"), Validation::Off));

    Simulation::SimulatedTransmitter transmitter({.accessCodeA = codes.a, .accessCodeB = codes.b});
    Simulation::HartLine line(transmitter);
    if (!SetCondition(condition, transmitter, line)) {
        std::cerr << Usage;
        return 2;
    }

    Session session(console, line, codes, CombinePath(GetAppDataFolder(), u"VatnorDtm\\Transmitter.xml"));
    const bool done = ShowMainJob(session, console);
    if (isatty(STDIN_FILENO))
        TakeOrders(session, console);
    return done ? 0 : 1;
}

} // namespace

int main(int argc, char** argv) {
    ConsoleHost console(std::cout);
    int status = 1;
    const CBaseException error = KeepError([&] { status = Run(argc > 1 ? argv[1] : "", console); });
    if (error.IsSet())
        console.SignalError(error.GetMessage() + u' ' + error.GetDescription());
    return status;
}
