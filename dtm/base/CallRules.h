// The form of the two tables that say in which states a call between frame and DTM is allowed.
#pragma once

#include "dtm/base/DTMState.h"

#include <cstddef>
#include <string_view>

template <class Call>
struct CallRule {
    Call call;
    DTMStates allowedIn;
    std::u16string_view name;
};

/// FindRule relies on it.
template <class Call, size_t Count>
constexpr bool ListsEveryCallInOrder(const CallRule<Call> (&rules)[Count], Call last) {
    for (size_t i = 0; i < Count; ++i)
        if (static_cast<size_t>(rules[i].call) != i)
            return false;
    return rules[Count - 1].call == last;
}

/// A number that is no call gets a rule that allows it in no state.
template <class Call, size_t Count>
constexpr CallRule<Call> FindRule(const CallRule<Call> (&rules)[Count], Call call) {
    const auto index = static_cast<size_t>(call);
    return index < Count ? rules[index] : CallRule<Call>{call, {}, u"? Unknown Condition ?"};
}
