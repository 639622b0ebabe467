// What the edit models of all user interfaces have in common.
#pragma once

#include "platform/fdt/IAltBaseServices.h"
#include "platform/fdt/IDTMBaseServices.h"
#include "ui/framework/IUIEditModel.h"
#include "ui/framework/events/IUIEventCallback.h"

#include <string>

/// Keeps what the frame hands over and sends each event to the handler of its kind. By itself it takes no
/// event and ignores all notifications: a device's edit model overrides what it needs.
class CEditModelBase : public IUIEditModel, public IUIEventCallback {
public:
    /// An interface that the DTM does not offer stays empty; any other failure of the query is thrown.
    void Init(IUIController* controller, ITextResource* textProvider, const ComPtr<IUnknown>& dtm,
              std::u16string_view invokeId, std::u16string_view controlProgId) override;
    void SetUp() override {}
    void Release() override;

    void Update(int32_t /*kind*/, std::u16string_view /*text*/) override {}
    bool OnUIEvent(CUIEventBase& event) override;
    void HelpRequested(int32_t /*viewId*/, uint32_t /*helpContextId*/) override {}
    void ViewStateChanged(int32_t /*viewId*/) override {}

    void SetFunctionCall(std::u16string_view functionCall) override { m_functionCall = functionCall; }
    void SetUserLevel(std::u16string_view userLevel) override { m_userLevel = userLevel; }

    /// When the control holds the lock of the data set and the controller's user is no observer.
    bool IsEditable() const override;
    bool CanClose() override { return true; }

    bool OnAction(CActionEvent& /*event*/) override { return false; }
    bool OnViewActivated(CViewActivatedEvent& /*event*/) override { return false; }
    bool OnViewRequest(CViewRequestEvent& /*event*/) override { return false; }
    bool OnBitEnumSet(CBitEnumSetEvent& /*event*/) override { return false; }
    bool OnComboBoxSet(CComboBoxSetEvent& /*event*/) override { return false; }
    bool OnTextDataSet(CTextDataSetEvent& /*event*/) override { return false; }
    bool OnGenericSet(CGenericSetEvent& /*event*/) override { return false; }
    bool OnOptionSet(COptionSetEvent& /*event*/) override { return false; }

    IUIController* GetUIController() const { return m_controller; }
    ITextResource* GetTextProvider() const { return m_textProvider; }
    /// Empty before Init and after Release. The reference keeps the DTM alive during a call to it.
    ComPtr<IDTMBaseServices> GetBaseServices() const { return m_baseServices; }
    ComPtr<IAltBaseServices> GetAltServices() const { return m_altServices; }
    const std::u16string& GetInvokeId() const { return m_invokeId; }
    const std::u16string& GetControlProgId() const { return m_controlProgId; }
    const std::u16string& GetFunctionCall() const { return m_functionCall; }
    /// The level that the frame gave. The controller's may differ, for example while a method runs.
    const std::u16string& GetUserLevel() const { return m_userLevel; }

    /// The DTM's text for the key; without one, "##" and the key.
    std::u16string GetText(std::u16string_view key) const;
    /// The function that the control was opened for; 0 when the function call does not say.
    uint32_t GetFunctionId() const;

private:
    IUIController* m_controller = nullptr;
    ITextResource* m_textProvider = nullptr;
    ComPtr<IAltBaseServices> m_altServices;
    ComPtr<IDTMBaseServices> m_baseServices;
    std::u16string m_invokeId;
    std::u16string m_controlProgId;
    std::u16string m_functionCall;
    std::u16string m_userLevel;
};
