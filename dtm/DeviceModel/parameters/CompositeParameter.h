// What arrays and collections share: they name other parameters and have no value themselves.
#pragma once

#include "dtm/DeviceModel/datasets/ParameterBase.h"

/// Everything that concerns a value throws a std::runtime_error.
class CCompositeParameter : public CParameterBase {
public:
    /// What the element or member of that number stands for. Throws when there is none, or its parameter is
    /// missing.
    virtual CParameterBase& GetElement(int32_t number) const = 0;

    bool SetRawData(const uint8_t* bytes) override;
    uint32_t GetRawSize() const override { return 0; }
    const uint8_t* GetRawData() const override;
    CValueWrapper& GetValueWrapper() const override;
    std::u16string GetEngineeringValue() const override;
    bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) override;
    std::u16string GetUnitText() const override;

protected:
    using CParameterBase::CParameterBase;
};
