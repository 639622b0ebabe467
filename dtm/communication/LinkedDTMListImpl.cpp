#include "dtm/communication/LinkedDTMListImpl.h"

#include "dtm/base/BaseException.h"
#include "dtm/communication/topology/LinkedDTM.h"
#include "dtm/documents/IContainerServices.h"

#include <utility>

CLinkedDTMListImpl::CLinkedDTMListImpl() = default;

CLinkedDTMListImpl::~CLinkedDTMListImpl() = default;

void CLinkedDTMListImpl::Refresh(std::u16string_view systemTag, std::u16string_view channelPath,
                                 std::u16string_view protocolId) {
    if (!m_services)
        throw CBaseException(ErrorCode::NotInitialized);
    Clear();
    for (const std::u16string& childTag : m_services->GetLinkedDTMs(systemTag, channelPath)) {
        std::unique_ptr<CBusInformation> record = CreateBusInformation(protocolId);
        if (!record)
            throw CBaseException(ErrorCode::ProtocolNotSupported, std::u16string(protocolId));
        auto child = std::make_unique<CLinkedDTM>(*m_services, childTag, std::move(record));
        if (child->Load())
            m_linkedDTMs.push_back(std::move(child));
    }
}

void CLinkedDTMListImpl::Clear() { m_linkedDTMs.clear(); }

int32_t CLinkedDTMListImpl::GetCount() const { return static_cast<int32_t>(m_linkedDTMs.size()); }

CLinkedDTM& CLinkedDTMListImpl::GetAt(int32_t index) {
    if (index < 0 || index >= GetCount())
        throw CBaseException(ErrorCode::InvalidIndex);
    return *m_linkedDTMs[static_cast<size_t>(index)];
}
