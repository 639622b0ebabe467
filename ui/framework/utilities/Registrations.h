// Objects that controls lend to a factory which the whole module shares.
#pragma once

#include <list>
#include <memory>

/// The lender keeps this for as long as the object may be used: destroying or resetting it withdraws the
/// object.
using Registration = std::shared_ptr<void>;

/// Several controls can be open at once and close in any order. The latest registration that is still alive
/// serves. Ask for the object each time it is needed, and don't keep it.
template <class Object>
class CRegistrations {
public:
    /// Null is ignored.
    [[nodiscard]] Registration Add(Object* object) {
        m_entries.remove_if([](const auto& entry) { return entry.expired(); });
        if (!object)
            return {};
        auto entry = std::make_shared<Object*>(object);
        m_entries.push_front(entry);
        return entry;
    }

    /// Null when there is none.
    Object* Current() const {
        for (const auto& entry : m_entries)
            if (const auto alive = entry.lock())
                return *alive;
        return nullptr;
    }

private:
    /// The latest first.
    std::list<std::weak_ptr<Object*>> m_entries;
};
