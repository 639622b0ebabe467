// A date of the years 1901 to 2155, shown and typed as year-month-day.
#pragma once

#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"

/// Three bytes as the device sends them: day, month, year less 1900. Setters throw std::range_error for what
/// is no day, month or year; any month may have 31 days.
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

private:
    uint8_t ReadPart(uint32_t part) const;
    void WritePart(uint32_t part, int32_t value);
};

class CDateParameter final : public CPrimitiveParameter {
public:
    CDateParameter(IVirtualMemory& dataSet, int32_t id, std::u16string_view name);

    /// 1 January 2000.
    void ApplyDefaultValue() override;

    std::u16string GetEngineeringValue() const override { return m_wrapper.GetValueAsString(); }
    /// What follows the day is ignored. A refused text changes no part of the date.
    bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) override;
    CValueWrapper& GetValueWrapper() const override { return m_wrapper; }

private:
    mutable CDateValueWrapper m_wrapper;
};
