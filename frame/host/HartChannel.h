// The frame's communication channel: a HART master on a simulated line.
#pragma once

#include "frame/host/Inspector.h"
#include "frame/simulation/HartLine.h"
#include "platform/com/Object.h"
#include "platform/fdt/IFdtCommunication.h"
#include "platform/threads/Window.h"

#include <deque>
#include <functional>

namespace Host {

enum class LineSpeed { Instant, Bits1200 };

/// Holds one connection at a time. It accepts a request at once and answers it later, in order, while the
/// frame's thread dispatches messages. Belongs to that thread.
class HartChannel final : public ComObject<IFdtCommunication>, private CWindowImpl {
public:
    /// Line and inspector are used until Close.
    HartChannel(Simulation::HartLine& line, FrameVersion version, const Inspector& inspector);

    /// Refuses every request from now on and releases the DTM's sink.
    void Close();
    void SetSpeed(LineSpeed speed) { m_speed = speed; }
    /// A stalled channel accepts requests and keeps them; they are served when it runs again.
    void SetStalled(bool stalled);
    /// Ends the connection from the channel's side, as when the modem is unplugged.
    void AbortConnection();

    bool IsConnected() const { return !m_reference.empty(); }
    /// Whether a request waits for its answer.
    bool IsBusy() const { return !m_requests.empty() || m_answer; }
    /// The codes of manufacturer and device type, as in "20 46". Until they are known, any device will do.
    void SetExpectedDevice(std::u16string codes) { m_expectedDevice = std::move(codes); }
    /// Whether a valid answer has come to the latest request on this connection, if there was one.
    bool IsAnswered() const { return m_isAnswered; }
    /// Whether that was the identity of another type of device than the expected one.
    bool IsOtherDevice() const { return m_isOtherDevice; }
    /// The polling address that the last connect request named.
    const std::u16string& ShortAddress() const { return m_shortAddress; }

    /// Called when one of these two changes.
    std::function<void()> onAnsweredChanged;

    HRESULT Abort(BSTR request) override;
    HRESULT ConnectRequest(IFdtCommunicationEvents* sink, BSTR invokeId, BSTR protocolId, BSTR request,
                           VARIANT_BOOL* result) override;
    HRESULT DisconnectRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) override;
    HRESULT TransactionRequest(BSTR invokeId, BSTR request, VARIANT_BOOL* result) override;
    HRESULT GetSupportedProtocols(BSTR* protocols) override;
    HRESULT SequenceBegin(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SequenceStart(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SequenceEnd(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }

private:
    struct Request;
    /// Delivers the answer to the sink.
    using Answer = std::function<void()>;
    using Service = Answer (HartChannel::*)(const Request&);
    struct Request {
        Service service;
        ComPtr<IFdtCommunicationEvents> sink;
        Bstr invokeId;
        IXMLDOMDocument2 document;
    };

    HRESULT Accept(Service service, BSTR invokeId, BSTR request, VARIANT_BOOL* result);
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result) override;
    void ServeNext();
    void DeliverAnswer();
    void DropConnection();

    Answer Connect(const Request& request);
    Answer Disconnect(const Request& request);
    Answer Exchange(const Request& request);
    void SetAnswered(bool answered, bool isOtherDevice = false);
    bool IsOtherIdentity(const Simulation::Telegram& reply) const;
    bool NamesTheConnection(const Request& request) const;

    Simulation::HartLine* m_line;
    const Inspector* m_inspector;
    const FrameVersion m_version;
    LineSpeed m_speed = LineSpeed::Instant;
    bool m_stalled = false;
    ComPtr<IFdtCommunicationEvents> m_sink;
    std::u16string m_reference;
    std::u16string m_shortAddress;
    std::u16string m_expectedDevice;
    bool m_isAnswered = true;
    bool m_isOtherDevice = false;
    std::deque<Request> m_requests;
    /// That of the request which is on the line.
    Answer m_answer;
};

} // namespace Host
