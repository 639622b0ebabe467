#include "dtm/base/threading/InvokeDecoupler.h"

#include "platform/threads/Messages.h"
#include "platform/threads/Wait.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace {

struct Traces {
    Event gone{Event::Reset::Auto};
    DWORD executedOn = 0;
    DWORD goneOn = 0;
};

class FailingFunction final : public IDecoupledFunctionObject {
public:
    explicit FailingFunction(Traces& traces)
        : m_traces(traces) {}
    ~FailingFunction() override {
        m_traces.goneOn = GetCurrentThreadId();
        m_traces.gone.Set();
    }
    void Execute() override {
        m_traces.executedOn = GetCurrentThreadId();
        throw std::runtime_error("logged, and no more");
    }

private:
    Traces& m_traces;
};

} // namespace

TEST(InvokeDecoupler, ExecutesAndDropsTheFunctionOnAThreadOfItsOwn) {
    Traces traces;
    EXPECT_TRUE(CInvokeDecoupler::Invoke(std::make_unique<FailingFunction>(traces)));
    WaitForSingleObject(traces.gone, INFINITE);
    EXPECT_NE(traces.executedOn, GetCurrentThreadId());
    EXPECT_EQ(traces.goneOn, traces.executedOn);

    EXPECT_FALSE(CInvokeDecoupler::Invoke(nullptr));
}
