// The DTM's requests to its frame: user interfaces, the data-set lock, other DTMs and dialogs.
#pragma once

#include "dtm/documents/IContainerServices.h"
#include "dtm/fdtbase/DTMLog.h"

#include <memory>

class CMessageDecoupler;
class IDTMStatus;
class IFdtInterfaceAccess;
enum class FrameCall : int32_t;

/// Has no state of its own; safe on any thread.
class CContainerServices final : public IContainerServices {
public:
    /// The frame's interfaces and the status outlive the services.
    CContainerServices(IFdtInterfaceAccess& frame, const IDTMStatus& status,
                       std::shared_ptr<CMessageDecoupler> decoupler, CDTMLog log);

    bool OpenActiveXRequest(std::u16string_view functionCall) override;
    std::optional<bool> CloseActiveXRequest(std::u16string_view invokeId, Decoupled decoupled) override;
    bool LockDataSet() override;
    bool UnlockDataSet() override;
    ComPtr<IUnknown> GetDTMForSystemTag(std::u16string_view systemTag) override;
    bool ReleaseDTMForSystemTag(std::u16string_view systemTag) override;
    bool IsProtocolRequired(std::u16string_view childSystemTag, std::u16string_view protocolId) override;
    std::vector<std::u16string> GetLinkedDTMs(std::u16string_view systemTag,
                                              std::u16string_view channelPath) override;
    std::u16string UserDialog(std::u16string_view message) override;
    ComPtr<IFdtContainer> GetFdtContainer() override;

    /// Whether every GetDTMForSystemTag in the process has had its release.
    static bool AreOtherDTMsReleased();

private:
    /// Empty when the frame doesn't offer the interface. Throws when the DTM's state doesn't allow the call.
    template <class Interface>
    ComPtr<Interface> FrameFor(FrameCall call);
    bool AskContainer(FrameCall call, HRESULT (IFdtContainer::*request)(BSTR, VARIANT_BOOL*));
    bool RequiresProtocol(const ComPtr<IUnknown>& dtm, std::u16string_view protocolId) const;

    IFdtInterfaceAccess& m_frame;
    const IDTMStatus& m_status;
    const std::shared_ptr<CMessageDecoupler> m_decoupler;
    const CDTMLog m_log;
};
