#include "frame/host/ConfigurationFile.h"

#include "frame/host/Installation.h"
#include "platform/files/Files.h"
#include "platform/text/Utf.h"

namespace Host {

ConfigurationFile::Origin ConfigurationFile::Open(Frame& frame) {
    m_protected = PathExists(m_path);
    if (const std::optional<std::string> stream = ReadFileContent(m_path)) {
        try {
            frame.Load(CreateDtm(), *stream);
            m_protected = false;
            return Origin::Loaded;
        } catch (const StartError&) { // the user gets a new instance
        }
    }
    frame.InitNew(CreateDtm());
    return m_protected ? Origin::Unreadable : Origin::NewInstance;
}

bool ConfigurationFile::Store(std::string_view stream) const {
    if (m_protected)
        return false;
    CreateDirectoryPath(m_path.substr(0, m_path.find_last_of(u"\\/")));
    return ReplaceFileContent(m_path, stream);
}

std::u16string ConfigurationFile::ExplainProtection() const {
    return Name() + u" cannot be loaded. It is left as it is, and nothing is kept until you move it away.";
}

std::u16string ConfigurationFile::Name() const { return FromUtf8(NativePath(m_path)); }

} // namespace Host
