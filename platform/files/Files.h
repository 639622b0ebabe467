// File access with the DTM's path syntax: folders end in "\", ".\XML\Name.xml" is relative to the working
// folder, and absolute means "/..." or "X:\...". The functions translate to native paths.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// The path in the operating system's syntax.
std::string NativePath(std::u16string_view path);
bool IsAbsolutePath(std::u16string_view path);
bool PathExists(std::u16string_view path);

/// The file of the library or program that holds `address`, absolute; empty when unknown.
std::u16string GetModuleFileName(const void* address);

/// The folder of the library or program that holds `address`, absolute, ending in "\"; empty when unknown.
std::u16string FolderOfModule(const void* address);

/// The user's application-data folder, absolute, without an ending "\"; empty when there is none.
std::u16string GetAppDataFolder();

/// Creates the folder with every missing parent; true only when it was newly created.
bool CreateDirectoryPath(std::u16string_view path);

struct FolderEntry {
    std::u16string name;
    bool isFolder;
};
/// In the order of the file system, without "." and ".."; a folder that cannot be listed has no entries.
std::vector<FolderEntry> ListFolder(std::u16string_view path);

/// Reads at most `most` bytes. Empty when the file cannot be read.
std::optional<std::string> ReadFileContent(std::u16string_view path, size_t most = std::string::npos);

/// Writes a temporary file, syncs it and renames it, so that a failure leaves the old content. Links are
/// followed, and the file keeps its mode and the group, if the user is a member. False when it failed or the
/// file is read-only.
bool ReplaceFileContent(std::u16string_view path, std::string_view content);

/// Removes the temporary files of programs that were killed while they replaced this one. Only for a program
/// that keeps all others from writing it.
void RemoveUnfinishedFiles(std::u16string_view path);
