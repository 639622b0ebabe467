// The DTMs that the frame's topology places below this one.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

class CLinkedDTM;
class IContainerServices;

/// For the frame's thread. It is empty until Refresh.
class CLinkedDTMListImpl {
public:
    CLinkedDTMListImpl();
    CLinkedDTMListImpl(const CLinkedDTMListImpl&) = delete;
    CLinkedDTMListImpl& operator=(const CLinkedDTMListImpl&) = delete;
    ~CLinkedDTMListImpl();

    /// The services outlive the list.
    void SetContainerServices(IContainerServices* services) { m_services = services; }

    /// Lists the children of a DTM's channel in the frame's order. A child that cannot be read is logged and
    /// left out. Errors: NotInitialized without container services; ProtocolNotSupported when there are
    /// children and the protocol has no kind of bus information.
    void Refresh(std::u16string_view systemTag, std::u16string_view channelPath,
                 std::u16string_view protocolId);
    void Clear();

    int32_t GetCount() const;
    /// Valid until the next Refresh or Clear. Error: InvalidIndex.
    CLinkedDTM& GetAt(int32_t index);

private:
    IContainerServices* m_services = nullptr;
    std::vector<std::unique_ptr<CLinkedDTM>> m_linkedDTMs;
};
