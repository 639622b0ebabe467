// The edit model as the control frame and the controller see it.
#pragma once

#include "platform/com/ComPtr.h"
#include "ui/framework/IInternalUpdateUI.h"

class CUIEventBase;
class ITextResource;
class IUIController;

/// The one object of a user interface that talks to the DTM on behalf of the views. The concrete control owns
/// it. The frame calls Init, SetFunctionCall and SetUp, in this order, and at the end CanClose and Release.
class IUIEditModel : public IInternalUpdateUI {
public:
    /// Controller and text provider are not owned and outlive the model's work.
    virtual void Init(IUIController* controller, ITextResource* textProvider, const ComPtr<IUnknown>& dtm,
                      std::u16string_view invokeId, std::u16string_view controlProgId) = 0;
    /// Builds the views, the navigation tree and the buttons.
    virtual void SetUp() = 0;
    /// Ends the work with the DTM.
    virtual void Release() = 0;

    /// True when a handler took the event.
    virtual bool OnUIEvent(CUIEventBase& event) = 0;
    virtual void HelpRequested(int32_t viewId, uint32_t helpContextId) = 0;

    /// The document with which the frame application opened the control.
    virtual void SetFunctionCall(std::u16string_view functionCall) = 0;
    virtual void SetUserLevel(std::u16string_view userLevel) = 0;

    /// Whether the user may change values.
    virtual bool IsEditable() const = 0;
    /// May ask or tell the user something before it answers.
    virtual bool CanClose() = 0;
    virtual void ViewStateChanged(int32_t viewId) = 0;
};
