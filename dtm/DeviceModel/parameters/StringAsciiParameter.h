// A text of 8-bit characters.
#pragma once

#include "dtm/DeviceModel/parameters/AsciiValueWrapper.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"

class CStringAsciiParameter final : public CStringParameter {
public:
    CStringAsciiParameter(uint32_t length, IVirtualMemory& dataSet, int32_t id, std::u16string_view name);

    CValueWrapper& GetValueWrapper() const override { return m_wrapper; }

private:
    bool CanHold(std::u16string_view text) const override { return CAsciiValueWrapper::CanHold(text); }
    std::u16string_view GetCharacterErrorKey() const override;

    mutable CAsciiValueWrapper m_wrapper;
};
