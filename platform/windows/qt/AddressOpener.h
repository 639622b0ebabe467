// Lets a test stand in for the desktop's browser.
#pragma once

#include <functional>

class QUrl;

namespace Toolkit {

/// An empty function gives addresses to the desktop again.
void ReplaceAddressOpener(std::function<bool(const QUrl&)> opener);

} // namespace Toolkit
