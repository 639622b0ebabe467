// Dialog templates: constant tables that say which items a dialog has and where they stand.
//
//     constexpr DialogItem UnitItems[] = {
//         Item::GroupBox(200, u"Units", {8, 4, 238, 70}),
//         Item::Label(201, u"Pressure", {16, 20, 64, 8}),
//         Item::Icon(202, {84, 18, 21, 20}),
//         Item::DropDownList(203, {98, 18, 90, 80}),
//         Item::Text(204, u"Not available", {16, 40, 200, 8}).Hidden(),
//     };
//     constexpr DialogTemplate UnitsDialog{.id = 108, .size = {254, 85}, .items = UnitItems};
//
// A template is a resource of the module that is linked with it. Where two modules need different ones for
// the same page, the page declares the constant and each module defines it.
#pragma once

#include "platform/windows/Geometry.h"
#include "platform/windows/HostedComponent.h"
#include "platform/windows/Styles.h"

#include <span>
#include <string_view>

/// In dialog units.
struct DialogRect {
    LONG x = 0;
    LONG y = 0;
    LONG width = 0;
    LONG height = 0;
};

/// The id of items that the code never asks for.
constexpr int IDC_STATIC = -1;

struct DialogItem {
    int id = IDC_STATIC;
    WindowClass windowClass = WindowClass::Static;
    std::u16string_view text = {};
    DialogRect rect = {};
    DWORD style = WS_VISIBLE;
    DWORD exStyle = 0;
    ComponentFactory component = nullptr;

    constexpr DialogItem With(DWORD moreStyle, DWORD moreExStyle = 0) const {
        return {id, windowClass, text, rect, style | moreStyle, exStyle | moreExStyle, component};
    }
    constexpr DialogItem Hidden() const {
        return {id, windowClass, text, rect, style & ~WS_VISIBLE, exStyle, component};
    }
};

struct DialogTemplate {
    int id = 0;
    SIZE size = {};         ///< in dialog units
    DWORD style = WS_CHILD; ///< hidden unless it has WS_VISIBLE
    DWORD exStyle = 0;
    std::span<const DialogItem> items = {}; ///< in tab order, the first on top
};

/// The usual items with their usual styles.
namespace Item {

constexpr DialogItem Control(int id, WindowClass windowClass, DialogRect rect, DWORD style = 0) {
    return {id, windowClass, {}, rect, WS_VISIBLE | style};
}
constexpr DialogItem Text(int id, std::u16string_view text, DialogRect rect) {
    return {id, WindowClass::Static, text, rect};
}
constexpr DialogItem Label(int id, std::u16string_view text, DialogRect rect) {
    return Text(id, text, rect).With(SS_RIGHT);
}
constexpr DialogItem Icon(int id, DialogRect rect) { return Control(id, WindowClass::Static, rect, SS_ICON); }
constexpr DialogItem Edit(int id, DialogRect rect) {
    return Control(id, WindowClass::Edit, rect, WS_TABSTOP | WS_BORDER | ES_AUTOHSCROLL);
}
constexpr DialogItem DropDownList(int id, DialogRect rect) {
    return Control(id, WindowClass::ComboBox, rect, WS_TABSTOP | CBS_DROPDOWNLIST);
}
constexpr DialogItem PushButton(int id, std::u16string_view text, DialogRect rect) {
    return {id, WindowClass::Button, text, rect, WS_VISIBLE | WS_TABSTOP};
}
constexpr DialogItem CheckBox(int id, std::u16string_view text, DialogRect rect) {
    return PushButton(id, text, rect).With(BS_AUTOCHECKBOX);
}
constexpr DialogItem GroupBox(int id, std::u16string_view text, DialogRect rect) {
    return {id, WindowClass::Button, text, rect, WS_VISIBLE | BS_GROUPBOX};
}
constexpr DialogItem Hosted(int id, ComponentFactory component, DialogRect rect) {
    return {id, WindowClass::Window, {}, rect, WS_VISIBLE, 0, component};
}

} // namespace Item
