// The variables in a parameter document that the frame gives to the DTM.
#pragma once

class CCoreContext;
class IXMLDOMDocument2;

/// Throws when the document writes a number whose unit has been chosen offline but not applied: the document
/// shows that unit, but the number would be taken in the applied one.
void RefuseNumbersInUnappliedUnit(const CCoreContext& context, const IXMLDOMDocument2& document);

/// Applies the variables, and nothing else: the user's unapplied entries stay as they are. One of them gives
/// way to a new value for its field. True when the configuration has changed. Throws, and changes nothing,
/// when a number would stand beside another unit than in the document, with its modes and units applied.
bool ApplyExportedVariables(const CCoreContext& context, const IXMLDOMDocument2& document);
