// Has the device identified and read before a request relies on the online data set.
#pragma once

class CCoreContext;
class CDataSetSynchronizer;
class CIdentityCheck;
class COnlineChanges;

/// For the worker. While the device cannot be read, each request tries again: only the first failure is told.
class COnlineReading {
public:
    COnlineReading(const CCoreContext& context, CIdentityCheck& identity, CDataSetSynchronizer& dataSets,
                   COnlineChanges& changes)
        : m_context(context)
        , m_identity(identity)
        , m_dataSets(dataSets)
        , m_changes(changes) {}

    /// False when the device is not known to be ours.
    bool EnsureIdentity();

    /// What a reading does with the user's online entries.
    enum class Entries : bool { KeepIfApplied, Keep };
    /// False when the device is not known to be ours or could not be read. Afterwards the configuration has
    /// taken over what was waiting for that.
    bool EnsureConsistency(Entries entries = Entries::KeepIfApplied);

private:
    bool Read(Entries entries);

    const CCoreContext& m_context;
    CIdentityCheck& m_identity;
    CDataSetSynchronizer& m_dataSets;
    COnlineChanges& m_changes;
};
