// A text of 8-bit characters.
#pragma once

#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"

/// A text shorter than the field reads back with NUL characters at its end. Bytes of value 255 are left out.
class CAsciiValueWrapper final : public CValueWrapper {
public:
    CAsciiValueWrapper(uint32_t length, const CParameterBase& owner);

    std::u16string GetValueAsString() const override;
    /// Unlike every other setter, tells nobody of the change. Throws std::range_error for a text that is too
    /// long or holds other characters.
    void SetValueFromString(std::u16string_view text) override;

    static bool CanHold(std::u16string_view text);
};

class CStringAsciiParameter final : public CStringParameter {
public:
    CStringAsciiParameter(uint32_t length, IVirtualMemory& dataSet, int32_t id, std::u16string_view name);

    CValueWrapper& GetValueWrapper() const override { return m_wrapper; }

private:
    bool CanHold(std::u16string_view text) const override { return CAsciiValueWrapper::CanHold(text); }
    std::u16string_view GetCharacterErrorKey() const override;

    mutable CAsciiValueWrapper m_wrapper;
};
