#include "frame/window/WindowProgram.h"

#include "frame/host/Installation.h"
#include "frame/host/QuitSignals.h"
#include "frame/window/FrameWindow.h"
#include "platform/windows/Application.h"

#include <QSocketNotifier>
#include <QTimer>

#include <iostream>

namespace {

/// The toolkit aborts the program when it cannot reach the display, with advice that does not help.
void ReportWhileStarting(QtMsgType type, const QMessageLogContext&, const QString& text) {
    if (type == QtFatalMsg) {
        std::cerr << "The window cannot be opened on this display. \"./run console\" needs none.\n";
        std::_Exit(1);
    }
    if (type != QtInfoMsg)
        std::cerr << text.toStdString() << '\n';
}

} // namespace

int RunInWindow(char* programName, Host::ConfigurationFile& file, Simulation::Plant& plant) {
    int count = 1;
    char* arguments[] = {programName, nullptr};
    const QtMessageHandler usualHandler = qInstallMessageHandler(ReportWhileStarting);
    CApplication application(count, arguments);
    qInstallMessageHandler(usualHandler);

    FrameWindow window({.schemaFolder = Host::SchemaFolder()}, file, plant);
    window.onClosed = [] { PostQuitMessage(0); };
    // The loop ends with every dialog in it, and once the running call has returned.
    QSocketNotifier quit(Host::QuitDescriptor(), QSocketNotifier::Read);
    QObject::connect(&quit, &QSocketNotifier::activated, [&] {
        quit.setEnabled(false);
        PostQuitMessage(0);
    });
    window.show();
    QTimer::singleShot(0, &window, &FrameWindow::Start);
    const int status = application.Run();
    return Host::IsQuitRequested() ? window.QuitUnasked() : status;
}
