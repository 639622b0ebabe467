// Random choices that a seed repeats with every standard library.
#pragma once

#include <initializer_list>
#include <iterator>
#include <random>

class Dice {
public:
    explicit Dice(uint32_t seed)
        : m_engine(seed) {}

    /// From 0 to `count` - 1.
    int Below(std::integral auto count) { return static_cast<int>(m_engine() % static_cast<size_t>(count)); }
    bool Chance(int percent) { return Below(100) < percent; }

    auto Pick(const auto& choices) { return *std::next(std::begin(choices), Below(std::size(choices))); }
    template <class Choice>
    Choice OneOf(std::initializer_list<Choice> choices) {
        return Pick(choices);
    }

private:
    std::mt19937 m_engine;
};
