// Typed access to the three bytes of a HART date.
#pragma once

#include "dtm/DeviceModel/datasets/ValueWrapper.h"

/// Three bytes as the device sends them: day, month, year minus 1900. The setters throw std::range_error for
/// a value out of range. Any month may have 31 days.
class CDateValueWrapper final : public CValueWrapper {
public:
    explicit CDateValueWrapper(const CParameterBase& owner);

    std::u16string GetValueAsString() const override;

    uint8_t GetDay() const override;
    uint8_t GetMonth() const override;
    uint16_t GetYear() const override;
    void SetDay(uint8_t day) override;
    void SetMonth(uint8_t month) override;
    void SetYear(uint16_t year) override;

    static bool CanHold(int32_t year, int32_t month, int32_t day);

private:
    uint8_t ReadPart(uint32_t part) const;
    void WritePart(uint32_t part, int32_t value);
};
