// The handlers of the events of a user interface.
#pragma once

class CActionEvent;
class CBitEnumSetEvent;
class CComboBoxSetEvent;
class CGenericSetEvent;
class COptionSetEvent;
class CTextDataSetEvent;
class CViewActivatedEvent;
class CViewRequestEvent;

/// A handler's result says only whether it took the event. A failure travels in the event: see
/// CUIEventBase::SetError.
class IUIEventCallback {
public:
    virtual ~IUIEventCallback() = default;

    virtual bool OnAction(CActionEvent& event) = 0;
    virtual bool OnViewActivated(CViewActivatedEvent& event) = 0;
    virtual bool OnViewRequest(CViewRequestEvent& event) = 0;
    virtual bool OnBitEnumSet(CBitEnumSetEvent& event) = 0;
    virtual bool OnComboBoxSet(CComboBoxSetEvent& event) = 0;
    virtual bool OnTextDataSet(CTextDataSetEvent& event) = 0;
    virtual bool OnGenericSet(CGenericSetEvent& event) = 0;
    virtual bool OnOptionSet(COptionSetEvent& event) = 0;
};
