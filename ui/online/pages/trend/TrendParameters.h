// The DTM's parameters as the trend reads them, anew at each call.
#pragma once

#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "ui/pages/PageContext.h"

#include <optional>
#include <string>

/// Unlike the text of its field, never an entry that was refused.
std::u16string ReadText(const PageContext& context, Transmitter::ParameterId parameter);
/// None for a text that is no finite number, such as the "-/-" of a faulty sensor.
std::optional<float> ReadFloat(const PageContext& context, Transmitter::ParameterId parameter);
/// None also when the transmitter's last reply lacked the value. The unit is the one in which that came.
std::optional<float> ReadMeasurement(const PageContext& context, Transmitter::ParameterId parameter,
                                     std::u16string* unit = nullptr);
std::u16string ReadPVUnit(const PageContext& context);
