// Icons that show the bits of the transmitter's status bytes.
#pragma once

#include "platform/threads/Messages.h"
#include "ui/framework/descriptors/IParameterDescription.h"
#include "ui/framework/views/ViewState.h"

#include <optional>
#include <span>
#include <string_view>

struct StatusLight {
    uint8_t bit;
    /// What the icon shows while the bit is set: DeviceWarning or DeviceFailure.
    ViewState severity;
    int icon;
    int label;
    std::u16string_view captionKey;
    std::u16string_view toolTipKey = {};
    /// Replaces the caption while the bit is set.
    std::u16string_view captionKeyWhenSet = {};
};

/// The byte that the value text of a status parameter holds; 0 for a text that is no number.
uint8_t StatusByte(std::u16string_view valueText);

/// None when the transmitter did not send it the last time.
inline std::optional<uint8_t> KnownStatus(const IParameterDescription& parameter) {
    return parameter.IsAvailable() ? std::optional(StatusByte(parameter.GetValue())) : std::nullopt;
}

/// Sets the icons of the page and answers the worst state among them. Without a status none is known.
ViewState ShowStatusLights(HWND page, std::span<const StatusLight> lights, std::optional<uint8_t> status);
