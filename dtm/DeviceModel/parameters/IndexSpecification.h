// How a parameter is found through arrays and collections.
#pragma once

#include <cstdint>
#include <span>

class CParameterBase;
class IVirtualMemory;

/// An index, or the id of the parameter whose value is the index. That value is taken from the main buffer,
/// as requests are, so an unapplied edit does not count.
struct CIndexSpecification {
    static constexpr int32_t NoIndex = -1;

    int32_t value = NoIndex;
    bool isParameter = false;
};
using IndexSpecification = CIndexSpecification;

/// Throws when the parameter that holds the index is not there.
int32_t GetIndexValue(const IVirtualMemory& dataSet, const CIndexSpecification& specification);

/// Descends from a parameter through one array or collection for each specification, until it reaches a
/// primitive parameter or the specifications end. Null when the first parameter does not exist; throws for an
/// invalid index.
CParameterBase* ResolveIndexedParameter(int32_t id, const IVirtualMemory& dataSet,
                                        std::span<const CIndexSpecification> specifications);
