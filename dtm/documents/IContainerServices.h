// What the DTM has its frame do for it.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IFdtContainer.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Yes: the request is posted to the frame's thread, and made after the call in progress there has returned.
enum class Decoupled : bool { No, Yes };

/// Implemented by the DTM base; may be called on any thread, without a lock held. A request that fails, that
/// the frame refuses or that the DTM's state doesn't allow is logged and gives false or nothing.
class IContainerServices {
public:
    virtual ~IContainerServices() = default;

    /// Asks the frame to open the user interface for a function-call document.
    virtual bool OpenActiveXRequest(std::u16string_view functionCall) = 0;
    /// Gives the frame's answer, or nothing when it could not be asked. A decoupled request answers whether
    /// it could be posted.
    virtual std::optional<bool> CloseActiveXRequest(std::u16string_view invokeId, Decoupled decoupled) = 0;

    // The frame's own lock, which doesn't nest. Only the persistence manager calls these; everybody else
    // locks there.
    virtual bool LockDataSet() = 0;
    virtual bool UnlockDataSet() = 0;

    /// Another DTM of the frame's project. Pair every call with ReleaseDTMForSystemTag, also one that gave
    /// nothing.
    virtual ComPtr<IUnknown> GetDTMForSystemTag(std::u16string_view systemTag) = 0;
    virtual bool ReleaseDTMForSystemTag(std::u16string_view systemTag) = 0;
    /// Whether the child's device type needs the protocol to communicate; the id's case doesn't matter.
    virtual bool IsProtocolRequired(std::u16string_view childSystemTag, std::u16string_view protocolId) = 0;
    /// The system tags of the DTMs that are linked to a channel of a DTM.
    virtual std::vector<std::u16string> GetLinkedDTMs(std::u16string_view systemTag,
                                                      std::u16string_view channelPath) = 0;

    /// Has the frame show a user message document and waits for the user. The frame's answer document; empty
    /// when the frame has no dialogs or the call failed.
    virtual std::u16string UserDialog(std::u16string_view message) = 0;

    /// For the calling thread only; empty while the DTM has no frame.
    virtual ComPtr<IFdtContainer> GetFdtContainer() = 0;
};
