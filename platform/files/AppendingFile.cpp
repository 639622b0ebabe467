#include "platform/files/AppendingFile.h"

#include "platform/files/Descriptor.h"
#include "platform/files/Files.h"

#include <fcntl.h>
#include <unistd.h>

AppendingFile::~AppendingFile() {
    if (IsOpen())
        close(m_file);
}

bool AppendingFile::Open(std::u16string_view path, bool truncate) {
    if (!IsOpen())
        m_file = open(NativePath(path).c_str(),
                      O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC | (truncate ? O_TRUNC : 0), 0666);
    return IsOpen();
}

bool AppendingFile::Append(std::string_view text) { return WriteAll(m_file, text); }
