/*
 * Times a COM call that crosses from one thread to another and returns. An owner thread registers
 * an object in the global interface table and then pumps messages, while the measuring thread
 * fetches the interface by its cookie and calls it in the loop. Two events order the threads:
 * ready announces the cookie, done ends the pumping.
 */
#include "platform/com/Apartment.h"
#include "platform/com/Object.h"
#include "platform/fdt/IUpdateUI.h"
#include "platform/threads/Wait.h"

#include <benchmark/benchmark.h>

namespace {

class Control final : public ComObject<IUpdateUI> {
    HRESULT Notify(int32_t, VARIANT) override { return S_OK; }
};

/// One call to an object of another thread, and back.
void CallOtherThread(benchmark::State& state) {
    DWORD cookie = 0;
    Event ready(Event::Reset::Manual);
    Event done(Event::Reset::Manual);
    const Thread owner([&] {
        const ComScope com;
        StdGlobalInterfaceTable().RegisterInterfaceInGlobal(MakeObject<Control>().Get(), IUpdateUI::iid,
                                                            &cookie);
        ready.Set();
        WaitPumpingMessages(done, INFINITE);
    });
    // The owner writes cookie before it sets ready, so the cookie may be read only after this
    // wait.
    WaitForSingleObject(ready, INFINITE);

    void* object = nullptr;
    CheckError(StdGlobalInterfaceTable().GetInterfaceFromGlobal(cookie, IUpdateUI::iid, &object));
    const auto control = ComPtr<IUpdateUI>::Attach(static_cast<IUpdateUI*>(object));
    const Variant text(u"<DTMInfo/>");
    for (auto _ : state)
        CheckError(control->Notify(1, text.Get()));

    // Revoked before done is set, while the owner thread and its apartment are still alive.
    StdGlobalInterfaceTable().RevokeInterfaceFromGlobal(cookie);
    done.Set();
    WaitForSingleObject(owner, INFINITE);
}
BENCHMARK(CallOtherThread)->Unit(benchmark::kMicrosecond)->UseRealTime();

} // namespace
