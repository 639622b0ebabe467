// Answers of a frame's channel that says whatever it likes, through whichever method of the sink it likes.
#include "dtm/base/BaseException.h"
#include "dtm/communication/CommunicationProvider.h"
#include "dtm/communication/HART/HartAccessSynchron.h"
#include "tests/support/DtmStatusDouble.h"
#include "tests/support/FdtInterfacesDouble.h"
#include "tests/support/ScriptedChannel.h"

#include <cstdlib>

namespace {

using Request = ScriptedChannel::Request;

struct Line : DtmStatusDouble, FdtInterfacesDouble {
    Line() {
        state = DTMState::CommunicationSet;
        SetCommunication(channel.Get());
        provider.Initialize(this);
        hart.SetProvider(&provider);
    }

    ComPtr<ScriptedChannel> channel = MakeObject<ScriptedChannel>();
    CCommunicationProvider provider;
    CHartAccessSynchron hart;
};

} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static Line& line = *new Line; // never destroyed: its thread runs until the process ends
    ScriptedChannel& channel = *line.channel.Get();

    // The first byte chooses the request, the second how it is answered; the rest is the answer.
    if (size < 2)
        return 0;
    const int call = data[0] % 4;
    const int method = data[1] % 5;
    const std::u16string text(data + 2, data + size);

    line.hart.Abort();
    if (call != 0) {
        channel.onRequest = [&](const Request& request) { channel.Answer(request, channel.Connected()); };
        line.hart.Reconnect();
    }
    channel.onRequest = [&](const Request& request) {
        if (method == 4)
            channel.sink->OnAbort(Bstr(text).Get());
        if (method >= 3)
            channel.Answer(request, text, text);
        else
            channel.Answer({static_cast<ScriptedChannel::Kind>(method), request.invokeId, {}}, text);
    };
    try {
        HartStatus status;
        if (call == 0)
            line.hart.Connect(u"tag", 0, u"system", {1, 2, 1, 0});
        else if (call == 1)
            line.hart.Disconnect();
        else
            line.hart.DataExchange(call == 2 ? 1 : 127, u"00", status);
    } catch (const CBaseException&) {
    }

    // The DTM is never left on its way, and is online exactly when it has a connection.
    const bool connected = !line.provider.GetCommunicationReference().empty();
    if (line.state != (connected ? DTMState::Online : DTMState::CommunicationSet))
        std::abort();

    channel.requests.clear();
    channel.aborts.clear();
    line.TakeTold();
    return 0;
}
