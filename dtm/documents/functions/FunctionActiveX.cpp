#include "dtm/documents/functions/FunctionActiveX.h"

#include "dtm/base/IDTMNotification.h"
#include "dtm/documents/UIManager.h"

CFunctionActiveX::CFunctionActiveX(int32_t functionId, std::u16string_view progId, CUIManager& uiManager)
    : CFunctionBase(functionId)
    , m_progId(progId)
    , m_uiManager(uiManager) {}

bool CFunctionActiveX::IsAvailable(OperationPhase phase) const {
    return CFunctionBase::IsAvailable(phase) && !m_uiManager.IsControlRegistered(m_progId);
}

void CFunctionActiveX::Execute(std::u16string_view invokeId, IDTMNotification* sink) {
    const bool opened = m_uiManager.OpenRequest(*this);
    if (sink)
        sink->SignalFunctionFinished(invokeId, opened);
}
