// Names parameters in messages to the user.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterId.h"

#include <span>
#include <string>
#include <string_view>

class IVirtualMemory;

/// The language text of the key, followed by the labels of the parameters, separated by commas.
std::u16string ListParameters(std::u16string_view textKey, const IVirtualMemory& dataSet,
                              std::span<const Transmitter::ParameterId> ids);
