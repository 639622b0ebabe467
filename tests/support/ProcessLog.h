// What the code under test writes into the log of the process.
#pragma once

#include "dtm/base/DefaultLogger.h"
#include "platform/files/Files.h"
#include "tests/support/TemporaryFolder.h"

#include <string>

/// Captures what is logged after its creation, up to the information level.
class ProcessLog {
public:
    ProcessLog()
        : m_start(Content().size()) {}

    std::string Text() const { return Content().substr(m_start); }

private:
    /// The log of a process starts once and keeps its file.
    static std::string Content() {
        static const TemporaryFolder folder;
        static const std::u16string file = folder.File(u"process.log");
        dynamic_cast<CDefaultLogger&>(GetLogger()).Start({.file = file, .level = LOG_LEVEL_INFO});
        return ReadFileContent(file).value_or("");
    }

    size_t m_start;
};
