// A folder of its own for each test that writes files.
#pragma once

#include "platform/text/Utf.h"

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

/// Removed with its content at the end of the scope.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "dtm-test-XXXXXX").string();
        if (!mkdtemp(name.data()))
            throw std::runtime_error("no temporary folder");
        m_path = name;
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }

    const std::filesystem::path& Path() const { return m_path; }
    /// The path of a file in it, as the DTM writes paths.
    std::u16string File(std::u16string_view name) const {
        return FromUtf8(m_path.string()) + u'\\' + std::u16string(name);
    }

private:
    std::filesystem::path m_path;
};
