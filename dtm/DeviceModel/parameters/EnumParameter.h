// A parameter whose value is one of a list of choices.
#pragma once

#include "dtm/DeviceModel/parameters/CodedParameter.h"

/// The user must enter the number of an entry; a value from the device is stored unchecked.
class CEnumParameter final : public CCodedParameter {
public:
    /// The type is one of Enum8 to Enum32.
    CEnumParameter(ValueType type, IVirtualMemory& dataSet, int32_t id, std::u16string_view name)
        : CCodedParameter(type, dataSet, id, name) {}

    bool IsDefinedValue(uint32_t value) const { return FindEntry(value) != nullptr; }
    std::u16string_view GetCurrentEnumText() const { return GetEnumText(GetValue()); }
    std::u16string_view GetCurrentEnumHelp() const { return GetEnumHelp(GetValue()); }
    std::u16string GetDisplayText() const override;
    /// 0 also for a value without an entry.
    uint32_t GetCurrentIndex() const;

    /// Stores the default, else the first entry's value; does nothing without either.
    void ApplyDefaultValue() override;
    bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) override;

private:
    bool Accepts(uint32_t value) const override { return IsDefinedValue(value); }
};
