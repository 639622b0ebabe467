// The functions that the DTM offers the frame.
#pragma once

class CDTMBase;
class IXMLDOMDocument2;

/// Loads the list anew, in the current language.
void LoadFunctionList(CDTMBase& base);
/// Registers the two functions that open a user interface; once for an instance.
void AddUserInterfaceFunctions(CDTMBase& base);
/// Enables a function only while its control is not open, and the online one only with a communication
/// channel.
void UpdateFunctionStatus(CDTMBase& base, const IXMLDOMDocument2& functions);
