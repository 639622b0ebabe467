// The lifetime of nodes: reference counting, attaching and detaching. A loose node is one without a parent.
#pragma once

#include "platform/xml/Tree.h"

namespace Xml {

/// Counts a handle on the node.
void Retain(Node& node);
/// Removes a handle. A loose tree is freed with its last handle, a document with the last handle on any of
/// its nodes.
void Release(Node& node);

/// Makes the node loose. Its names keep their namespaces.
void Detach(Node& node);
/// Detaches the node if there is a handle on it or on a descendant, and frees it otherwise.
void Discard(Node& node);

/// Inserts a loose node, possibly of another document, into one of the parent's lists. The caller holds
/// handles on both.
void Attach(Node& node, Node& parent, std::list<Node>& list, std::list<Node>::iterator before);

/// A loose copy with its attributes, and with its descendants if `deep`. The caller must put a handle on it.
Node& Copy(const Node& node, bool deep);

} // namespace Xml
