// How nodes come to their places, leave them, and go when nobody holds them any more.
#pragma once

#include "platform/xml/Tree.h"

namespace Xml {

/// Counts a handle on the node.
void Retain(Node& node);
/// Takes the handle off; with the last one goes a loose tree, and with the last of all the document.
void Release(Node& node);

/// Makes the node loose. Its names keep what they meant.
void Detach(Node& node);
/// Detaches the node when somebody holds it or something below it, and ends it otherwise.
void Discard(Node& node);

/// Puts a loose node into one of the parent's lists, also out of another document. The caller holds both.
void Attach(Node& node, Node& parent, std::list<Node>& list, std::list<Node>::iterator before);

/// A loose copy with its attributes, and with all that is below when it is deep. The caller puts a handle on
/// it.
Node& Copy(const Node& node, bool deep);

} // namespace Xml
