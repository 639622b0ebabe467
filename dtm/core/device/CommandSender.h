// Sends the HART commands of the online pages.
#pragma once

#include "dtm/core/worker/CommandRequest.h"

class CCoreContext;
class COnlineChanges;

/// For the worker. A command that carries several settings changes only what its page has entered: the others
/// are read first, and it is not sent when the page has shown different ones.
class CCommandSender {
public:
    CCommandSender(const CCoreContext& context, COnlineChanges& changes)
        : m_context(context)
        , m_changes(changes) {}

    /// False when the command was not sent, or its reply was lost.
    bool Send(const CommandRequest& request);
    /// Has the configuration follow what the command has set. Not before the page knows of its end, because
    /// the page takes the last reply for that of its command.
    void Follow(const CommandRequest& request, bool wasConfirmed);

private:
    bool Execute(const CommandRequest& request);
    void RefuseOutdated(const CCommandIdentifier& command) const;

    const CCoreContext& m_context;
    COnlineChanges& m_changes;
};
