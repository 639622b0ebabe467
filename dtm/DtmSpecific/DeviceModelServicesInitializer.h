// Tells the export service what the frame sees of the transmitter.
#pragma once

#include "dtm/DeviceModel/common/IInitializer.h"

class CHARTExportService;

/// Never throws: a failure is logged, and the remaining parameters are not added.
class CDeviceModelServicesInitializer final : public IInitializer {
public:
    explicit CDeviceModelServicesInitializer(CHARTExportService& exportService)
        : m_exportService(exportService) {}

    void Initialize() override;

private:
    CHARTExportService& m_exportService;
};
