// The document by which frame and DTM name a function to each other.
#pragma once

#include "dtm/documents/FdtTexts.h"

#include <optional>
#include <string>

/// A document of the DTMFunctionCallSchema. It names the phase and the application only when they are given.
std::u16string WriteFunctionCall(int32_t functionId, std::optional<OperationPhase> phase = std::nullopt,
                                 ApplicationId applicationId = ApplicationId::None);

/// Throws for a text that is no valid function call or whose function id is no number.
int32_t GetFunctionIdFromFunctionCall(std::u16string_view functionCall);
