// Reading the document with which the frame names a function of the DTM.
#pragma once

#include <cstdint>
#include <string_view>

/// Throws for a text that is no valid function call or whose function id is no number.
int32_t GetFunctionIdFromFunctionCall(std::u16string_view functionCall);
