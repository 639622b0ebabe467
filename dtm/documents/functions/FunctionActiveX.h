// A function that opens a user interface.
#pragma once

#include "dtm/documents/functions/FunctionBase.h"
#include "dtm/documents/functions/IFunctionActiveXInfo.h"
#include "dtm/documents/functions/IFunctionCommand.h"

class CUIManager;

class CFunctionActiveX final : public CFunctionBase, public IFunctionActiveXInfo, public IFunctionCommand {
public:
    /// The manager must be there whenever the function is used.
    CFunctionActiveX(int32_t functionId, std::u16string_view progId, CUIManager& uiManager);

    /// Not while its control is open.
    bool IsAvailable(OperationPhase phase) const override;
    std::u16string GetProgId() const override { return m_progId; }
    /// Asks the frame to open the control.
    void Execute(std::u16string_view invokeId, IDTMNotification* sink) override;

private:
    std::u16string m_progId;
    CUIManager& m_uiManager;
};
