#include "dtm/DeviceModel/datasets/ParameterBase.h"

#include <chrono>

CParameterBase::CParameterBase(ParameterKind kind, IVirtualMemory& dataSet, int32_t id,
                               std::u16string_view name)
    : m_dataSet(dataSet)
    , m_name(name)
    , m_id(id)
    , m_kind(kind) {
    RenewTimeStamp();
}

void CParameterBase::RenewTimeStamp() {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    m_timeStamp = std::chrono::duration_cast<std::chrono::seconds>(now).count();
}
