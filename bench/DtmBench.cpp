// The whole DTM as a frame meets it: through COM, against a channel without delay.
#include "bench/Plant.h"

#include <malloc.h>

#include <deque>
#include <filesystem>

namespace {

/// A compare is nothing but exchanges; its time is divided among them.
void ExchangeThroughTheFrame(benchmark::State& state) {
    ReadPlant plant(state);
    plant.frame.Connect();
    // Drops the traffic of connecting, so that the counter below covers the compares alone.
    plant.line.ResetTraffic();
    for (auto _ : state)
        plant.frame.Compare();
    // The rate is exchanges per second, and kInvert turns it into seconds per exchange: 500
    // exchanges in 2 s give 0.004 s.
    state.counters["one exchange"] = {static_cast<double>(plant.line.GetTraffic().exchanges),
                                      benchmark::Counter::kIsRate | benchmark::Counter::kInvert};
}
BENCHMARK(ExchangeThroughTheFrame)->UseRealTime()->Unit(benchmark::kMillisecond);

/// Each round includes the release of the instance before.
void SetUpFurtherDtm(benchmark::State& state) {
    ReadPlant plant(state);
    for (auto _ : state)
        plant.frame.InitNew(Host::CreateDtm());
}
BENCHMARK(SetUpFurtherDtm)->UseRealTime()->Unit(benchmark::kMillisecond);

void LoadFurtherDtm(benchmark::State& state) {
    ReadPlant plant(state);
    // A copy, because Store overwrites plant.stored whenever the frame saves.
    const std::string stream = plant.stored;
    for (auto _ : state)
        plant.frame.Load(Host::CreateDtm(), stream);
}
BENCHMARK(LoadFurtherDtm)->UseRealTime()->Unit(benchmark::kMillisecond);

void GetParameters(benchmark::State& state) {
    ReadPlant plant(state);
    for (auto _ : state)
        plant.frame.GetParameters();
}
BENCHMARK(GetParameters)->Unit(benchmark::kMillisecond);

void Save(benchmark::State& state) {
    ReadPlant plant(state);
    for (auto _ : state)
        plant.frame.Save();
}
BENCHMARK(Save)->Unit(benchmark::kMillisecond);

double CountThreads() {
    // Linux keeps one entry per thread of the process in this directory, so the distance is the
    // number of threads.
    const std::filesystem::directory_iterator threads("/proc/self/task");
    return static_cast<double>(std::distance(begin(threads), end(threads)));
}

void ThousandDtms(benchmark::State& state) {
    constexpr int count = 1000;
    ReadPlant plant(state);
    const std::string stream = plant.stored;
    // A deque leaves its elements in place when it grows at the end, so no loaded frame has to
    // move. It is declared outside the loop to keep the frames alive until the counters are taken.
    std::deque<Host::Frame> frames;
    const size_t bytesBefore = mallinfo2().uordblks;
    for (auto _ : state) {
        for (int i = 0; i < count; ++i)
            frames.emplace_back(plant.settings, plant, plant.line).Load(Host::CreateDtm(), stream);
    }
    // All frames still exist here, so the difference is what they hold: 102,400,000 bytes would
    // give 100 KiB each.
    state.counters["KiB each"] = static_cast<double>(mallinfo2().uordblks - bytesBefore) / count / 1024;
    state.counters["threads"] = CountThreads();
}
// A single iteration, because the frames pile up from round to round while the counter divides by
// the count of one round.
BENCHMARK(ThousandDtms)->Iterations(1)->Unit(benchmark::kMillisecond);

} // namespace
