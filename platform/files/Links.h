// Where symbolic links lead.
#pragma once

#include <filesystem>

/// The file behind the link, whether or not it exists; the path itself when that is no link.
std::filesystem::path FollowLinks(std::filesystem::path path);
