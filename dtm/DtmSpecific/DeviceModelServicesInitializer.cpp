/*
 * Gives the export service its channel parameters, has it create the process channels once all of
 * them are known, and then adds the exported variables.
 */
#include "dtm/DtmSpecific/DeviceModelServicesInitializer.h"

#include "dtm/DeviceModel/export/HARTExportService.h"
#include "dtm/DtmSpecific/tables/TransferLists.h"
#include "dtm/base/CatchOrder.h"

void CDeviceModelServicesInitializer::Initialize() {
    LogErrors([&] {
        for (const int32_t id : Transmitter::ProcessChannels)
            m_exportService.AddChannelParameter(id);
        m_exportService.CreateProcessChannels();
        for (const int32_t id : Transmitter::ExportedVariables)
            m_exportService.AddExportedParameter(id);
    });
}
