// What the online user interface asks for after every exchange: the state of the controls of a page.
#include "dtm/DeviceModel/parameters/CodedParameter.h"
#include "dtm/DtmSpecific/VatnorDeviceModel.h"
#include "dtm/DtmSpecific/tables/StorageOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/LanguageSupport.h"
#include "frame/simulation/SimulatedTransmitter.h"
#include "tests/support/RecordingDTMBase.h"
#include "tests/support/SimulatedHartAccess.h"

#include <benchmark/benchmark.h>

#include <algorithm>

namespace {

constexpr size_t ControlCount = 25;

/// Every nth parameter of the transmitter: numbers, texts, and enumerations with all their choices.
std::vector<int32_t> MixedPage(const IVirtualMemory&) {
    // The division rounds down: 260 entries would give a step of 10 and the indexes 0, 10 and so
    // on to 240, so the last one stays inside the table. With fewer than 25 entries the step would
    // be 0 and the first parameter would repeat.
    constexpr size_t step = std::size(Transmitter::StorageOrder) / ControlCount;
    std::vector<int32_t> ids;
    for (size_t index = 0; index < ControlCount; ++index)
        ids.push_back(Transmitter::StorageOrder[index * step]);
    return ids;
}

/// More than any real page holds: the enumerations with the most choices.
std::vector<int32_t> LongestEnumerations(const IVirtualMemory& dataSet) {
    std::vector<int32_t> ids(std::begin(Transmitter::StorageOrder), std::end(Transmitter::StorageOrder));
    // The projection sorts the ids by their number of choices, largest first. A parameter that is
    // not coded counts as 0 and moves to the end. The stable sort keeps the storage order among
    // equals, so the selection is the same in every run.
    std::ranges::stable_sort(ids, std::greater(), [&](int32_t id) {
        const auto* coded = dynamic_cast<const CCodedParameter*>(dataSet.GetParameter(id));
        return coded ? coded->GetEntryCount() : 0;
    });
    // This cuts the list to the front entries; a table shorter than ControlCount would be filled
    // up with zeros.
    ids.resize(ControlCount);
    return ids;
}

// Both selections have to fit this pointer type, which is why MixedPage takes a data set without
// using it.
void ViewDataOf25Controls(benchmark::State& state, std::vector<int32_t> (*page)(const IVirtualMemory&)) {
    // The path is relative, so the benchmark has to be started in the folder that contains dtm.
    GetLanguageSupport().SetLanguageFromFile(u".\\dtm\\XML\\Language.xml", u"1033", OldTexts::Drop);
    RecordingDTMBase base;
    Simulation::SimulatedTransmitter transmitter;
    Simulation::HartLine line(transmitter);
    SimulatedHartAccess access(line);
    CVatnorDeviceModel model;
    model.Initialize(base, access, UIServiceVariant::MenuBuilder, nullptr, {}, {});

    std::u16string request = u"<ListOfControls>";
    // The ids 7 and 9 would add <Control tag='7'/><Control tag='9'/>. The request is complete
    // before the loop, so only GetViewData is timed.
    for (const int32_t id : page(model.GetParameters().GetDataSet(OnlineDataSet)))
        request += u"<Control tag='" + CConversions::int_to_string(id) + u"'/>";
    request += u"</ListOfControls>";

    size_t length = 0;
    for (auto _ : state)
        length = model.GetUIService()->GetViewData(OnlineDataSet, request).size();
    state.counters["characters"] = static_cast<double>(length);
}
BENCHMARK_CAPTURE(ViewDataOf25Controls, Mixed, MixedPage)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ViewDataOf25Controls, LongestEnumerations, LongestEnumerations)
    ->Unit(benchmark::kMillisecond);

} // namespace
