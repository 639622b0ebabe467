// Writing to a POSIX file descriptor.
#pragma once

#include <string_view>

bool WriteAll(int file, std::string_view content);
