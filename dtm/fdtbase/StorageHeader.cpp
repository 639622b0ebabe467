#include "dtm/fdtbase/StorageHeader.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/storage/StreamWrapper.h"

namespace {
constexpr std::u16string_view Identifier = u"786733B6-1A38-4008-8279-35199C31106C";
/// An object takes at least the byte count of its text.
constexpr uint64_t SmallestObject = sizeof(uint32_t);
} // namespace

void CStorageHeader::WriteToStream(CStreamWrapper& stream, uint32_t objectCount) {
    stream.WriteString(Identifier);
    stream.WriteDWORD(RepositoryBlock);
    stream.WriteDWORD(objectCount);
}

CStorageHeader CStorageHeader::ReadFromStream(CStreamWrapper& stream) {
    stream.StoreSeekPointer();
    std::u16string first;
    const CBaseException unreadable = KeepError([&] { first = stream.ReadString(); });
    if (unreadable.IsSet() || first != Identifier) {
        stream.RestoreSeekPointer();
        return {};
    }

    CStorageHeader header;
    header.m_version = static_cast<int32_t>(stream.ReadDWORD());
    header.m_objectCount = stream.ReadDWORD();
    if (header.m_version < NoHeader || header.m_objectCount * SmallestObject > stream.GetBytesLeft())
        throw CBaseException(ErrorCode::Stream, u"The header is not valid");
    return header;
}
