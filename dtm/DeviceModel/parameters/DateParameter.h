// A date of the years 1901 to 2155, shown and typed as year-month-day.
#pragma once

#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/parameters/DateValueWrapper.h"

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
