// Shows the DTM at work on a simulated transmitter, in a window or on the console.
#include "frame/console/ConsoleProgram.h"
#include "frame/host/Installation.h"
#include "frame/host/QuitSignals.h"
#include "frame/window/WindowProgram.h"
#include "platform/com/Apartment.h"
#include "platform/files/Files.h"
#include "platform/text/Utf.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>

namespace {

using Simulation::Condition;

constexpr std::string_view Usage = R"(Usage: ./run [console] [CONDITION]

Connects to a simulated pressure transmitter: in a window, or on the console when you
ask for it or there is no display. CONDITION makes the transmitter a difficult one:
  busy       It answers everything with "busy".
  protected  It is write-protected.
  other      It is a device of another type.
  gone       Nothing answers.
)";

struct NamedCondition {
    std::string_view name;
    Condition condition;
};
// Healthy has no entry because it is the default in Options and needs no argument.
constexpr NamedCondition Conditions[] = {{"busy", Condition::Busy},
                                         {"protected", Condition::WriteProtected},
                                         {"other", Condition::OtherDevice},
                                         {"gone", Condition::Gone}};

struct Options {
    bool console = false;
    Condition condition = Condition::Healthy;
};

/// Nothing for an unknown argument.
std::optional<Options> ReadOptions(std::span<char* const> arguments) {
    // Arguments may come in any order and may repeat. With "busy console gone" the last condition
    // wins, which gives the console and Condition::Gone. Without arguments the defaults stand.
    Options options;
    for (const std::string_view argument : arguments) {
        const auto* const named = std::ranges::find(Conditions, argument, &NamedCondition::name);
        if (named != std::end(Conditions))
            options.condition = named->condition;
        else if (argument == "console")
            options.console = true;
        else
            return {};
    }
    return options;
}

bool HasDisplay() {
    // A variable that is set but empty counts as no display, hence the second test after the null
    // check.
    return std::ranges::any_of(std::array{"DISPLAY", "WAYLAND_DISPLAY"}, [](const char* variable) {
        const char* const display = std::getenv(variable);
        return display && *display;
    });
}

} // namespace

int main(int argc, char** argv) {
    const std::optional<Options> options = ReadOptions({argv + 1, argv + argc});
    if (!options) {
        std::cerr << Usage;
        return 2;
    }
    const std::u16string folder = GetAppDataFolder();
    if (folder.empty()) {
        std::cerr << "There is nowhere to keep the program's files. Please set HOME.\n";
        return 1;
    }
    // Caught before the long-lived objects are made, so a Ctrl+C during their construction is
    // already a request and does not cut the program short.
    Host::CatchQuitSignals();
    try {
        // Declared first so that it is destroyed last: COM stays available until the plant and the
        // file are gone.
        const ComScope com;
        Host::ConfigurationFile file(folder + u"\\VatnorDtm\\Transmitter.dtm");
        Simulation::Plant plant(Host::InstalledTransmitter());
        // The condition has to be in place before either program runs, since both get the plant as
        // it is here.
        plant.SetCondition(options->condition);
        // The console is used on request and also as the fallback without a display. The chosen
        // program's result becomes the exit code; 2 stands for wrong arguments and 1 for a failure
        // before or during the run.
        return options->console || !HasDisplay() ? RunOnConsole(file, plant)
                                                 : RunInWindow(argv[0], file, plant);
    } catch (const _com_error& error) {
        // This error has a handler of its own because its texts are UTF-16 and have to be
        // converted for the byte stream.
        std::cerr << "The DTM cannot be used: " << ToUtf8(error.ErrorMessage() + u' ' + error.Description())
                  << '\n';
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
    }
    return 1;
}
