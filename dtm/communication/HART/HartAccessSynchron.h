// Blocking HART calls over the frame's asynchronous channel.
#pragma once

#include "dtm/base/versions/SchemaVersion.h"
#include "dtm/communication/HART/IHartAccessSynchron.h"

#include <atomic>
#include <mutex>

class CCommunicationProvider;

/// Its request carries an access code, which an answer can repeat. The log therefore shows none of its bytes.
inline constexpr uint8_t CommandWithAccessCode = 127;

/// Safe on any thread, but only one can wait for an answer: callers obtain the ownership first. The channel
/// owns the time-outs of the line, so a call waits until it is answered, aborted, or given up by the release
/// of the communication.
///
/// Errors besides those of the provider's requests: NotInitialized without a provider; NoResponse, with the
/// number of the WaitResult as its description; FdtCommunication, with the channel's error document;
/// InvalidXml and MissingAttribute for an answer that cannot be read.
class CHartAccessSynchron final : public IHartAccessSynchron {
public:
    /// The provider outlives every call.
    void SetProvider(CCommunicationProvider* provider) { m_provider = provider; }
    /// For the next Reconnect. The schema version is 0.0.0.0 then, at which the system tag is not sent.
    void SetConnectionParameters(std::u16string_view tag, uint8_t shortAddress,
                                 std::u16string_view systemTag);

    /// Keeps the parameters for Reconnect, with the lowest of three versions: the one given, that of the
    /// installed HART schema, and that of the channel. Further error: NoConnection.
    void Connect(std::u16string_view tag, uint8_t shortAddress, std::u16string_view systemTag,
                 const SchemaVersion& version);
    void Disconnect();
    /// Only logs its failures.
    void Abort();

    bool ObtainOwnership(uint32_t milliseconds) override;
    void ReleaseOwnership() override;
    bool IsConnected() const override;
    void Reconnect() override;
    /// Further error: UnexpectedResponse when the device's reply names another command.
    std::u16string DataExchange(uint8_t command, std::u16string_view request, HartStatus& status) override;

private:
    struct ConnectionParameters {
        std::u16string tag;
        uint8_t shortAddress = 0;
        std::u16string systemTag;
        SchemaVersion version;
    };

    CCommunicationProvider& Provider() const;
    /// Gives the parameters as they are afterwards.
    ConnectionParameters LimitSchemaVersion(const SchemaVersion& highest);

    std::atomic<CCommunicationProvider*> m_provider = nullptr;
    std::mutex m_lock; // guards the parameters; never held across a call
    ConnectionParameters m_parameters;
};
