// A transmitter whose replies hold anything: an upload succeeds or fails, and leaves a usable instance.
#include "fuzz/FuzzedFrame.h"

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    FuzzedFrame::LoadModule();
    return 0;
}

// Each three bytes are a command, a place in its replies and the byte that stands there. The first three
// places are the two status bytes and the length of the data.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    FuzzedFrame host;
    host.line.distortion = [&](Simulation::Telegram& reply) {
        for (size_t at = 0; at + 3 <= size; at += 3) {
            const uint8_t place = data[at + 1] % 40, value = data[at + 2];
            if (data[at] != reply.command)
                continue;
            if (place == 0)
                reply.firstStatus = value;
            else if (place == 1)
                reply.deviceStatus = value;
            else if (place == 2)
                reply.data.resize(value);
            else if (place - 3U < reply.data.size())
                reply.data[place - 3] = value;
        }
    };

    host.frame.Connect();
    host.frame.Run(Host::Transfer::Upload);
    host.frame.GetDeviceStatus();
    host.CheckInstance();
    return 0;
}
