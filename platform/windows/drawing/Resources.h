// The pictures that a module carries, by kind and number. add_pictures() of cmake/Pictures.cmake builds them
// in.
#pragma once

#include <span>
#include <string_view>

/// An icon and a bitmap may have the same number.
enum ImageKind { IMAGE_BITMAP, IMAGE_ICON };

struct PictureResource {
    ImageKind kind;
    int id;
    std::string_view content; ///< of an SVG, PNG or BMP file
};

struct ResourceTable {
    std::span<const PictureResource> pictures;
};

/// The resources of one module; null stands for a module that has none.
using HINSTANCE = const ResourceTable*;

/// Each module or program that has resources defines its own.
[[gnu::weak, gnu::visibility("hidden")]] extern const ResourceTable moduleResources;

/// The resources of the module that the caller is linked into.
[[gnu::visibility("hidden")]] inline HINSTANCE GetResourceInstance() { return &moduleResources; }

/// The resources of a module that holds nothing else, by its name without extension. It is looked for beside
/// the module in which the address lies, then where LoadLibrary looks; null when it is missing. It stays
/// loaded.
HINSTANCE LoadResourceLibrary(std::u16string_view name, const void* addressInModule);

/// The same, beside the caller's module.
[[gnu::visibility("hidden")]] inline HINSTANCE LoadResourceLibrary(std::u16string_view name) {
    static const char anchor = 0;
    return LoadResourceLibrary(name, &anchor);
}
