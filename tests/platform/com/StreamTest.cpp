#include "platform/com/Stream.h"
#include "platform/com/ComPtr.h"

#include <gtest/gtest.h>

#include <array>

TEST(MemoryStream, GrowsAndReadsWhatIsThere) {
    ComPtr<IStream> stream;
    ASSERT_EQ(CreateStreamOnHGlobal(stream.Out()), S_OK);

    ULONG count = 0;
    EXPECT_EQ(stream->Write("abcdef", 6, &count), S_OK);
    EXPECT_EQ(count, 6U);

    uint64_t position = 0;
    EXPECT_EQ(stream->Seek(-2, STREAM_SEEK_END, &position), S_OK);
    EXPECT_EQ(position, 4U);
    std::array<char, 4> data{};
    EXPECT_EQ(stream->Read(data.data(), 4, &count), S_OK);
    EXPECT_EQ(count, 2U);
    EXPECT_STREQ(data.data(), "ef");

    EXPECT_EQ(stream->Seek(-7, STREAM_SEEK_CUR, nullptr), E_INVALIDARG);
    EXPECT_EQ(stream->Seek(0, 3, nullptr), E_INVALIDARG);

    // A gap is filled with zeros; reading behind the end finds nothing.
    EXPECT_EQ(stream->Seek(2, STREAM_SEEK_CUR, nullptr), S_OK);
    EXPECT_EQ(stream->Read(data.data(), 1, &count), S_OK);
    EXPECT_EQ(count, 0U);
    EXPECT_EQ(stream->Write("x", 1, nullptr), S_OK);
    EXPECT_EQ(stream->Seek(6, STREAM_SEEK_SET, nullptr), S_OK);
    EXPECT_EQ(stream->Read(data.data(), 4, &count), S_OK);
    EXPECT_EQ(count, 3U);
    EXPECT_EQ(data, (std::array<char, 4>{'\0', '\0', 'x', '\0'}));

    EXPECT_EQ(stream->Seek(INT64_MAX, STREAM_SEEK_SET, nullptr), S_OK);
    EXPECT_EQ(stream->Write("x", 1, &count), E_OUTOFMEMORY);
    EXPECT_EQ(count, 0U);
}
