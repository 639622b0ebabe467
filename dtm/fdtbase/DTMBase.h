// The base class of a DTM: its face to the frame.
#pragma once

#include "dtm/base/threading/IDecoupledMessages.h"
#include "dtm/documents/IDTMBaseCallback.h"
#include "platform/com/Bstr.h"
#include "platform/com/ComPtr.h"

#include <atomic>
#include <memory>
#include <source_location>

class CDTMBaseImpl;
class CDTMStateMachine;
class CFunctionManagerImpl;
class CMessageDecoupler;
class CPersistenceManager;
class CUIManager;
class CUserInfo;
class IChannelAdministration;
class IContainerServices;
class IDTMBase;
class IDTMNotification;
class IFdtInterfaceAccess;
struct IDtmActiveXControl;
struct IFdtChannelCollection;
struct IFdtCommunication;
struct IFdtContainer;
struct IStream;

/// Serves the FDT calls: checks each against the life cycle, does the work with the hooks of IDTMBaseCallback
/// that the derived class overrides, and lets no exception out. The DTM's COM object forwards each interface
/// method to the method of the same name with an underscore; these run on the frame's thread, and their
/// arguments stay the caller's. A missing out-pointer answers E_POINTER.
///
/// Between Initialize and the end of PrepareToRelease the base holds a reference on the COM object. Outside
/// that time every FDT call fails.
class CDTMBase : public IDTMBaseCallback, private IDecoupledMessages {
public:
    CDTMBase(const CDTMBase&) = delete;
    CDTMBase& operator=(const CDTMBase&) = delete;
    ~CDTMBase() override;

    /// Once, on the frame's thread. The satellite libraries are registered from `moduleFolder` when they are
    /// needed, unless it is empty. A failure is logged, gives false and keeps no reference on the object.
    virtual bool Initialize(std::u16string_view moduleFolder, IUnknown* dtmObject);
    /// Detaches from the frame; never throws, and does nothing the second time. The base calls it when the
    /// frame has been told that the DTM is prepared to be released: an override stops what it runs, then
    /// calls this.
    virtual void Terminate();
    virtual void SetFdtVersion(FdtVersion version);
    bool IsInitialized() const { return m_initialized; }

    // The services of the base, for any thread. Unless IsInitialized, these throw CBaseException
    // NotInitialized. What they have handed out stays valid until this base class is destroyed, but reaches
    // no frame after Terminate.

    /// What a device model is initialised with.
    IDTMBase& GetDTMBase();
    IDTMNotification& GetNotification();
    IDTMStatus& GetDTMStatus();
    IContainerServices& GetContainerServices();
    IFdtInterfaceAccess& GetFdtInterfaceAccess();
    IChannelAdministration& GetChannelAdministration();
    CUIManager& GetUIManager();
    CFunctionManagerImpl& GetFunctionManager();
    CPersistenceManager& GetPersistenceManager();
    CDTMStateMachine& GetStateMachine();
    /// Empty until Callback_InitNew has returned.
    CDeviceType& GetDeviceType();
    CUserInfo& GetUserInfo();
    /// Built once, on the frame's thread.
    std::u16string GetInformationDocument();

    // IDtm and IDtm2
    HRESULT _Environment(BSTR systemTag, IFdtContainer* container, VARIANT_BOOL* result);
    HRESULT _Environment2(BSTR systemTag, IFdtContainer* container, BSTR frameVersion, VARIANT_BOOL* result);
    HRESULT _InitNew(BSTR deviceType, VARIANT_BOOL* result);
    HRESULT _Config(BSTR userInfo, VARIANT_BOOL* result);
    HRESULT _SetCommunication(IFdtCommunication* communication, VARIANT_BOOL* result);
    HRESULT _PrepareToReleaseCommunication(VARIANT_BOOL* result);
    HRESULT _ReleaseCommunication(VARIANT_BOOL* result);
    HRESULT _PrepareToDelete(VARIANT_BOOL* result);
    HRESULT _PrepareToRelease(VARIANT_BOOL* result);
    HRESULT _SetLanguage(int32_t languageId, VARIANT_BOOL* result);
    HRESULT _GetFunctions(BSTR operationPhase, BSTR* functions);
    HRESULT _InvokeFunctionRequest(BSTR invokeId, BSTR functionCall, VARIANT_BOOL* result);
    HRESULT _PrivateDialogEnabled(VARIANT_BOOL enabled, VARIANT_BOOL* result);
    HRESULT _SetSystemGuiLabel(BSTR label, VARIANT_BOOL* result);

