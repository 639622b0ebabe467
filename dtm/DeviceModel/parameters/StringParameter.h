// A text of fixed length, kept as the device sends it.
#pragma once

#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"

class CStringParameter : public CPrimitiveParameter {
public:
    /// In characters.
    uint32_t GetLength() const { return m_length; }

    /// The text is not copied, so it must have static lifetime.
    virtual void SetDefaultText(std::u16string_view text) { m_default = text; }
    std::u16string_view GetDefaultText() const { return m_default; }
    /// Leaves the value alone when there is no default text, or one that is refused.
    void ApplyDefaultValue() override;

    std::u16string GetEngineeringValue() const override;
    bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) override;

protected:
    CStringParameter(ValueType type, uint32_t length, IVirtualMemory& dataSet, int32_t id,
                     std::u16string_view name);

private:
    /// Whether the encoding has all characters of the text.
    virtual bool CanHold(std::u16string_view text) const = 0;
    /// The text key of the error for a character that the encoding lacks.
    virtual std::u16string_view GetCharacterErrorKey() const = 0;

    uint32_t m_length;
    std::u16string_view m_default;
};
