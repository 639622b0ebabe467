// Keeps the DTM's own tag in step with the tag parameter.
#pragma once

class ITagSynchronizer {
public:
    virtual ~ITagSynchronizer() = default;
    /// Takes the tag from the data set if it differs. It is called with the data sets locked, so it must not
    /// call the frame synchronously.
    virtual void SynchronizeTag() = 0;
};
