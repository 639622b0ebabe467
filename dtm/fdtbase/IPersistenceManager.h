// When the DTM's data go into the frame's project.
#pragma once

class IPersistenceManager {
public:
    virtual ~IPersistenceManager() = default;

    /// The DTM counts as dirty from now on.
    virtual void SetDirty() = 0;
    /// Asks the frame to save when the DTM is dirty.
    virtual void SaveRequestIfDirty() = 0;
};
