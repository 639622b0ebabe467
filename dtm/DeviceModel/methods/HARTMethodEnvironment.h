// The collaborators of the device's methods.
#pragma once

class CMethodStore;
class ICommonServices;
class ICommunication;
class IIdentificationService;
class IOperations;
class IParameters;
class IUIService;
struct CBaseLibraryInterfaces;

/// Owns nothing. The last three are filled in while the device model starts.
struct CHARTMethodEnvironment {
    CBaseLibraryInterfaces& baseLibrary;
    IParameters& parameters;
    ICommunication* communication;
    ICommonServices& commonServices;
    IIdentificationService* identification;

    CMethodStore* methodStore = nullptr;
    IUIService* uiService = nullptr;
    IOperations* operations = nullptr;
};
