// A HART device that follows a script: each exchange is expected, and answered, in its turn.
#pragma once

#include "dtm/base/BaseException.h"
#include "dtm/base/Conversions.h"
#include "dtm/communication/HART/IHartAccessSynchron.h"
#include "platform/text/Utf.h"

#include <gtest/gtest.h>

#include <deque>
#include <optional>
#include <string>

// Plays the part of the device for code that exchanges HART commands. The test queues the
// exchanges with Expect and shapes each through the reference it gets back; DataExchange then
// takes them from the front, compares command and request, and answers or throws. Exchanges have
// to happen while the ownership is held and the device is connected. The destructor completes the
// test, as it reports exchanges that did not take place and an ownership that was kept.
class ScriptedHartAccess : public IHartAccessSynchron {
public:
    /// One exchange. Bytes are written as "0A FF". By default the device answers with success and no data.
    class Exchange {
    public:
        Exchange& Reply(std::string bytes) {
            m_reply = std::move(bytes);
            return *this;
        }
        Exchange& ResponseCode(uint8_t code) {
            m_status.value = code;
            return *this;
        }
        // Shares its value with ResponseCode, so one exchange reports either the one or the other.
        Exchange& CommunicationStatus(uint8_t status) {
            m_status.kind = HartStatus::Kind::CommunicationStatus;
            m_status.value = status;
            return *this;
        }
        Exchange& DeviceStatus(uint8_t status) {
            m_status.deviceStatus = status;
            return *this;
        }
        // Returns nothing and so ends the chain, since an exchange that fails delivers neither
        // reply nor status.
        void Fail(ErrorCode error) { m_error = error; }

    private:
        friend ScriptedHartAccess;
        uint8_t m_command = 0;
        std::string m_request;
        std::string m_reply;
        HartStatus m_status;
        std::optional<ErrorCode> m_error;
    };

    ~ScriptedHartAccess() override {
        // The message is put together only if the check fails, so front() is not called on an
        // empty script.
        EXPECT_TRUE(m_script.empty()) << "command " << int(m_script.front().m_command) << " was not sent";
        EXPECT_FALSE(m_owned) << "the ownership was not given back";
    }

    // The reference stays valid while more exchanges are added, because a deque does not move its
    // elements when it grows at the end. It ends when DataExchange removes the exchange.
    Exchange& Expect(uint8_t command, std::string request = {}) {
        Exchange& exchange = m_script.emplace_back();
        exchange.m_command = command;
        exchange.m_request = std::move(request);
        return exchange;
    }

    bool IsOwned() const { return m_owned; }
    int CountExchanges() const { return m_exchanges; }
    int CountReconnects() const { return m_reconnects; }
    /// How long the last caller would have waited for the ownership.
    uint32_t OwnershipTimeout() const { return m_ownershipTimeout; }

    bool refuseOwnership = false;
    bool connected = true;

    bool ObtainOwnership(uint32_t milliseconds) override {
        m_ownershipTimeout = milliseconds;
        // The assignment is also the answer to the caller.
        return m_owned = !refuseOwnership;
    }
    void ReleaseOwnership() override { m_owned = false; }
    bool IsConnected() const override { return connected; }
    void Reconnect() override {
        connected = true;
        ++m_reconnects;
    }

    std::u16string DataExchange(uint8_t command, std::u16string_view request, HartStatus& status) override {
        // Counts unexpected commands as well.
        ++m_exchanges;
        EXPECT_TRUE(m_owned && connected) << "command " << int(command);
        if (m_script.empty()) {
            ADD_FAILURE() << "nobody expected command " << int(command);
            // There is no exchange to answer with, so the caller has to be stopped here; to it,
            // the device seems silent.
            throw CBaseException(ErrorCode::NoResponse);
        }
        // Taken out before the checks, so that an exchange that throws is used up too and the next
        // command meets the next entry.
        const Exchange exchange = std::move(m_script.front());
        m_script.pop_front();
        EXPECT_EQ(exchange.m_command, command);
        // An expected "0A FF" matches the request "0AFF"; blanks are removed from the script's
        // side alone.
        EXPECT_EQ(WithoutBlanks(exchange.m_request), ToUtf8(request)) << "command " << int(command);
        // Thrown before the status is written, so the caller's status stays as it was.
        if (exchange.m_error)
            throw CBaseException(*exchange.m_error);
        status = exchange.m_status;
        return FromUtf8(WithoutBlanks(exchange.m_reply));
    }

private:
    static std::string WithoutBlanks(std::string text) {
        std::erase(text, ' ');
        return text;
    }

    std::deque<Exchange> m_script;
    bool m_owned = false;
    int m_exchanges = 0;
    int m_reconnects = 0;
    uint32_t m_ownershipTimeout = 0;
};
