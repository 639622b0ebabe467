#include "dtm/documents/UserDialog.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"

std::u16string CUserDialog::Show(MessageType type, std::u16string_view title, std::u16string_view text,
                                 Buttons buttons, Button defaultButton) const {
    const auto document = GetXMLLoader().LoadFromString(
        u"<?xml version='1.0'?>"
        u"<FDT xmlns='x-schema:FDTUserMessageSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml'>"
        u"<FDTUserMessage messageType='' messageButtons='' messageDefault='' title='' >"
        u"<TextLine fdt:string=''/></FDTUserMessage></FDT>");
    SetNodeValueByXPath(document, u"//TextLine/@fdt:string", text);
    SetNodeValueByXPath(document, u"//FDTUserMessage/@title", title);
    SetNodeValueByXPath(document, u"//FDTUserMessage/@messageType", MessageTypeToString(type));
    SetNodeValueByXPath(document, u"//FDTUserMessage/@messageButtons", ButtonsToString(buttons));
    SetNodeValueByXPath(document, u"//FDTUserMessage/@messageDefault", ButtonToString(defaultButton));

    const std::u16string message = document.xml();
    GetXMLLoader().Validate(u"CUserDialog::ShowDialog", message, Validation::On);
    return m_containerServices.UserDialog(message);
}

void CUserDialog::ShowOkDialog(MessageType type, std::u16string_view title, std::u16string_view text) const {
    Show(type, title, text, Buttons::Ok, Button::Ok);
}

UserAnswer CUserDialog::ShowDialog(MessageType type, std::u16string_view title, std::u16string_view text,
                                   Buttons buttons, Button defaultButton) const {
    return LogErrors(UserAnswer::None, [&] {
        const auto answer = GetXMLLoader().LoadFromString(Show(type, title, text, buttons, defaultButton));
        return StringToButton(CXMLUtilities::GetNodeValue(answer, u"//@resultMessage", Required::Yes));
    });
}
