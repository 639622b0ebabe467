// Parameters as the variables of a documentation document.
#pragma once

#include <cstdint>
#include <span>

class CDocumentation;
class IDeviceModelLogger;
class IVirtualMemory;

/// Adds each visible primitive parameter to the document's current list, with its value, unit and ranges. One
/// that fails is logged and the others follow. Holds the data sets' lock, so the values belong together.
void InsertDocumentVariables(std::span<const int32_t> ids, const IVirtualMemory& dataSet,
                             CDocumentation& document, IDeviceModelLogger& logger);
