// The parameters that every HART device has.
#pragma once

#include "dtm/DeviceModel/common/IInitializer.h"

#include <cstdint>

class ICommonServices;
class IVirtualMemory;

enum StandardHartParameter : int32_t {
    DeviceStatusParameter = 0,
    PollingAddressParameter = 1,
    TagParameter = 2
};

/// Runs before the device's own initializer, so that these parameters come first in every data set.
class CStandardHartParameterInitializer final : public IInitializer {
public:
    /// Without common services the names of the parameters are not registered.
    CStandardHartParameterInitializer(IVirtualMemory& dataSet, ICommonServices* commonServices)
        : m_dataSet(dataSet)
        , m_commonServices(commonServices) {}

    void Initialize() override;

private:
    IVirtualMemory& m_dataSet;
    ICommonServices* m_commonServices;
};
