// The file in which the DTM's stream is kept from one session to the next.
#pragma once

#include "frame/host/Frame.h"
#include "platform/files/FileLock.h"

namespace Host {

/// A file that could not be loaded is never replaced: it may be all that somebody has of a configuration. Nor
/// is one that another running program keeps its configuration in.
class ConfigurationFile {
public:
    explicit ConfigurationFile(std::u16string path)
        : m_path(std::move(path)) {}

    /// Starts a DTM in the frame: the stored instance, or a new one when there is no file or it cannot be
    /// loaded. Throws StartError, or a COM error, when no DTM starts at all.
    void Open(Frame& frame);
    /// False when the file cannot be written or must be left alone.
    bool Store(std::string_view stream);

    bool IsProtected() const { return m_protection != Protection::None; }
    /// What to tell the user of a protected file.
    std::u16string ExplainProtection() const;
    /// As this machine writes it.
    std::u16string Name() const;

private:
    enum class Protection { None, Unreadable, InUse };

    void CreateFolder() const;

    const std::u16string m_path;
    FileLock m_lock;
    Protection m_protection = Protection::None;
};

} // namespace Host
