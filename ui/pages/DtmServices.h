// What pages and edit models ask of the DTM besides parameters: its named items and its dialogs.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/com/Variant.h"
#include "platform/fdt/IParameterAccess.h"
#include "platform/fdt/UserMessage.h"

/// Empty for an item that the DTM does not have, such as a note that was never stored.
Variant GetDtmItem(const ComPtr<IParameterAccess>& dtm, std::u16string_view name);

// The frame application shows these, and dispatches messages meanwhile: the control may be closed afterwards.

void TellUser(const ComPtr<IParameterAccess>& dtm, MessageType type, std::u16string_view title,
              std::u16string_view text);
/// None when the question could not be put.
UserAnswer AskUser(const ComPtr<IParameterAccess>& dtm, MessageType type, std::u16string_view title,
                   std::u16string_view text, Buttons buttons, Button preselected);
/// Before something goes that cannot be brought back: OK or Cancel, and Cancel is preselected.
UserAnswer AskToGoOn(const ComPtr<IParameterAccess>& dtm, std::u16string_view title,
                     std::u16string_view text);
