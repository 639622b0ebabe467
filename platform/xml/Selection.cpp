/*
 * Evaluates a parsed pattern as a series of node sets: a path starts with one node, and each step
 * turns the current set into the next by gathering candidates and filtering them. Groups and
 * conditions call Find again from a single node, so evaluation is recursive. Document order is
 * kept by the way the steps walk where that is possible, and restored by Arrange where it is not.
 * Arrange relies on numbers given once per Selection, so the tree must not change in between.
 */
#include "platform/xml/Selection.h"

#include "platform/xml/Pattern.h"

#include <algorithm>

namespace Xml {
namespace {

enum class Roots { Included, Excluded };

using Nodes = std::vector<Node*>;

// Adds a child before its own descendants, which is document order. The starting node is left out.
void AppendElementsBelow(Node& node, Nodes& nodes) {
    for (Node& child : node.children) {
        if (child.type != NODE_ELEMENT)
            continue;
        nodes.push_back(&child);
        AppendElementsBelow(child, nodes);
    }
}

// An element comes before its attributes and these before its children: an element with two
// attributes and one child gets 0, 1, 2 and 3.
void Number(Node& node, size_t& next) {
    node.order = next++;
    for (Node& attribute : node.attributes)
        attribute.order = next++;
    for (Node& child : node.children)
        Number(child, next);
}

class Selection {
public:
    explicit Selection(Node& from)
        : m_document(*from.document)
        , m_top(&from) {
        // Ends at the document node or, in a loose tree, at its outermost node; paths that start
        // from the document begin there.
        while (m_top->parent)
            m_top = m_top->parent;
    }

    Nodes Find(const Union& paths, Node& from) {
        Nodes found;
        for (const Path& path : paths) {
            const Nodes more = Find(path, from);
            found.insert(found.end(), more.begin(), more.end());
        }
        // Each path is in order by itself, but two paths can interleave or find the same node.
        if (paths.size() > 1)
            Arrange(found);
        return found;
    }

private:
    Nodes Find(const Path& path, Node& from) {
        Nodes at{path.fromDocument ? m_top : &from};
        // While no node contains another, the results of the next step are in document order and unique.
        bool disjoint = true;
        for (const Step& step : path.steps) {
            // Two siblings have the same parent, and a group can lead anywhere, so both need
            // sorting and removal of duplicates.
            const bool upwards = step.axis == Axis::Parent || step.axis == Axis::Group;
            // A position counts per parent: //b[0] takes the first b of every parent, which the
            // single walk over one long list cannot tell.
            if (step.deep && step.axis == Axis::Child && !HasPosition(step)) {
                at = TakeBelow(step, at);
            } else {
                at = Take(step, step.deep ? AllBelow(at, Roots::Included) : at);
                // After a deep step the starting nodes are nested. If a holds b and c, and b holds
                // d, the children come out as b, c, d, while document order is b, d, c. Attributes
                // and the nodes themselves stay in order even then.
                const bool inOrder = step.deep ? step.axis != Axis::Child : disjoint;
                if (upwards || !inOrder)
                    Arrange(at);
            }
            // Once lost, this stays false, because children of nested nodes can be nested too.
            disjoint = disjoint && !step.deep && !upwards;
        }
        return at;
    }

    static bool HasPosition(const Step& step) {
        return std::ranges::any_of(step.filters,
                                   [](const Filter& filter) { return filter.position.has_value(); });
    }

    /// The common "//name" in one walk.
    Nodes TakeBelow(const Step& step, const Nodes& at) {
        Nodes found = AllBelow(at, Roots::Excluded);
        std::erase_if(found, [&](const Node* node) { return !HasName(*node, step.name); });
        // Conditions judge each node alone, so one long list gives the same result as a list per
        // parent.
        for (const Filter& filter : step.filters)
            Apply(filter, found);
        return found;
    }

    /// Positions count among what the step finds from one node.
    Nodes Take(const Step& step, const Nodes& at) {
        Nodes found;
        for (Node* node : at) {
            Nodes group = Candidates(step, *node);
            // Filters work on what the previous one left, so a position after a condition counts
            // only the nodes that met it.
            for (const Filter& filter : step.filters)
                Apply(filter, group);
            found.insert(found.end(), group.begin(), group.end());
        }
        return found;
    }

    Nodes Candidates(const Step& step, Node& node) {
        switch (step.axis) {
        case Axis::Self:
            // A deep step can start at the document node, which is dropped here; a plain step
            // keeps a node of any type.
            return step.deep && node.type != NODE_ELEMENT ? Nodes() : Nodes{&node};
        case Axis::Parent:
            return node.parent ? Nodes{node.parent} : Nodes();
        case Axis::Group:
            return Find(step.group, node);
        case Axis::Attribute:
            return Named(node.attributes, NODE_ATTRIBUTE, step.name);
        default:
            return Named(node.children, NODE_ELEMENT, step.name);
        }
    }

