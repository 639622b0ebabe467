// Who keeps the DTM's own tag.
#pragma once

class ITagSynchronizer {
public:
    virtual ~ITagSynchronizer() = default;
    /// Takes the tag over from the data set when it differs. Called with the data sets locked: the frame may
    /// only hear of it later.
    virtual void SynchronizeTag() = 0;
};
