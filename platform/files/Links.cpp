#include "platform/files/Links.h"

std::filesystem::path FollowLinks(std::filesystem::path path) {
    constexpr int most = 40; // as the system does
    std::error_code error;
    for (int links = 0; links < most && std::filesystem::is_symlink(path, error); ++links)
        path = path.parent_path() / std::filesystem::read_symlink(path, error);
    return path;
}
