// A careless user on a bad line, through the frame's window with both controls.
//
// CARELESS=<first seed>,<seeds>,<steps of each> in the environment gives a longer run, or repeats one.
#include "tests/frame/careless/CarelessUser.h"

#include "platform/com/Registry.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

/// A run that has not done all of these has stayed on the surface.
constexpr const char* Depths[] = {
    "zero trimmed", "lower point trimmed", "upper point trimmed", "PV reranged",   "SV reranged",
    "4 mA trimmed", "20 mA trimmed",       "loop fixed",          "loop released", "trend exported"};

void RunSeed(uint32_t seed, int steps, Tally& tally) {
    Journal journal(seed, steps);
    std::optional<Workplace> workplace(
        std::in_place, seed % 2 == 0 ? Host::FrameVersion::Fdt_1_2 : Host::FrameVersion::Fdt_1_2_1, journal,
        tally);
    CarelessUser user(seed, *workplace, journal);
    workplace->Start();
    for (int step = 0; step < steps && !testing::Test::HasFailure(); ++step, ++tally["steps"])
        user.Step();
    if (!testing::Test::HasFailure())
        user.Recover();
    if (!testing::Test::HasFailure())
        user.GoHome();
    workplace.reset(); // may still ask the user
    ++tally["seeds"];
    std::printf("Seed %u has ended\n", seed);
    std::fflush(stdout);
}

TEST(ACarelessUserOnABadLine, LeavesNothingLockedFixedOrDamaged) {
    SetRegistryFile({});
    uint32_t seed = 1;
    uint32_t seeds = 2;
    int steps = 75;
    const char* const wish = std::getenv("CARELESS");
    ASSERT_TRUE(!wish || std::sscanf(wish, "%u,%u,%d", &seed, &seeds, &steps) == 3) << wish;

    Tally tally;
    for (const uint32_t end = seed + seeds; seed < end && !HasFailure(); ++seed)
        RunSeed(seed, steps, tally);

    // How far a seed gets may depend on the timing of threads, so the usual run goes on until it is deep
    // enough.
    const auto isReached = [&](const char* depth) { return tally.contains(depth); };
    constexpr uint32_t lastSeed = 12;
    while (!wish && !HasFailure() && seed <= lastSeed && !std::ranges::all_of(Depths, isReached))
        RunSeed(seed++, steps, tally);

    for (const auto& [what, count] : tally)
        std::printf("%8d %s\n", count, what.c_str());
    if (wish || HasFailure())
        return;
    for (const char* const depth : Depths)
        EXPECT_TRUE(isReached(depth)) << "Never: " << depth;
}

} // namespace
