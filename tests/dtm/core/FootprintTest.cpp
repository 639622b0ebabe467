#include "tests/support/HostedDtm.h"

#include <malloc.h>

#include <deque>
#include <thread>

namespace {

using Footprint = HostedDtm;

std::ptrdiff_t CountThreads() {
    return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {});
}

TEST_F(Footprint, AFurtherInstanceTakesAtMost400KiBAndNoThreadWhileItIsOffline) {
    constexpr size_t Instances = 8;
    StartUploaded();
    ASSERT_TRUE(frame.Disconnect() && frame.Save());
    Settle();
    const std::string stream = stored;
    const std::ptrdiff_t threads = CountThreads();

    // The sanitizers have their own allocators, of which mallinfo2 sees nothing.
    const size_t bytes = mallinfo2().uordblks;
    const Host::FrameSettings settings{.schemaFolder = FromUtf8(SchemaFolder().string())};
    std::deque<Host::Frame> frames;
    for (size_t i = 0; i < Instances; ++i)
        frames.emplace_back(settings, static_cast<FrameListener&>(*this), line).Load(CreateDtm(), stream);
    EXPECT_LE(mallinfo2().uordblks, bytes + Instances * 400 * 1024);
    EXPECT_LE(CountThreads(), threads);

    for (Host::Frame& further : frames)
        ASSERT_TRUE(further.Connect() && further.Disconnect());
    Settle();
    // A thread that has ended takes a moment of real time to leave the process.
    for (int tries = 0; tries < 5000 && CountThreads() > threads; ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_LE(CountThreads(), threads);
}

} // namespace
