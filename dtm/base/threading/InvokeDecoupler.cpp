#include "dtm/base/threading/InvokeDecoupler.h"

#include "dtm/base/CatchOrder.h"
#include "platform/com/Apartment.h"
#include "platform/threads/Wait.h"

#include <utility>

bool CInvokeDecoupler::Invoke(std::shared_ptr<IDecoupledFunctionObject> function) {
    if (!function)
        return false;
    const auto thread = Threading::BeginThread([function = std::move(function)]() mutable {
        const ComScope objects;
        // The function may hold COM objects, so it is released before COM is uninitialised.
        LogErrors([&] { std::exchange(function, nullptr)->Execute(); });
    });
    return thread != nullptr;
}
