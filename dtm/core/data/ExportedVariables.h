// The variables in a parameter document that the frame gives to the DTM.
#pragma once

class CCoreContext;
class IXMLDOMDocument2;

/// Throws when the document writes a number whose unit has been chosen offline but not applied: the document
/// means the applied unit, but the user would see and apply the number beside the chosen one.
void RefuseNumbersInUnappliedUnit(const CCoreContext& context, const IXMLDOMDocument2& document);

struct AppliedVariables {
    /// Not when the document sets none, or all of them are refused.
    bool isAnySet;
    /// A value may have been set to what it was.
    bool haveChanged;
};

/// Applies the variables, and nothing else: the user's unapplied entries stay as they are. One of them gives
/// way to a new value for its field. Throws, and changes nothing, when a number would stand beside another
/// unit than in the document, with its modes and units applied.
AppliedVariables ApplyExportedVariables(const CCoreContext& context, const IXMLDOMDocument2& document);
