#include "platform/xml/ContentModel.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace Xml {

ContentModel::ContentModel()
    : m_states(1) {}

ContentModel::ContentModel(const Particle& content)
    : ContentModel() {
    m_start = Add(content, m_start);
}

bool ContentModel::Names(std::u16string_view uri, std::u16string_view name) const {
    return std::ranges::any_of(m_states, [&](const State& state) {
        return state.kind == State::Kind::Element && state.element.Is(uri, name);
    });
}

size_t ContentModel::Add(const Particle& particle, size_t next) {
    if (!particle.isRepeated) {
        const size_t once = AddOnce(particle, next);
        return particle.isOptional ? AddFork(once, next) : once;
    }
    const size_t again = AddFork(next, next);
    const size_t once = AddOnce(particle, again);
    m_states[again].next = once;
    return particle.isOptional ? again : once;
}

size_t ContentModel::AddOnce(const Particle& particle, size_t next) {
    switch (particle.order) {
    case Particle::Order::Element:
        m_states.push_back({State::Kind::Element, next, next, particle.element});
        return m_states.size() - 1;
    case Particle::Order::One:
        return AddChoice(particle.members, next);
    case Particle::Order::Many: {
        const size_t again = AddFork(next, next);
        const size_t member = AddChoice(particle.members, again);
        m_states[again].next = member;
        return again;
    }
    case Particle::Order::Sequence:
        break;
    }
    for (const Particle& member : particle.members | std::views::reverse)
        next = Add(member, next);
    return next;
}

size_t ContentModel::AddChoice(const std::vector<Particle>& members, size_t next) {
    if (members.empty())
        return next;
    size_t first = Add(members.back(), next);
    for (const Particle& member : members | std::views::reverse | std::views::drop(1))
        first = AddFork(Add(member, next), first);
    return first;
}

size_t ContentModel::AddFork(size_t first, size_t second) {
    m_states.push_back({State::Kind::Fork, first, second, {}});
    return m_states.size() - 1;
}

ContentMatcher::ContentMatcher(const ContentModel& model)
    : m_model(model)
    , m_reached(model.m_states.size()) {
    ++m_step;
    Reach(model.m_start);
}

bool ContentMatcher::Take(std::u16string_view uri, std::u16string_view name) {
    std::vector<size_t> before = std::exchange(m_current, {});
    ++m_step;
    for (const size_t index : before) {
        const ContentModel::State& state = m_model.m_states[index];
        if (state.kind == ContentModel::State::Kind::Element && state.element.Is(uri, name))
            Reach(state.next);
    }
    if (!m_current.empty())
        return true;
    m_current = std::move(before);
    return false;
}

bool ContentMatcher::IsComplete() const {
    return std::ranges::any_of(m_current, [&](size_t index) {
        return m_model.m_states[index].kind == ContentModel::State::Kind::End;
    });
}

std::vector<std::u16string_view> ContentMatcher::Expected() const {
    std::vector<std::u16string_view> names;
    for (const size_t index : m_current)
        if (m_model.m_states[index].kind == ContentModel::State::Kind::Element)
            names.push_back(m_model.m_states[index].element.name);
    return names;
}

void ContentMatcher::Reach(size_t state) {
    m_pending.push_back(state);
    while (!m_pending.empty()) {
        const size_t index = m_pending.back();
        m_pending.pop_back();
        if (std::exchange(m_reached[index], m_step) == m_step)
            continue;
        const ContentModel::State& reached = m_model.m_states[index];
        if (reached.kind == ContentModel::State::Kind::Fork) {
            m_pending.push_back(reached.other);
            m_pending.push_back(reached.next);
        } else {
            m_current.push_back(index);
        }
    }
}

} // namespace Xml
