#include "dtm/base/DTMState.h"

#include <iterator>

std::u16string_view StateToString(DTMState state) {
    static constexpr std::u16string_view names[] = {
        u"Up",          u"NewCreated", u"NewEnabled",       u"ExistingCreated",
        u"Running",     u"Configured", u"GoingOffline",     u"Online",
        u"GoingOnline", u"Destroyed",  u"CommunicationSet", u"Zombie",
    };
    const auto index = static_cast<size_t>(state);
    return index < std::size(names) ? names[index] : u"?Unknown State?";
}
