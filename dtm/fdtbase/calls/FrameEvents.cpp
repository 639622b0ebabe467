// IFdtEvents: what the frame tells the DTM about other users of its data. No state refuses these.
#include "dtm/fdtbase/DTMBase.h"
#include "dtm/fdtbase/FdtMethod.h"
#include "dtm/fdtbase/PersistenceManager.h"

HRESULT CDTMBase::_OnChildParameterChanged(BSTR systemTag) {
    return CFdtMethod(*this).Run([&] {
        RequireInitialized();
        Callback_OnChildParameterChanged(TextOf(systemTag));
    });
}

HRESULT CDTMBase::_OnParameterChanged(BSTR /*systemTag*/, BSTR /*parameters*/) {
    CDTMLog(*this).Trace();
    return S_OK;
}

HRESULT CDTMBase::_OnLockDataSet(BSTR /*systemTag*/, BSTR /*userName*/) {
    return CFdtMethod(*this).Run([&] { GetPersistenceManager().SetLockedByOther(true); });
}

HRESULT CDTMBase::_OnUnlockDataSet(BSTR /*systemTag*/, BSTR /*userName*/, VARIANT_BOOL* result) {
    return CFdtMethod(*this).AnswerBool(result, [&] {
        GetPersistenceManager().SetLockedByOther(false);
        return false;
    });
}
