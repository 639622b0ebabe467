// The toolkit's key codes and the platform's.
#pragma once

#include "platform/windows/Keyboard.h"

#include <Qt>

namespace Toolkit {

struct KeyPair {
    Qt::Key key;
    VirtualKey virtualKey;
};

/// Beside these, letters and digits have the same codes in both.
inline constexpr KeyPair Keys[] = {
    {Qt::Key_Backspace, VK_BACK},  {Qt::Key_Tab, VK_TAB},       {Qt::Key_Backtab, VK_TAB},
    {Qt::Key_Return, VK_RETURN},   {Qt::Key_Enter, VK_RETURN},  {Qt::Key_Shift, VK_SHIFT},
    {Qt::Key_Control, VK_CONTROL}, {Qt::Key_Escape, VK_ESCAPE}, {Qt::Key_Space, VK_SPACE},
    {Qt::Key_PageUp, VK_PRIOR},    {Qt::Key_PageDown, VK_NEXT}, {Qt::Key_End, VK_END},
    {Qt::Key_Home, VK_HOME},       {Qt::Key_Left, VK_LEFT},     {Qt::Key_Up, VK_UP},
    {Qt::Key_Right, VK_RIGHT},     {Qt::Key_Down, VK_DOWN},     {Qt::Key_Delete, VK_DELETE},
    {Qt::Key_F1, VK_F1},           {Qt::Key_F4, VK_F4},
};

/// 0 for a key without a code of its own, such as punctuation.
constexpr UINT VirtualKeyOf(int key) {
    for (const KeyPair& pair : Keys) {
        if (pair.key == key)
            return pair.virtualKey;
    }
    return (key >= '0' && key <= '9') || (key >= 'A' && key <= 'Z') ? key : 0;
}

} // namespace Toolkit
