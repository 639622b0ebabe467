// The DTM's processor time against a channel without delay: for one HART exchange, from encoding the request
// to storing the reply, and for a whole upload.
#include "dtm/DeviceModel/common/CommonServices.h"
#include "dtm/DeviceModel/exchange/HARTCommunicationService.h"
#include "dtm/DtmSpecific/VatnorDeviceModel.h"
#include "platform/threads/Clock.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/SimulatedHartAccess.h"
#include "tests/support/SmallDataSet.h"

#include <benchmark/benchmark.h>

namespace {

/// Answers everything with one of two replies in turn, so that each exchange brings new values.
class InstantDevice final : public IHartAccessSynchron {
public:
    // Ownership is granted at once and the connection always stands, so no waiting for the channel
    // enters the measured time.
    bool ObtainOwnership(uint32_t) override { return true; }
    void ReleaseOwnership() override {}
    bool IsConnected() const override { return true; }
    void Reconnect() override {}
    std::u16string DataExchange(uint8_t, std::u16string_view, HartStatus&) override {
        // Flipped before the choice, so the first exchange gets the reply that begins with 12. The
        // status stays as the caller passed it.
        m_odd = !m_odd;
        return m_odd ? u"12343F800000070203046C" : u"4321400000000803056D41";
    }

private:
    bool m_odd = false;
};

constexpr CHARTResponseCode Codes[] = {{0, ResponseCodeType::Success, u"no_command_specific_errors"}};

void Exchange(benchmark::State& state) {
    RecordingDTMBase base;
    CCommonServices commonServices;
    SmallDataSet data(commonServices);
    data.memory.SetNotificationSink(&base);
    data.memory.CreateEditBuffer();
    InstantDevice device;
    const CBaseLibraryInterfaces interfaces = base.Interfaces(&device);
    CHARTCommunicationService service(interfaces, commonServices, data.container);

    // The masks 0x0F and 0xF0 do not overlap and together cover eight bits, so LowBits and
    // HighBits can share one byte.
    const CTransactionItem items[] = {
        CTransactionItem::Parameter(data.Count), CTransactionItem::Parameter(data.Gain),
        CTransactionItem::Parameter(data.LowBits, 0x0F), CTransactionItem::Parameter(data.HighBits, 0xF0),
        CTransactionItem::Parameter(data.Day)};
    CHARTCommand command(35, Codes);
    command.SetItems(0, items, items);
    // The command has to be known to the assembler before the loop asks for {35, 0}: command
    // number 35 with the item lists set under 0.
    service.GetCommandAssembler()->AddCommand(std::move(command));

    for (auto _ : state) {
        service.ExecuteWriteCommand({35, 0});
        // The recorder would otherwise gather the notifications of all rounds, and its growing
        // list would weigh on the later ones.
        base.told.clear();
    }
}
BENCHMARK(Exchange);

void UploadOfEverything(benchmark::State& state) {
    const TestClock clock; // the pauses take no time
    // The order of these declarations matters: the model is destroyed first, so the line, the
    // access and the base that it was given outlive it.
    Simulation::SimulatedTransmitter device;
    Simulation::HartLine line(device);
    SimulatedHartAccess access(line);
    RecordingDTMBase base;
    CVatnorDeviceModel model;
    model.Initialize(base, access, UIServiceVariant::MenuBuilder, nullptr, u"Offline", u"Online");

    for (auto _ : state) {
        // Reset in each round, so that the counters after the loop describe the last upload and
        // not the sum of all. A plain counter is not divided by the number of iterations.
        line.ResetTraffic();
        bool aborted = false;
        if (!model.GetUploadService()->PerformUploadFromDevice(aborted))
            state.SkipWithError("the upload failed");
        base.told.clear();
    }
    state.counters["exchanges"] = line.GetTraffic().exchanges;
    state.counters["seconds on the line"] = line.GetTraffic().Duration().count();
}
BENCHMARK(UploadOfEverything)->Unit(benchmark::kMicrosecond);

} // namespace
