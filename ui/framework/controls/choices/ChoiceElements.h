// Choices and flags as layout descriptions and control data list them.
#pragma once

#include "ui/framework/controls/BitEnumerator.h"
#include "ui/framework/controls/ChoiceCollection.h"

#include <vector>

class IXMLDOMNode;

/// The `Choice` elements at any depth below the element, in document order. None is selected.
CChoiceCollection ReadChoiceCollection(const IXMLDOMNode& element);

/// The `BitEnumerator` elements at any depth below the element, in document order.
std::vector<CBitEnumerator> ReadBitEnumerators(const IXMLDOMNode& element);
