// A device value that selects one of a list of meanings.
#pragma once

#include "dtm/DeviceModel/parameters/CodedParameter.h"

/// What a user types must be the number of an entry; what the device sends is kept as it comes.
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

    /// The default, else the first entry's value; nothing without either.
    void ApplyDefaultValue() override;
    bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) override;

private:
    bool Accepts(uint32_t value) const override { return IsDefinedValue(value); }
};