    Nodes Named(std::list<Node>& nodes, DOMNodeType type, std::u16string_view name) const {
        Nodes named;
        for (Node& node : nodes) {
            if (node.type == type && HasName(node, name))
                named.push_back(&node);
        }
        return named;
    }

    bool HasName(const Node& node, std::u16string_view name) const {
        if (name.empty() || node.name == name)
            return true;
        const size_t colon = name.find(u':');
        // Without a colon, npos + 1 wraps to 0 and the whole name is taken.
        const std::u16string_view baseName = name.substr(colon + 1);
        // The cheap test of the ending comes first. It alone would let myitem pass for item.
        if (!node.name.ends_with(baseName) || node.BaseName() != baseName)
            return false;
        const std::u16string_view uri = node.NamespaceUri();
        // A node without a namespace can match only by its written name, above. This also makes an
        // unknown prefix, whose URI is empty, match nothing.
        return !uri.empty() &&
               uri == (colon == name.npos ? OwnNamespace(node) : NamespaceOf(name.substr(0, colon)));
    }

    /// What a name without a prefix means at the node.
    static std::u16string_view OwnNamespace(const Node& node) {
        if (node.type == NODE_ATTRIBUTE)
            return node.parent->NamespaceUri();
        // For an element, a bare name means the namespace of the outermost element, so item also
        // finds p:item if p stands for that namespace.
        const Node* outermost = &node;
        while (outermost->parent && outermost->parent->type == NODE_ELEMENT)
            outermost = outermost->parent;
        return outermost->NamespaceUri();
    }

    std::u16string_view NamespaceOf(std::u16string_view prefix) const {
        const auto& known = m_document.selectionNamespaces;
        if (!known)
            return {};
        const auto found = known->find(prefix);
        return found == known->end() ? std::u16string_view() : found->second;
    }

    void Apply(const Filter& filter, Nodes& group) {
        if (filter.position) {
            // Positions count from 0; one past the end leaves nothing.
            group = *filter.position < group.size() ? Nodes{group[*filter.position]} : Nodes();
            return;
        }
        std::erase_if(group, [&](Node* node) { return !AllHold(filter.conditions, *node); });
    }

    bool AllHold(const std::vector<Condition>& conditions, Node& node) {
        return std::ranges::all_of(conditions,
                                   [&](const Condition& condition) { return Holds(condition, node); });
    }

    bool Holds(const Condition& condition, Node& node) {
        if (!condition.negated.empty())
            return !AllHold(condition.negated, node);
        const Nodes found = Find(condition.path, node);
        if (!condition.text)
            return !found.empty();
        // One node with the text is enough.
        return std::ranges::any_of(found, [&](const Node* each) { return each->Text() == *condition.text; });
    }

    /// All descendant elements of the nodes, which are in document order: a descendant comes after its
    /// ancestor.
    static Nodes AllBelow(const Nodes& tops, Roots roots) {
        Nodes all;
        const Node* last = nullptr;
        for (Node* top : tops) {
            // In document order all nodes inside a top follow it directly, so comparing with the
            // last one kept is enough. A skipped element is already in the list as a descendant.
            if (last && IsInside(*top, *last))
                continue;
            if (roots == Roots::Included)
                all.push_back(top);
            AppendElementsBelow(*top, all);
            last = top;
        }
        return all;
    }

    static bool IsInside(const Node& node, const Node& outer) {
        // A node counts as inside itself, so a repeated top is skipped too.
        const Node* at = &node;
        while (at && at != &outer)
            at = at->parent;
        return at != nullptr;
    }

    void Arrange(Nodes& nodes) {
        // Saves numbering the whole tree when there is nothing to sort.
        if (nodes.size() < 2)
            return;
        if (!m_numbered) {
            size_t next = 0;
            Number(*m_top, next);
            m_numbered = true;
        }
        // Numbers are unique within the tree, so sorting puts duplicates side by side, as unique
        // needs.
        std::ranges::sort(nodes, {}, &Node::order);
        nodes.erase(std::unique(nodes.begin(), nodes.end()), nodes.end());
    }

    const Document& m_document;
    Node* m_top;
    bool m_numbered = false;
};

} // namespace

std::vector<Node*> Select(Node& from, std::u16string_view pattern) {
    return Selection(from).Find(ParsePattern(pattern), from);
}

} // namespace Xml
