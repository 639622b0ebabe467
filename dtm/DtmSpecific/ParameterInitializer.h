// Fills a data set with the transmitter's parameters.
#pragma once

#include "dtm/DeviceModel/common/IInitializer.h"

class ICommonServices;
class IVirtualMemory;

/// The data set must already have the standard HART parameters. With common services, the parameters' names
/// are registered. Never throws: a failure is logged, and the remaining definitions are skipped.
class CParameterInitializer final : public IInitializer {
public:
    CParameterInitializer(IVirtualMemory& dataSet, ICommonServices* commonServices)
        : m_dataSet(dataSet)
        , m_commonServices(commonServices) {}

    void Initialize() override;

private:
    void DefineValues();
    void DefineCollections();
    void ApplyTransferRules();
    void AddUpdaters();

    IVirtualMemory& m_dataSet;
    ICommonServices* m_commonServices;
};
