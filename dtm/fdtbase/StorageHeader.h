// The beginning of the DTM's stream.
#pragma once

#include <cstdint>

class CStreamWrapper;

/// An identifier, the version of the layout and the count of stored objects. The oldest streams have none.
class CStorageHeader {
public:
    /// Each version is named after what it added.
    enum Version : int32_t { NoHeader, Header, DataSetStateField, ModifiedInDeviceField, RepositoryBlock };

    /// Always in the latest version.
    static void WriteToStream(CStreamWrapper& stream, uint32_t objectCount);
    /// A stream that doesn't begin with the identifier is left where it stood, and has the version NoHeader.
    /// Numbers that cannot be true throw CBaseException Stream.
    static CStorageHeader ReadFromStream(CStreamWrapper& stream);

    /// May be higher than any version known here.
    int32_t GetVersion() const { return m_version; }
    /// Without a meaning in the version NoHeader.
    uint32_t GetObjectCount() const { return m_objectCount; }

private:
    int32_t m_version = NoHeader;
    uint32_t m_objectCount = 0;
};