    // IDtmInformation, IDtmInformation2, IDtmParameter, IDtmChannel and IDtmActiveXInformation
    HRESULT _GetInformation(BSTR* information);
    HRESULT _GetDeviceIdentificationInformation(BSTR deviceType, BSTR protocolId, BSTR* identification);
    HRESULT _GetParameters(BSTR parameterPath, BSTR* document);
    HRESULT _SetParameters(BSTR parameterPath, BSTR document, VARIANT_BOOL* result);
    HRESULT _GetChannels(IFdtChannelCollection** channels);
    HRESULT _GetActiveXGuid(BSTR functionCall, BSTR* classId);
    HRESULT _GetActiveXProgId(BSTR functionCall, BSTR* progId);

    // IDTMBaseServices
    HRESULT _CloseRequest(BSTR invokeId);
    HRESULT _GetText(BSTR key, BSTR* text);
    HRESULT _LockDataSet(VARIANT_BOOL* locked);
    HRESULT _UnlockDataSet(VARIANT_BOOL* unlocked);
    HRESULT _GetVersionInfo(BSTR* version);
    HRESULT _GetDTMInfo(BSTR* info);
    HRESULT _GetItem(BSTR name, VARIANT* value);
    HRESULT _SetItem(BSTR name, VARIANT value, VARIANT_BOOL* result);
    HRESULT _RegisterActiveXControl(BSTR progId, BSTR invokeId, IDtmActiveXControl* control,
                                    VARIANT_BOOL lockDataSet, VARIANT_BOOL* result);
    HRESULT _UnregisterActiveXControl(BSTR invokeId, VARIANT_BOOL unlockDataSet, VARIANT_BOOL* result);

    // IPersistStreamInit
    HRESULT _GetClassID(CLSID* classId);
    HRESULT _IsDirty();
    HRESULT _Load(IStream* stream);
    HRESULT _Save(IStream* stream, bool clearDirty);
    HRESULT _GetSizeMax(uint64_t* bytes);
    HRESULT _InitNew();

    // IFdtEvents
    HRESULT _OnChildParameterChanged(BSTR systemTag);
    HRESULT _OnParameterChanged(BSTR systemTag, BSTR parameters);
    HRESULT _OnLockDataSet(BSTR systemTag, BSTR userName);
    HRESULT _OnUnlockDataSet(BSTR systemTag, BSTR userName, VARIANT_BOOL* result);

protected:
    CDTMBase();

private:
    using Place = std::source_location;

    void RequireInitialized(const Place& place = Place::current()) const;
    CDTMBaseImpl& Impl(const Place& place = Place::current());
    /// The implementation, provided that the DTM's state allows the call.
    CDTMBaseImpl& Admit(DTMCondition condition);
    void LoadInitialLanguage();
    void ChangeLanguage(const std::u16string& language);
    void AttachToFrame(std::u16string_view systemTag, IFdtContainer* container);
    void DropCommunication();
    /// True when the document changed the DTM's data; throws to refuse it.
    bool ApplyParameters(std::u16string_view text, CDTMParameterDocumentImpl& incoming);
    void AsynchronousReleaseDTM();

    void OnDecoupledMessage(std::u16string invokeId) override;
    void OnDecouplerClosed() override { AsynchronousReleaseDTM(); }

    /// Outlives Terminate: a thread of the DTM may still be returning from a call to the frame then.
    std::unique_ptr<CDTMBaseImpl> m_impl;
    std::atomic<bool> m_initialized = false;
    ComPtr<IUnknown> m_keptObject;
    std::shared_ptr<CMessageDecoupler> m_decoupler;
    std::u16string m_informationDocument;
    /// The language that the process had after this instance last set its own.
    std::u16string m_processLanguage;
};
