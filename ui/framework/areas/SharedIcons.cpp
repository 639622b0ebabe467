/*
 * Keeps one icon table filled while it has users: Acquire counts them and loads the resource
 * library for the first, and Release clears the table after the last. GetIcon and AddIcon work on
 * the same table, so icons added in between go with the last Release too.
 */
#include "ui/framework/areas/SharedIcons.h"

#include <map>

namespace {
constexpr int32_t LIBRARY_ICON_COUNT = 37;

struct IconTable {
    std::map<int32_t, HICON> icons;
    int users = 0;
};

IconTable& Table() {
    static IconTable table;
    return table;
}
} // namespace

void CSharedIcons::Acquire() {
    if (++Table().users > 1)
        return;
    if (const HINSTANCE library = LoadResourceLibrary(u"QuarvelRes"))
        for (int32_t number = 1; number <= LIBRARY_ICON_COUNT; ++number)
            AddIcon(LoadImage(library, IMAGE_ICON, number, ICON_SIZE), number);
}

void CSharedIcons::Release() {
    auto& table = Table();
    if (table.users > 0 && --table.users == 0)
        table.icons.clear();
}

HICON CSharedIcons::GetIcon(int32_t number) {
    const auto& icons = Table().icons;
    const auto found = icons.find(number);
    return found == icons.end() ? HICON() : found->second;
}

int32_t CSharedIcons::AddIcon(const HICON& icon, int32_t number) {
    auto& icons = Table().icons;
    // Once the numbers 1 to 37 are filled, the first number given here is 38; in an empty table it
    // is 1.
    if (number == NEXT_NUMBER)
        number = icons.empty() ? 1 : icons.rbegin()->first + 1;
    // try_emplace leaves the icon of a number in use untouched.
    return icons.try_emplace(number, icon).second ? number : 0;
}

int32_t CSharedIcons::AddIconFromFile(std::u16string_view path, int32_t number) {
    const HICON icon = LoadImageFile(path, ICON_SIZE);
    return icon ? AddIcon(icon, number) : -1;
}
