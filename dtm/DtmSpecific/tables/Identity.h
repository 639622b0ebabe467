// The codes by which the transmitter identifies itself.
#pragma once

#include <cstdint>

namespace Transmitter {

inline constexpr uint8_t ManufacturerCode = 20;
inline constexpr uint8_t DeviceTypeCode = 46;
inline constexpr uint8_t OldestRevision = 1;
inline constexpr uint8_t NewestRevision = 3;

} // namespace Transmitter
