// Connects a device model to a simulated line, without a frame in between.
#pragma once

#include "dtm/base/BaseException.h"
#include "dtm/base/Conversions.h"
#include "dtm/communication/HART/IHartAccessSynchron.h"
#include "frame/simulation/HartLine.h"
#include "platform/threads/Wait.h"

/// Acts as the HART master: a reply to another command counts as no reply. The line must outlive it.
class SimulatedHartAccess final : public IHartAccessSynchron {
public:
    explicit SimulatedHartAccess(Simulation::HartLine& line)
        : m_line(line) {}

    bool ObtainOwnership(uint32_t milliseconds) override {
        return WaitForSingleObject(m_ownership, milliseconds) == WAIT_OBJECT_0;
    }
    void ReleaseOwnership() override { m_ownership.Release(); }

    bool IsConnected() const override { return m_line.IsConnected(); }
    void Reconnect() override {
        if (!m_line.Connect())
            throw CBaseException(ErrorCode::NoConnection);
    }

    std::u16string DataExchange(uint8_t command, std::u16string_view request, HartStatus& status) override {
        const auto reply = m_line.Exchange(command, CConversions::to_byte_array(request));
        if (!reply || reply->command != command)
            throw CBaseException(ErrorCode::NoResponse);
        status.kind = reply->IsCommunicationError() ? HartStatus::Kind::CommunicationStatus
                                                    : HartStatus::Kind::CommandResponse;
        status.value = reply->firstStatus;
        status.deviceStatus = reply->deviceStatus;
        return CConversions::to_hex_string(reply->data);
    }

private:
    Simulation::HartLine& m_line;
    Mutex m_ownership;
};
