// One line of a menu item, which becomes one control of its view.
#pragma once

#include "dtm/DeviceModel/description/controls/IParameterDescriptionBuilder.h"
#include "dtm/DeviceModel/parameters/IndexSpecification.h"

#include <string>
#include <vector>

enum class MenuEntryKind : int32_t {
    None,
    Parameter,
    Button,
    Caption,
    StaticText,
    IndexedArrayElement,
    Image
};

enum class Visibility : bool { Hidden, Visible };

struct MenuEntry {
    MenuEntryKind kind = MenuEntryKind::None;
    /// Of the parameter, or of the array in which the indexes select one; else 0.
    int32_t id = 0;
    /// The caption or static text, the name of the button's method, or the path of the image.
    std::u16string text = {};
    /// One for each level of the array.
    std::vector<CIndexSpecification> indexes = {};
    Visibility visibility = Visibility::Visible;
    Editable editable = Editable::Yes;
};
