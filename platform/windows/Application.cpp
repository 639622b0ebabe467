/*
 * Builds the toolkit's application object, input router and loop together, and runs that loop.
 */
#include "platform/windows/Application.h"

#include "platform/windows/qt/Graveyard.h"
#include "platform/windows/qt/InputRouter.h"
#include "platform/windows/qt/Look.h"
#include "platform/windows/qt/Loop.h"
#include "platform/windows/qt/Peer.h"

#include <QApplication>

struct CApplication::Parts {
    Parts(int& argc, char** argv)
        : application(argc, argv) {}

    QApplication application;
    Toolkit::InputRouter router;
    Toolkit::Loop loop; // after the router: the later filter is asked first, and a wait drops input unseen
};

CApplication::CApplication(int& argc, char** argv)
    : m_parts(std::make_unique<Parts>(argc, argv)) {
    QApplication::setQuitOnLastWindowClosed(false);
    Toolkit::ApplyLook();
}

// This body runs before m_parts is destroyed, so the QApplication still exists while the remaining
// widgets go. The parts then go in reverse order: loop, router, application.
CApplication::~CApplication() {
    Toolkit::Peer::DestroyAll();
    Toolkit::Graveyard::Clear();
}

int CApplication::Run() { return m_parts->loop.Exec(); }
