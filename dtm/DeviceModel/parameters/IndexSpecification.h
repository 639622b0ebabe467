// How a parameter is found through arrays and collections.
#pragma once

#include <cstdint>
#include <span>

class CParameterBase;
class IVirtualMemory;

/// An index, or the id of the parameter whose value is the index: the one in the main buffer, which requests
/// carry and replies bring, whatever edit is waiting.
struct CIndexSpecification {
    static constexpr int32_t NoIndex = -1;

    int32_t value = NoIndex;
    bool isParameter = false;
};
using IndexSpecification = CIndexSpecification;

/// Throws when the parameter that holds the index is not there.
int32_t GetIndexValue(const IVirtualMemory& dataSet, const CIndexSpecification& specification);

/// Goes down from a parameter, one array or collection for each specification, until a primitive parameter is
/// reached or the specifications end. Null when the first parameter is not there; throws for an index without
/// a parameter.
CParameterBase* ResolveIndexedParameter(int32_t id, const IVirtualMemory& dataSet,
                                        std::span<const CIndexSpecification> specifications);
