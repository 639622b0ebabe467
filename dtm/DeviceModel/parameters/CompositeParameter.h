// The base of arrays and collections, which refer to other parameters and have no value themselves.
#pragma once

#include "dtm/DeviceModel/datasets/ParameterBase.h"

/// Every operation on a value throws std::runtime_error.
class CCompositeParameter : public CParameterBase {
public:
    /// The parameter that the element or member refers to. Throws if the number or the parameter does not
    /// exist.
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
