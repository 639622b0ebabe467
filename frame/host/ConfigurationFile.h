// The file in which the DTM's stream is kept from one session to the next.
#pragma once

#include "frame/host/Frame.h"

namespace Host {

/// A file that could not be loaded is never replaced: it may be all that somebody has of a configuration.
class ConfigurationFile {
public:
    enum class Origin { NewInstance, Loaded, Unreadable };

    explicit ConfigurationFile(std::u16string path)
        : m_path(std::move(path)) {}

    /// Starts a DTM in the frame: the stored instance, or a new one when there is no file or it cannot be
    /// loaded. Throws StartError, or a COM error, when no DTM starts at all.
    Origin Open(Frame& frame);
    /// False when the file cannot be written or must be left alone.
    bool Store(std::string_view stream) const;

    bool IsProtected() const { return m_protected; }
    /// What to tell the user of a protected file.
    std::u16string ExplainProtection() const;
    /// As this machine writes it.
    std::u16string Name() const;

private:
    const std::u16string m_path;
    bool m_protected = false;
};

} // namespace Host
