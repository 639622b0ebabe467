// What enumerations and bit enumerations share: an unsigned number and a list that says what it means.
#pragma once

#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/parameters/EntryList.h"
#include "dtm/DeviceModel/parameters/NumberValueWrapper.h"
#include "dtm/DeviceModel/parameters/PossibleEnumValue.h"

#include <optional>

/// The engineering value is the decimal number. The lookups return the text keys of the first entry with a
/// given value, or "UNKNOWN_VALUE" if there is none.
class CCodedParameter : public CPrimitiveParameter {
public:
    /// The list is not copied, so it must have static lifetime.
    void SetPossibleValues(std::span<const CPossibleEnumValue> entries) { m_entries.Use(entries); }
    void AddPossibleValue(uint32_t value, std::u16string_view textKey, std::u16string_view helpKey = {});
    void ClearEntries() { m_entries.Clear(); }
    std::span<const CPossibleEnumValue> GetPossibleValues() const { return m_entries.Entries(); }
    uint32_t GetEntryCount() const { return static_cast<uint32_t>(GetPossibleValues().size()); }

    std::u16string_view GetEnumText(uint32_t value) const;
    std::u16string_view GetEnumHelp(uint32_t value) const;
    /// Empty for an index out of range.
    std::optional<uint32_t> GetValueAtIndex(uint32_t index) const;

    /// ApplyDefaultValue stores it, truncated to the parameter's width.
    void SetDefaultValue(uint32_t value) { m_default = value; }

    std::u16string GetEngineeringValue() const override { return m_wrapper.GetValueAsString(); }
    bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) override;
    CValueWrapper& GetValueWrapper() const override { return m_wrapper; }

    uint32_t GetValue() const { return m_wrapper.GetUInt32(); }

protected:
    CCodedParameter(ValueType type, IVirtualMemory& dataSet, int32_t id, std::u16string_view name);

    const CPossibleEnumValue* FindEntry(uint32_t value) const;
    const std::optional<uint32_t>& GetDefaultValue() const { return m_default; }
    void StoreCutToWidth(uint32_t value);

private:
    /// Whether a user may type this number.
    virtual bool Accepts(uint32_t value) const = 0;
    uint32_t GetGreatestValue() const;

    mutable CNumberValueWrapper m_wrapper;
    std::optional<uint32_t> m_default;
    CEntryList<CPossibleEnumValue> m_entries;
};
