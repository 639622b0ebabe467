// IPersistStreamInit: how the frame stores and restores the DTM.
#include "dtm/fdtbase/DTMBase.h"
#include "dtm/fdtbase/DTMBaseImpl.h"
#include "dtm/fdtbase/FdtMethod.h"

HRESULT CDTMBase::_GetClassID(CLSID* classId) {
    const CFdtMethod method(*this);
    return classId ? method.AnswerHresult([&] { *classId = Callback_GetClassID(); }) : E_POINTER;
}

HRESULT CDTMBase::_IsDirty() {
    bool dirty = false;
    CFdtMethod(*this).Run([&] { dirty = GetPersistenceManager().IsDirty(); });
    return dirty ? S_OK : S_FALSE;
}

HRESULT CDTMBase::_InitNew() {
    return CFdtMethod(*this, u"(IPersistInit)").AnswerHresult([&] {
        Admit(DTMCondition::PersistInitNew).GetDTMStatus().SetState(DTMState::NewCreated);
    });
}

HRESULT CDTMBase::_Load(IStream* stream) {
    return CFdtMethod(*this).AnswerHresult([&] {
        CDTMBaseImpl& impl = Admit(DTMCondition::Load);
        impl.DropErrorsOfLoad(); // of an earlier one that failed
        impl.GetPersistenceManager().Load(stream);
        impl.GetDTMStatus().SetState(DTMState::ExistingCreated);
    });
}

HRESULT CDTMBase::_Save(IStream* stream, bool clearDirty) {
    return CFdtMethod(*this).AnswerHresult([&] {
        Admit(DTMCondition::Save)
            .GetPersistenceManager()
            .Save(stream, clearDirty ? DirtyMarks::Clear : DirtyMarks::Keep);
    });
}

HRESULT CDTMBase::_GetSizeMax(uint64_t* bytes) {
    const CFdtMethod method(*this);
    if (!bytes)
        return E_POINTER;
    *bytes = 0;
    return method.AnswerHresult([&] { *bytes = GetPersistenceManager().CalculatePersistSize(); });
}
