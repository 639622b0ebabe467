// The small icons that controls, areas and the navigation tree take by number.
#pragma once

#include "platform/windows/drawing/Image.h"

#include <cstdint>
#include <string_view>

/// The icons that show the state of a value.
namespace SharedIcon {
constexpr int32_t Refreshing = 16;
constexpr int32_t NotAvailable = 29;
constexpr int32_t Error = 30;
constexpr int32_t Modified = 31;
constexpr int32_t Normal = 34;
// And those of the device's status.
constexpr int32_t DeviceFailure = 12;
constexpr int32_t DeviceWarning = 35;
constexpr int32_t DeviceGood = 36;
} // namespace SharedIcon

/// One table for all controls of a module, used on the thread of the frame application. The numbers 1 to 37
/// are the icons of the resource module QuarvelRes. Without that module they are all null, and everything
/// else still works.
class CSharedIcons {
public:
    static constexpr SIZE ICON_SIZE = {16, 16};
    /// Asks AddIcon for the number after the highest one in use.
    static constexpr int32_t NEXT_NUMBER = 0;

    CSharedIcons() = delete;

    /// The first user loads the table and the last one empties it.
    static void Acquire();
    static void Release();

    /// Null when the number is not in use.
    static HICON GetIcon(int32_t number);
    /// Answers the number used, or 0 when the number is taken.
    static int32_t AddIcon(const HICON& icon, int32_t number);
    /// The same, or -1 when the file does not load.
    static int32_t AddIconFromFile(std::u16string_view path, int32_t number);
};
