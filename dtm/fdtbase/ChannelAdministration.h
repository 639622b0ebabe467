// The DTM's channel objects and the list in which the frame finds them.
#pragma once

#include "dtm/communication/IChannelAdministration.h"
#include "dtm/fdtbase/DTMLog.h"

#include <memory>

class IChannelOwner;

/// The list is an object of a satellite library. For the frame's thread.
class CChannelAdministration final : public IChannelAdministration {
public:
    explicit CChannelAdministration(CDTMLog log)
        : m_log(log) {}

    /// Creates the list. When its class is unknown, the satellites are first registered from the system's
    /// library folders or else from `moduleFolder`, unless that is empty. Throws CBaseException
    /// CreateComObject.
    void Initialize(std::shared_ptr<IChannelOwner> owner, std::u16string_view moduleFolder);
    /// Releases the list. Channels that the frame still holds lose their owner.
    void Terminate();

    ComPtr<IChannelConfiguration> CreateChannel(const ChannelSetup& setup) override;
    void AddChannel(std::u16string_view id, const ComPtr<IChannelConfiguration>& channel) override;
    ComPtr<IFdtChannelCollection> GetChannelDictionary() override { return m_dictionary; }

private:
    void SelfRegistration(std::u16string_view moduleFolder) const;

    const CDTMLog m_log;
    /// The channels watch the pointer to learn whether their DTM is still there.
    std::shared_ptr<IChannelOwner> m_owner;
    ComPtr<IFdtChannelCollection> m_dictionary;
};
