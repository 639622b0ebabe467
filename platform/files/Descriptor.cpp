#include "platform/files/Descriptor.h"

#include <algorithm>
#include <cerrno>
#include <unistd.h>

bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = write(file, content.data(), content.size());
        if (written < 0 && errno != EINTR)
            return false;
        content.remove_prefix(std::max<ssize_t>(written, 0));
    }
    return true;
}
