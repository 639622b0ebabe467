// Loading arbitrary bytes as the DTM's saved values either succeeds or throws. What was loaded must survive
// being saved and loaded again.
#include "dtm/base/BaseException.h"
#include "dtm/base/storage/Repository.h"
#include "dtm/base/storage/StreamWrapper.h"

#include <cstdlib>
#include <string>

namespace {
// Writing leaves the stream's position at its end, so the Seek is needed before Read; without it
// the buffer would keep its NULs.
std::string Save(const CRepository& repository) {
    const auto stream = CStreamWrapper::CreateMemoryStream();
    CStreamWrapper wrapper(stream);
    repository.Save(wrapper);
    std::string content(GetStreamSize(stream), '\0');
    stream->Seek(0, STREAM_SEEK_SET, nullptr);
    stream->Read(content.data(), static_cast<ULONG>(content.size()), nullptr);
    return content;
}

void Load(CRepository& repository, const void* data, size_t size) {
    const auto stream = CStreamWrapper::CreateMemoryStream();
    stream->Write(data, static_cast<ULONG>(size), nullptr);
    stream->Seek(0, STREAM_SEEK_SET, nullptr);
    CStreamWrapper wrapper(stream);
    repository.Load(wrapper);
}
} // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    CRepository repository;
    try {
        Load(repository, data, size);
    } catch (const CBaseException&) {
        return 0;
    }
    const std::string saved = Save(repository);
    CRepository again;
    // This load is outside the try block: an exception here escapes and counts as a failure,
    // because whatever Save has written must load.
    Load(again, saved.data(), saved.size());
    // The saved form is compared with itself, not with the input, which may be accepted without
    // being what Save would write.
    if (Save(again) != saved)
        std::abort();
    return 0;
}
