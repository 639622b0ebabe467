// Writing to a file that the operating system knows by its number.
#pragma once

#include <string_view>

bool WriteAll(int file, std::string_view content);
