#include "ui/pages/DtmServices.h"

#include "platform/fdt/IDTMBaseServices.h"
#include "platform/fdt/IUserInteraction.h"

Variant GetDtmItem(const ComPtr<IParameterAccess>& dtm, std::u16string_view name) {
    Variant value;
    dtm.As<IDTMBaseServices>()->GetItem(Bstr(name).Get(), value.Out());
    return value;
}

void TellUser(const ComPtr<IParameterAccess>& dtm, MessageType type, std::u16string_view title,
              std::u16string_view text) {
    if (const auto user = dtm.As<IUserInteraction>())
        user->ShowMessage(static_cast<int32_t>(type), Bstr(title).Get(), Bstr(text).Get());
}

UserAnswer AskUser(const ComPtr<IParameterAccess>& dtm, MessageType type, std::u16string_view title,
                   std::u16string_view text, Buttons buttons, Button preselected) {
    auto answer = static_cast<int32_t>(UserAnswer::None);
    if (const auto user = dtm.As<IUserInteraction>())
        user->AskUser(static_cast<int32_t>(type), Bstr(title).Get(), Bstr(text).Get(),
                      static_cast<int32_t>(buttons), static_cast<int32_t>(preselected), &answer);
    return static_cast<UserAnswer>(answer);
}

UserAnswer AskToGoOn(const ComPtr<IParameterAccess>& dtm, std::u16string_view title,
                     std::u16string_view text) {
    return AskUser(dtm, MessageType::Question, title, text, Buttons::OkCancel, Button::Cancel);
}
