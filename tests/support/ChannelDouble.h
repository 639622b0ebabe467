// A channel object that only passes on the parameter document that it is given.
#pragma once

#include "platform/com/Object.h"
#include "platform/fdt/IChannelConfiguration.h"

#include <functional>
#include <string>

// Hands each parameter document to the callback given at construction, together with the channel
// id that was set last. SetChannelId has to come before SetParameterXML, or the callback gets an
// empty id. Supported protocols are accepted and dropped, and the remaining calls answer
// E_NOTIMPL.
class ChannelDouble final : public ComObject<IChannelConfiguration> {
public:
    using Receiver = std::function<void(const std::u16string& id, std::u16string_view document)>;

    explicit ChannelDouble(Receiver receiver)
        : m_receiver(std::move(receiver)) {}

    HRESULT SetChannelId(BSTR id) override { return m_id = TextOf(id), S_OK; }
    HRESULT AddSupportedProtocol(BSTR, BSTR) override { return S_OK; }
    // The callback runs before this call returns, and the caller gets S_OK whatever the callback
    // made of the document.
    HRESULT SetParameterXML(BSTR document) override { return m_receiver(m_id, TextOf(document)), S_OK; }

    HRESULT GetParameterXML(BSTR*) override { return E_NOTIMPL; }
    HRESULT IsChannelProtected(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT GetCapabilities(uint32_t*) override { return E_NOTIMPL; }
    HRESULT GetChannelId(BSTR*) override { return E_NOTIMPL; }
    HRESULT GetChannelTag(BSTR*) override { return E_NOTIMPL; }
    HRESULT SetChannelTag(BSTR) override { return E_NOTIMPL; }
    HRESULT GetSupportedProtocolsXML(BSTR*) override { return E_NOTIMPL; }

private:
    Receiver m_receiver;
    std::u16string m_id;
};
