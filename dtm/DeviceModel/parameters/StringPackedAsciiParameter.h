// A text of capital letters, digits and punctuation, four characters in three bytes.
#pragma once

#include "dtm/DeviceModel/parameters/PackedAsciiValueWrapper.h"
#include "dtm/DeviceModel/parameters/StringParameter.h"

class CStringPackedAsciiParameter final : public CStringParameter {
public:
    /// Throws std::range_error if the length is not a multiple of four.
    CStringPackedAsciiParameter(uint32_t length, IVirtualMemory& dataSet, int32_t id,
                                std::u16string_view name);

    /// Throws std::invalid_argument for a text that the parameter cannot hold as it stands.
    void SetDefaultText(std::u16string_view text) override;
    /// Lower-case letters are converted to upper case.
    bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) override;
    CValueWrapper& GetValueWrapper() const override { return m_wrapper; }

private:
    bool CanHold(std::u16string_view text) const override { return CPackedAsciiValueWrapper::CanHold(text); }
    std::u16string_view GetCharacterErrorKey() const override;

    mutable CPackedAsciiValueWrapper m_wrapper;
};
