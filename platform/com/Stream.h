// Byte streams as the frame hands them over.
#pragma once

#include "platform/com/Unknown.h"

constexpr HRESULT STG_E_WRITEFAULT = MakeHresult(0x8003001D);
constexpr HRESULT STG_E_READFAULT = MakeHresult(0x8003001E);

enum STREAM_SEEK : DWORD { STREAM_SEEK_SET = 0, STREAM_SEEK_CUR = 1, STREAM_SEEK_END = 2 };

struct IStream : IUnknown {
    static constexpr GUID iid = MakeGuid("0000000C-0000-0000-C000-000000000046");

    /// Fewer bytes than asked for may arrive; `read` tells how many.
    virtual HRESULT Read(void* data, ULONG count, ULONG* read) = 0;
    virtual HRESULT Write(const void* data, ULONG count, ULONG* written) = 0;
    virtual HRESULT Seek(int64_t move, DWORD origin, uint64_t* position) = 0;

protected:
    ~IStream() = default;
};

/// A growable stream in memory, with one reference for the caller.
HRESULT CreateStreamOnHGlobal(IStream** stream);
