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
///
/// A connection that is made again may lead to another device. Once one has been accepted, any other only
/// gets the question who it is, so nothing that was meant for the one is written into the other.
class CHartAccessSynchron final : public IHartAccessSynchron {
public:
    /// The provider outlives every call.
    void SetProvider(CCommunicationProvider* provider) { m_provider = provider; }
    /// For the next Reconnect. The schema version is 0.0.0.0 then, at which the system tag is not sent.
    void SetConnectionParameters(std::u16string_view tag, uint8_t shortAddress,
                                 std::u16string_view systemTag);
    /// For the next Reconnect, when the device has taken another address.
    void SetShortAddress(uint8_t shortAddress);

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
    /// Further errors: UnexpectedResponse when the device's reply names another command; NoConnection when
    /// the connection leads to another device than the accepted one, or to one that does not tell.
    std::u16string DataExchange(uint8_t command, std::u16string_view request, HartStatus& status) override;

    /// Whether the accepted device has said who it is on this connection.
    bool ServesAcceptedDevice() const {
        return m_answering != 0 && m_answering == m_accepted && IsConnected();
    }
    /// Accepts the device that has said last who it is. True when it takes the place of another.
    bool AcceptDevice();
    /// Manufacturer, type and device ID of the accepted one; 0 before the first.
    uint64_t GetAcceptedDevice() const { return m_accepted; }

private:
    struct ConnectionParameters {
        std::u16string tag;
        uint8_t shortAddress = 0;
        std::u16string systemTag;
        SchemaVersion version;
    };

    CCommunicationProvider& Provider() const;
    /// False while the device is too busy to say who it is; the status tells so. Error: NoConnection.
    bool MeetsAcceptedDevice(HartStatus& status);
    /// Gives the parameters as they are afterwards.
    ConnectionParameters LimitSchemaVersion(const SchemaVersion& highest);

    std::atomic<CCommunicationProvider*> m_provider = nullptr;
    std::atomic<uint64_t> m_accepted = 0;
    /// 0 until a device has said who it is on this connection.
    std::atomic<uint64_t> m_answering = 0;
    std::mutex m_lock; // guards the parameters; never held across a call
    ConnectionParameters m_parameters;
};
