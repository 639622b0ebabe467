#include "dtm/core/DTMCore.h"

HRESULT CDTMCore::FinalConstruct() {
    const bool started = LogErrors(
        false, [this] { return m_core.Initialize(GetModuleDirectory(), static_cast<IDtm*>(this)); });
    return started ? S_OK : E_FAIL;
}

void* CDTMCore::FindInterface(const GUID& id) {
    if (id == IDispatch::iid)
        return static_cast<IDispatch*>(static_cast<IDtm*>(this));
    return ComObject::FindInterface(id);
}
