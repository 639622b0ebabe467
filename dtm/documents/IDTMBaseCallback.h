// The hooks through which the DTM base calls the DTM that derives from it.
#pragma once

#include "dtm/documents/FdtTexts.h"
#include "platform/com/Guid.h"
#include "platform/com/Variant.h"

#include <cstdint>
#include <string>
#include <string_view>

class CDeviceType;
class CDTMInformationDocumentImpl;
class CDTMParameterDocumentImpl;
class IXMLDOMDocument2;

/// How far a load or a save has come. LoadEnded and SaveEnded also follow a failure.
enum class PersistenceEvent : int32_t { DeviceTypeLoaded = 2, LoadEnded, SaveStarted, SaveEnded };

/// A DTM overrides the hooks that it needs. They run on the frame's thread and may throw: the FDT method
/// that called them logs the error and fails.
class IDTMBaseCallback {
public:
    virtual ~IDTMBaseCallback() = default;

    // Start-up and identity

    /// The first call, before anything is logged and before the base has any of its services.
    virtual void Callback_ConfigureLogging() = 0;
    /// The language id in decimal digits.
    virtual void Callback_SetLanguage(std::u16string_view /*language*/) {}
    /// Asked for every log entry, on any thread and from construction on; must not throw.
    virtual std::u16string Callback_GetTag() const { return u"_tag_not_available"; }
    virtual std::u16string Callback_GetVersionInfo() const { return {}; }
    virtual CLSID Callback_GetClassID() const { return GUID_NULL; }

    // Life cycle. A hook that answers false makes the FDT method answer false and leave the state as it was.

    virtual bool Callback_IsDeviceTypeSupported(const CDeviceType& /*deviceType*/) { return false; }
    /// Sets a new or loaded instance up. The argument is a temporary; the base copies it into its own device
    /// type afterwards.
    virtual void Callback_InitNew(const CDeviceType& /*deviceType*/) {}
    /// The DTM is in the state CommunicationSet already and has the frame's channel.
    virtual bool Callback_SetCommunication() { return true; }
    /// A DTM that will call SignalPreparedToReleaseCommunication itself sets `signalsLater`.
    virtual bool Callback_PrepareToReleaseCommunication(bool& /*signalsLater*/) { return true; }
    virtual bool Callback_ReleaseCommunication() { return true; }
    virtual bool Callback_PrepareToRelease() { return true; }
    virtual bool Callback_PrepareToDelete() { return true; }
    virtual void Callback_Notify(PersistenceEvent /*event*/) {}
    virtual void Callback_OnChildParameterChanged(std::u16string_view /*systemTag*/) {}

    // Documents

    /// The whole information document; with an empty text the base has one filled instead.
    virtual std::u16string Callback_GetInformation() { return {}; }
    virtual void Callback_FillInformationDocument(CDTMInformationDocumentImpl& /*document*/) {}
    virtual void Callback_FillParameterDocument(CDTMParameterDocumentImpl& /*document*/) {}
    /// True when the document changed the DTM's data. Throws CBaseException to refuse it.
    virtual bool Callback_SetParameters(CDTMParameterDocumentImpl& /*document*/) { return false; }
    virtual std::u16string Callback_GetDeviceIdentificationInformation(const CDeviceType& /*deviceType*/,
                                                                       std::u16string_view /*protocolId*/) {
        return {};
    }

    // Functions

    /// May change the functions document before the frame gets it. It is locked: don't call the frame.
    virtual void Callback_UpdateFunctions(const IXMLDOMDocument2& /*functions*/, OperationPhase /*phase*/) {}
    /// For a function that is neither a user interface nor a command. `handled` comes in as false.
    virtual bool Callback_ExecuteFunction(int32_t /*functionId*/, std::u16string_view /*invokeId*/,
                                          std::u16string& /*errorText*/, bool& handled) {
        handled = false;
        return false;
    }

    // Named items of the user interfaces

    /// An unknown name gives an empty value.
    virtual Variant Callback_GetItem(std::u16string_view /*name*/) { return {}; }
    /// Throws CBaseException ItemNotFound for an unknown name. The answer goes to the user interface as it
    /// is.
    virtual bool Callback_SetItem(std::u16string_view /*name*/, const Variant& /*value*/) { return true; }
};
