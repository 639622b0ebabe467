// What a frame hands back as a stored DTM: Load succeeds or fails, and an instance that loaded saves a stream
// that loads again.
#include "dtm/base/storage/StreamWrapper.h"
#include "dtm/core/DTMCoreImpl.h"
#include "dtm/fdtbase/PersistenceManager.h"
#include "platform/com/Apartment.h"
#include "platform/com/Registry.h"
#include "tests/support/Modules.h"

#include <cstdlib>
#include <memory>

namespace {
std::unique_ptr<CDTMCoreImpl> StartDtm() {
    auto dtm = std::make_unique<CDTMCoreImpl>();
    if (!dtm->Initialize(ModulePath(), nullptr))
        std::abort();
    return dtm;
}
} // namespace

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    CoInitialize();
    SetRegistryFile({});
    // While one DTM lives, the others find the language loaded.
    [[maybe_unused]] static CDTMCoreImpl* volatile resident = StartDtm().release();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const auto stored = CStreamWrapper::CreateMemoryStream();
    CStreamWrapper(stored).WriteBlock({data, size});
    const auto dtm = StartDtm();
    if (FAILED(dtm->_Load(stored.Get())))
        return 0;

    const auto saved = CStreamWrapper::CreateMemoryStream();
    dtm->GetPersistenceManager().Save(saved.Get(), DirtyMarks::Clear);
    if (dtm->_IsDirty() != S_FALSE || FAILED(StartDtm()->_Load(saved.Get())))
        std::abort();
    return 0;
}
