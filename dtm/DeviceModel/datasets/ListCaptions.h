// Names parameters in messages to the user.
#pragma once

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/ParameterBase.h"

/// Separated by commas. The ids are of the data set.
std::u16string ListCaptions(const IVirtualMemory& dataSet, const auto& ids) {
    std::u16string text;
    for (const int32_t id : ids)
        text += (text.empty() ? u"" : u", ") + dataSet.GetParameter(id)->GetCaption();
    return text;
}
