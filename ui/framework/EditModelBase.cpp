/*
 * Stores what the frame passes to Init and answers from it for the derived edit models: texts, the
 * right to edit and the function id. Release drops just the DTM's interfaces; the controller and
 * the strings stay.
 */
#include "ui/framework/EditModelBase.h"

#include "dtm/base/Conversions.h"
#include "ui/framework/UserLevel.h"
#include "ui/framework/events/UIEventBase.h"
#include "ui/framework/texts/TextProvider.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

void CEditModelBase::Init(IUIController* controller, ITextResource* textProvider, const ComPtr<IUnknown>& dtm,
                          std::u16string_view invokeId, std::u16string_view controlProgId) {
    m_altServices = dtm.As<IAltBaseServices>();
    m_baseServices = dtm.As<IDTMBaseServices>();
    m_invokeId = invokeId;
    m_controller = controller;
    m_textProvider = textProvider;
    m_controlProgId = controlProgId;
}

void CEditModelBase::Release() {
    m_altServices = {};
    m_baseServices = {};
}

// The event calls back the handler for its own type, so a derived model overrides that handler and
// needs no type checks here.
bool CEditModelBase::OnUIEvent(CUIEventBase& event) { return event.Accept(*this); }

// False before Init, when there is no controller to ask.
bool CEditModelBase::IsEditable() const { return m_controller && HasRightToEdit(*m_controller); }

std::u16string CEditModelBase::GetText(std::u16string_view key) const {
    CTextProvider texts;
    texts.SetBaseServices(m_baseServices);
    return texts.GetText(key);
}

uint32_t CEditModelBase::GetFunctionId() const {
    // A function call that cannot be read ends in 0, not in an exception.
    return ValueOr(uint32_t{0}, [&] {
        auto document = CGlobalUtilities::LoadXMLFromString(m_functionCall);
        // The query below uses the func prefix, which is unknown to XPath until it is declared
        // here.
        document.setSelectionNamespaces(u"xmlns:func='x-schema:DTMFunctionsSchema.xml'");
        return CConversions::to_ulong(CGlobalUtilities::GetNodeValue(document, u"//@func:functionId"));
    });
}
