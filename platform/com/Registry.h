// The class store: keys with named text values, one store for each user.
//
// Keys are paths such as "CLSID\{…}\InprocServer32". Keys and the names of values are compared without regard
// to case; the value with the empty name is the key's own. Any thread may use it.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>

enum HKEY { HKEY_CLASSES_ROOT, HKEY_LOCAL_MACHINE };

struct RegistryValue {
    std::u16string key;
    std::u16string name;
    std::u16string text;
};

/// Puts the store into another file than the user's, and forgets what was read. With an empty path the store
/// lives in memory only, as tests want it.
void SetRegistryFile(std::u16string_view path);
std::u16string GetRegistryFile();

std::optional<std::u16string> RegQueryValue(HKEY root, std::u16string_view key,
                                            std::u16string_view name = {});

/// Deletes the keys with all below them, then sets the values. False, and nothing changes, when the file
/// cannot be written.
bool RegUpdate(HKEY root, std::span<const std::u16string> deletedKeys, std::span<const RegistryValue> values);
