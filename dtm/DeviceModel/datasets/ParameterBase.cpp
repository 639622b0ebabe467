#include "dtm/DeviceModel/datasets/ParameterBase.h"

#include <chrono>

namespace {
int64_t SecondsSince1970() {
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::seconds>(now).count();
}
} // namespace

CParameterBase::CParameterBase(ParameterKind kind, IVirtualMemory& dataSet, int32_t id,
                               std::u16string_view name)
    : m_dataSet(dataSet)
    , m_name(name)
    , m_id(id)
    , m_kind(kind) {
    RenewTimeStamp();
}

void CParameterBase::RenewTimeStamp() { m_timeStamp = SecondsSince1970(); }

int64_t CParameterBase::GetAge() const { return SecondsSince1970() - m_timeStamp; }
