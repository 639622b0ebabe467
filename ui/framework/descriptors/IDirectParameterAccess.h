// How pages get at parameters that none of their controls shows.
#pragma once

#include "ui/framework/descriptors/IParameterDescription.h"

class IDirectParameterAccess {
public:
    virtual ~IDirectParameterAccess() = default;

    /// The parameter as it is now in that data set; null for a kind that has no descriptor. The descriptor
    /// lives as long as this object, and is the same one for both view modes. Throws as
    /// IParameterDescription::Refresh.
    virtual IParameterDescription* GetDescriptor(ViewMode viewMode, int32_t tag) = 0;
};
