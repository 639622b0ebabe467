// The texts of a user interface in the user's language.
#pragma once

#include "ui/framework/texts/TextId.h"

#include <string>
#include <string_view>

/// A text that is missing comes back as "##" and its key, so that it is noticed on the screen.
class ITextResource {
public:
    virtual ~ITextResource() = default;

    virtual std::u16string GetText(std::u16string_view key) const = 0;
    /// Falls back on a built-in English text when the DTM has none.
    virtual std::u16string GetTextById(TextId id) const = 0;
};
