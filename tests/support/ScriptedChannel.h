// A frame's HART channel that does with each request what the test says.
#pragma once

#include "dtm/base/Conversions.h"
#include "platform/com/Object.h"
#include "platform/fdt/IFdtCommunication.h"
#include "platform/fdt/IFdtCommunicationEvents2.h"

#include <functional>
#include <string>
#include <vector>

/// Belongs to the thread that made it. Unless told otherwise it accepts every request and answers none.
class ScriptedChannel final : public ComObject<IFdtCommunication> {
public:
    // Decides which method of the sink Answer calls.
    enum class Kind { Connect, Disconnect, Transaction };
    struct Request {
        Kind kind;
        std::u16string invokeId;
        std::u16string document;
    };

    /// Runs inside the DTM's call.
    std::function<void(const Request&)> onRequest = [](const Request&) {};
    // Returned by the three kinds of request and by GetSupportedProtocols. It is independent of
    // the acceptance, so a test can combine a failure with an accepted request.
    HRESULT result = S_OK;
    VARIANT_BOOL accepted = VARIANT_TRUE;

    // Empty until the first connect request, so Answer needs one before it. A later connect
    // request replaces it.
    ComPtr<IFdtCommunicationEvents> sink;
    std::u16string protocol;
    std::vector<Request> requests;
    std::vector<std::u16string> aborts;

    /// Through the sink's method for that kind of request.
    HRESULT Answer(const Request& request, std::u16string_view response) const {
        // Named variables keep both strings alive until the sink has returned.
        const Bstr id(request.invokeId);
        const Bstr text(response);
        if (request.kind == Kind::Connect)
            return sink->OnConnectResponse(id.Get(), text.Get());
        if (request.kind == Kind::Disconnect)
            return sink->OnDisconnectResponse(id.Get(), text.Get());
        return sink->OnTransactionResponse(id.Get(), text.Get());
    }
    /// As a channel of FDT 1.2.1 answers a connect request.
    HRESULT Answer(const Request& request, std::u16string_view parent, std::u16string_view response) const {
        // Needs a sink that also implements IFdtCommunicationEvents2. The temporary strings last
        // until the end of the whole statement, and so for the duration of the call.
        return sink.As<IFdtCommunicationEvents2>()->OnConnectResponse2(
            Bstr(request.invokeId).Get(), Bstr(parent).Get(), Bstr(response).Get());
    }

    static std::u16string Connected(const std::u16string& reference = u"ref-1") {
        return u"<FDT><ConnectResponse communicationReference='" + reference + u"'/></FDT>";
    }
    // The bytes go into the attribute exactly as given. The device status 64 and the response code
    // 0 are fixed, so a test of other states has to write its own document.
    static std::u16string Reply(uint8_t command, const std::u16string& bytes) {
        return u"<FDT xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><DataExchangeResponse commandNumber='" +
               CConversions::byte_to_string(command) +
               u"'><Status deviceStatus='64'><CommandResponse value='0'/></Status>"
               u"<fdt:CommunicationData byteArray='" +
               bytes + u"'/></DataExchangeResponse></FDT>";
    }

    // Noted apart from the requests: it does not run onRequest, and it succeeds whatever the
    // result is set to.
    HRESULT Abort(BSTR request) override { return aborts.emplace_back(TextOf(request)), S_OK; }
    HRESULT ConnectRequest(IFdtCommunicationEvents* events, BSTR id, BSTR protocolId, BSTR request,
                           VARIANT_BOOL* answer) override {
        // Stored before Take runs the test's function, so that this function can already answer
        // the connect request from inside the call.
        sink = events;
        protocol = TextOf(protocolId);
        return Take(Kind::Connect, id, request, answer);
    }
    HRESULT DisconnectRequest(BSTR id, BSTR request, VARIANT_BOOL* answer) override {
        return Take(Kind::Disconnect, id, request, answer);
    }
    HRESULT TransactionRequest(BSTR id, BSTR request, VARIANT_BOOL* answer) override {
        return Take(Kind::Transaction, id, request, answer);
    }
    HRESULT GetSupportedProtocols(BSTR* protocols) override {
        // Allocates the string even when the result is a failure; freeing it is up to the caller.
        return *protocols = SysAllocString(u"<FDT/>"), result;
    }
    HRESULT SequenceBegin(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SequenceStart(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SequenceEnd(BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }

private:
    // The common way of the three kinds of request, which differ only in the kind that is noted.
    HRESULT Take(Kind kind, BSTR id, BSTR document, VARIANT_BOOL* answer) {
        // A local copy, because the test's function may cause further requests. These make the
        // vector grow and would invalidate a reference to its element.
        const Request request{kind, std::u16string(TextOf(id)), std::u16string(TextOf(document))};
        requests.push_back(request);
        // Runs after the request is noted and before the answer is read, so the function finds its
        // request in the list and can still change acceptance and result for it.
        onRequest(request);
        *answer = accepted;
        return result;
    }
};
