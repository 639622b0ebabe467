// A frame with its simulated transmitter, on a channel without delay.
#pragma once

#include "frame/host/Frame.h"
#include "frame/host/Installation.h"
#include "platform/com/Apartment.h"
#include "platform/com/Registry.h"
#include "platform/threads/Clock.h"

#include <benchmark/benchmark.h>

struct Plant : Host::FrameListener {
    Plant() { [[maybe_unused]] static const bool privateClassStore = (SetRegistryFile({}), true); }

    bool Store(std::string_view stream) override {
        stored = stream;
        return true;
    }

    ComScope com;
    std::string stored;
    Simulation::SimulatedTransmitter transmitter;
    Simulation::HartLine line{transmitter};
    Host::FrameSettings settings{.schemaFolder = Host::SchemaFolder()};
    Host::Frame frame{settings, *this, line};
};

/// With an instance that has read its transmitter, and the stream of it.
struct ReadPlant : Plant {
    explicit ReadPlant(benchmark::State& state) {
        const TestClock clock; // the transmitter's pauses take no time
        frame.InitNew(Host::CreateDtm());
        if (!frame.Connect() || !frame.Run(Host::Transfer::Upload) || !frame.Disconnect() || !frame.Save())
            state.SkipWithError("the upload failed");
    }
};
