#include "dtm/DeviceModel/datasets/ParameterBase.h"

#include "dtm/base/LanguageSupport.h"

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

std::u16string CParameterBase::GetCaption() const {
    const std::u16string text = m_label.empty() ? std::u16string() : GetLanguageSupport().GetText(m_label);
    return text.empty() ? std::u16string(m_name) : text;
}

void CParameterBase::RenewTimeStamp() { m_timeStamp = SecondsSince1970(); }

int64_t CParameterBase::GetAge() const { return SecondsSince1970() - m_timeStamp; }
