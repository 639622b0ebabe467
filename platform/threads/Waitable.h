// What a thread can wait for.
#pragma once

#include <memory>

/// The state behind an event, a mutex or a thread; only the waits look into it.
class Waitable {
public:
    Waitable(const Waitable&) = delete;
    Waitable& operator=(const Waitable&) = delete;
    virtual ~Waitable();

    struct State;
    const std::shared_ptr<State>& Shared() const { return m_state; }

protected:
    explicit Waitable(std::shared_ptr<State> state);

private:
    std::shared_ptr<State> m_state;
};
