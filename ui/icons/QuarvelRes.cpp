// The entry point of the module that holds the icons which both user interfaces share.
#include "platform/windows/drawing/Resources.h"

extern "C" HINSTANCE DllGetResources() { return GetResourceInstance(); }
