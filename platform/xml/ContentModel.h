// Which child elements an element may have, and in which order.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

namespace Xml {

/// The name of an element or an attribute, with the namespace that it belongs to.
struct QualifiedName {
    std::u16string uri;
    std::u16string name;

    bool Is(std::u16string_view otherUri, std::u16string_view otherName) const {
        return name == otherName && uri == otherUri;
    }
};

/// A part of a content model as a schema writes it: one element, or a group of parts.
struct Particle {
    enum class Order {
        Element,
        /// All members, one after the other.
        Sequence,
        /// One of the members.
        One,
        /// Any members, in any order and any number.
        Many,
    };

    Order order = Order::Sequence;
    bool isOptional = false;
    bool isRepeated = false;
    QualifiedName element;
    std::vector<Particle> members;
};

/// Compiled once from its particles into a state machine, so that matching never backtracks.
class ContentModel {
public:
    /// Allows no element.
    ContentModel();
    explicit ContentModel(const Particle& content);

    /// True when the element occurs anywhere in the model.
    bool Names(std::u16string_view uri, std::u16string_view name) const;

private:
    friend class ContentMatcher;

    struct State {
        enum class Kind { End, Element, Fork };
        Kind kind = Kind::End;
        size_t next = 0;
        /// For a fork: the second successor.
        size_t other = 0;
        QualifiedName element;
    };

    // These add states that lead to the state `next` and return the first of them.
    size_t Add(const Particle& particle, size_t next);
    size_t AddOnce(const Particle& particle, size_t next);
    size_t AddChoice(const std::vector<Particle>& members, size_t next);
    size_t AddFork(size_t first, size_t second);

    std::vector<State> m_states;
    size_t m_start = 0;
};

/// Matches the children of one element, one by one, against its content model.
class ContentMatcher {
public:
    explicit ContentMatcher(const ContentModel& model);

    /// False, and nothing changes, when the element cannot come next.
    bool Take(std::u16string_view uri, std::u16string_view name);
    /// True when the content may end here.
    bool IsComplete() const;
    /// What could come next, in the order of the schema.
    std::vector<std::u16string_view> Expected() const;

private:
    void Reach(size_t state);

    const ContentModel& m_model;
    std::vector<size_t> m_current;
    std::vector<size_t> m_pending;
    /// The step in which each state was reached last.
    std::vector<size_t> m_reached;
    size_t m_step = 0;
};

} // namespace Xml
