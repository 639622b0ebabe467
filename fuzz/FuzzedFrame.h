// The DTM's real module in a frame that checks every document, for targets that go through the whole DTM.
#pragma once

#include "frame/host/Frame.h"
#include "platform/com/Apartment.h"
#include "platform/com/Classes.h"
#include "platform/com/Library.h"
#include "platform/com/Registry.h"
#include "platform/text/Utf.h"
#include "platform/threads/Clock.h"
#include "tests/support/Modules.h"

#include <cstdio>
#include <cstdlib>
#include <filesystem>

/// A new instance with a new transmitter, on held time. Whatever the DTM does wrong ends the process.
class FuzzedFrame : private Host::FrameListener {
public:
    /// For LLVMFuzzerInitialize: the fuzzer sees the coverage only of modules that are loaded by then.
    static void LoadModule() {
        CoInitialize();
        SetRegistryFile({});
        CheckError(RegisterLibrary(ModulePath(u"VatnorDtm.dll")));
        // While one DTM lives, the others find the language and the schemas loaded.
        static FuzzedFrame* volatile resident = new FuzzedFrame;
        resident->m_clock.reset();
    }

    FuzzedFrame() { frame.InitNew(CreateDtm()); }

    /// The instance describes itself validly, and so does one that is loaded from what it stores.
    void CheckInstance() {
        Require(!frame.GetParameters().xml().empty(), u"There is no parameter document.");
        Require(frame.Save(), u"The instance cannot be saved.");
        frame.Load(CreateDtm(), std::string(m_stored));
        Require(!frame.GetParameters().xml().empty(), u"The loaded instance has no parameter document.");
    }

private:
    static ComPtr<IDtm> CreateDtm() { return CreateInstance<IDtm>(u"VantorDtm.DTMCore"); }
    static void Require(bool holds, std::u16string_view otherwise) {
        if (holds)
            return;
        std::fprintf(stderr, "%s\n", ToUtf8(otherwise).c_str());
        std::abort();
    }

    void OnViolation(std::u16string_view what) override { Require(false, what); }
    UserAnswer Ask(const Host::UserMessage&) override { return UserAnswer::Ok; }
    bool Store(std::string_view stream) override {
        m_stored = stream;
        return true;
    }

    std::optional<TestClock> m_clock{std::in_place};
    std::string m_stored;
    Simulation::SimulatedTransmitter m_device;

public:
    Simulation::HartLine line{m_device};
    Host::Frame frame{{.schemaFolder = FromUtf8(std::filesystem::absolute("platform/fdt/schemas").string()),
                       .inspects = true},
                      *this,
                      line};
};
