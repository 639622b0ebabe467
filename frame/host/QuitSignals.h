// Ctrl+C, SIGTERM and SIGHUP: somebody wants the program to end.
#pragma once

namespace Host {

/// From now on these signals are requests, and only a second Ctrl+C or a second SIGTERM ends the program at
/// once. One that the program was started to ignore stays ignored, as under nohup.
void CatchQuitSignals();

bool IsQuitRequested();

/// Readable once a quit is requested, and from then on.
int QuitDescriptor();

} // namespace Host
