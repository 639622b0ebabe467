#include "dtm/DtmSpecific/VatnorIdentificationService.h"

#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/DeviceModel/exchange/AutoHARTAccessRelease.h"
#include "dtm/DtmSpecific/tables/Identity.h"
#include "dtm/DtmSpecific/tables/ParameterId.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/IDTMStatus.h"

using namespace Transmitter;

DeviceIdentity CVatnorIdentificationService::Identify() {
    DeviceAnswer answer = DeviceAnswer::None;
    const DeviceIdentity identity = LogErrors(DeviceIdentity::Unknown, [&] {
        constexpr uint8_t readUniqueIdentifier = 0;
        HartStatus status;
        const std::u16string reply = ExchangeOwned(m_access, 10000, readUniqueIdentifier, {}, status);
        if (!status.IsCommunicationError())
            answer = DeviceAnswer::Expected; // a busy one too
        const std::vector<uint8_t> bytes = CConversions::to_byte_array(reply);
        if (bytes.empty())
            return DeviceIdentity::Unknown;
        if (bytes.size() <= 5)
            throw CBaseException(ErrorCode::UnexpectedResponse, reply);
        const uint8_t revision = bytes[5];
        if (bytes[1] != ManufacturerCode || bytes[2] != DeviceTypeCode || revision < OldestRevision ||
            revision > NewestRevision) {
            answer = DeviceAnswer::OtherDevice;
            return DeviceIdentity::Other;
        }
        TakeOverRevision(revision);
        return DeviceIdentity::Expected;
    });
    m_dtmStatus.SetDeviceAnswer(answer);
    return identity;
}

uint8_t CVatnorIdentificationService::GetExpectedDeviceType() const { return DeviceTypeCode; }

void CVatnorIdentificationService::TakeOverRevision(uint8_t revision) {
    const CDataSetLock lock(m_parameters);
    for (const DataSetId id : {OnlineDataSet, OfflineDataSet}) {
        IVirtualMemory& dataSet = m_parameters.GetDataSet(id);
        if (dataSet.GetPrimitiveParameter(transmitter_revision).GetValueWrapper().GetUInt8() == revision)
            continue;
        IParameterBufferAdministration& buffers = *dataSet.GetBufferAdministration();
        const bool hasEdits = buffers.EditBufferDiffers(), wasModified = buffers.IsModified();
        // The revision comes from the device, so neither it nor what the updaters derive from it counts as an
        // edit.
        dataSet.SetRawValue(transmitter_revision, &revision);
        if (!hasEdits && buffers.ApplyEditBuffer() && !wasModified)
            buffers.ResetModified();
    }
}
