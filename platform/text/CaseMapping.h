// Lower and upper case of single characters, the same on every machine and under every locale.
#pragma once

/// Halves of surrogate pairs and characters without a partner in the other case stay as they are.
char16_t ToLowerCase(char16_t character);
char16_t ToUpperCase(char16_t character);
