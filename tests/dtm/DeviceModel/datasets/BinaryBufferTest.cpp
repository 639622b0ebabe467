#include "dtm/DeviceModel/datasets/BinaryBuffer.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace {
CBinaryBuffer Buffer(std::u16string_view hexadecimal) {
    CBinaryBuffer buffer;
    buffer.SetFromHexString(hexadecimal);
    return buffer;
}
} // namespace

TEST(BinaryBufferTest, KeepsNumbersLeastSignificantByteFirst) {
    CBinaryBuffer buffer;
    buffer.AppendZeros(19);
    buffer.WriteUInt16(0x1234, 0);
    buffer.WriteInt24(-2, 2);
    buffer.WriteUInt24(0xABCDEF, 5);
    buffer.WriteUInt32(0x01020304, 8);
    buffer.WriteFloat(1.0F, 12);
    buffer.WriteUInt24(0xFFFFFF, 16);
    EXPECT_EQ(buffer.ToHexString(), u"3412FEFFFFEFCDAB040302010000803FFFFFFF");

    EXPECT_EQ(buffer.ReadUInt16(0), 0x1234);
    EXPECT_EQ(buffer.ReadInt24(2), -2);
    EXPECT_EQ(buffer.ReadUInt24(5), 0xABCDEFU);
    EXPECT_EQ(buffer.ReadUInt32(8), 0x01020304U);
    EXPECT_EQ(buffer.ReadFloat(12), 1.0F);
    EXPECT_EQ(Buffer(u"000080").ReadInt24(0), -8388608);
}

TEST(BinaryBufferTest, ReadsMissingBytesAsZeroAndRefusesToBeginPastTheEnd) {
    const CBinaryBuffer buffer = Buffer(u"01AB");
    EXPECT_EQ(buffer.ReadUInt16(1), 0x00AB);
    uint8_t bytes[4] = {};
    EXPECT_EQ(buffer.Read(1, bytes, 4), 1U);
    EXPECT_THROW(buffer.ReadUInt8(2), std::runtime_error);
    EXPECT_THROW(CBinaryBuffer().ReadUInt8(0), std::runtime_error);
}

TEST(BinaryBufferTest, ARefusedWriteChangesNothing) {
    CBinaryBuffer buffer = Buffer(u"010203");
    EXPECT_THROW(buffer.WriteInt24(8388608, 0), std::range_error);
    EXPECT_THROW(buffer.WriteInt24(-8388609, 0), std::range_error);
    EXPECT_THROW(buffer.WriteUInt24(0x1000000, 0), std::range_error);
    EXPECT_THROW(buffer.WriteUInt8(1, 4), std::runtime_error);
    EXPECT_THROW(buffer.SetFromHexString(u"0G"), std::runtime_error);
    EXPECT_EQ(buffer.ToHexString(), u"010203");
}
