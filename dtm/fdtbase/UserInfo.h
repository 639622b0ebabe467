// Who works with the DTM, as the frame has told it.
#pragma once

#include "dtm/documents/FdtTexts.h"
#include "platform/threads/CriticalSection.h"

#include <optional>
#include <source_location>
#include <string_view>

/// Safe on any thread.
class CUserInfo {
public:
    /// Takes a user-information document. Anything else throws CBaseException InvalidXml and changes nothing.
    void LoadFromXML(std::u16string_view text);

    /// Observer until a document was loaded.
    UserLevel GetUserLevel() const;
    // Both throw CBaseException NotInitialized until a document was loaded.
    bool IsAdministrator() const;
    bool IsOEMService() const;

private:
    struct User {
        UserLevel level;
        bool administrator;
        bool oemService;
    };

    User KnownUser(const std::source_location& place = std::source_location::current()) const;

    mutable CriticalSection m_lock; // guards what follows
    std::optional<User> m_user;
};
