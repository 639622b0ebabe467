// A numeric parameter, with scaling, ranges and display formats.
#pragma once

#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/parameters/NumberValueWrapper.h"
#include "dtm/DeviceModel/parameters/NumericRange.h"

#include <optional>
#include <span>

/// The raw value is the number in the data set; the engineering value, raw x scale + offset, is what the user
/// sees and types. A value is allowed when it fits the type and lies in one of the ranges, if there are any.
class CNumericParameter : public CPrimitiveParameter {
public:
    /// The type is one of UInt8 to Double.
    CNumericParameter(ValueType type, IVirtualMemory& dataSet, int32_t id, std::u16string_view name);
    ~CNumericParameter() override;

    void AddRange(const CNumericRange& range);
    void AddRangeValues(double minimum, double maximum) { AddRange({minimum, maximum}); }
    /// Replaces all ranges.
    void SetRange(const CNumericRange& range);
    /// Replaces all ranges by the limits of the type. Most parameters have these, so it allocates nothing.
    void SetFullTypeRange();
    /// If there is no range yet, index 0 creates one. Any other index without a range throws
    /// std::out_of_range.
    void SetMinimum(double value, size_t index = 0);
    void SetMaximum(double value, size_t index = 0);
    std::span<const CNumericRange> GetRanges() const;

    bool IsInRange(double rawValue) const;
    bool IsValueInRange() const { return IsInRange(GetValueWrapper().GetDouble()); }
    /// Whether the ranges allow whatever the type holds.
    bool IsFullTypeRange() const;
    /// Whether the current value is a number within the ranges; if not, `error` says why.
    bool CheckValue(std::u16string& error) const;

    /// In engineering units; an open side is the type's own limit.
    std::u16string GetMinimumText(const CNumericRange& range) const;
    std::u16string GetMaximumText(const CNumericRange& range) const;
    /// The same for the first range.
    std::u16string GetMinimumText() const;
    std::u16string GetMaximumText() const;

    // Formats are not copied, so they must have static lifetime.
    std::u16string_view GetDisplayFormat() const { return m_displayFormat; }
    void SetDisplayFormat(std::u16string_view format) { m_displayFormat = format; }
    /// For the input field of a user interface.
    std::u16string_view GetEditFormat() const;
    void SetEditFormat(std::u16string_view format);

    double GetScale() const;
    void SetScale(double scale);
    double GetOffset() const;
    void SetOffset(double offset);

    double GetEngineeringNumber() const { return ToEngineeringValue(GetValueWrapper().GetDouble()); }
    double ToRawValue(double engineeringValue) const;
    double ToEngineeringValue(double rawValue) const;

    /// In engineering units.
    void SetDefaultValue(double value);
    /// Changes nothing when the default is not allowed.
    void ApplyDefaultValue() override;

    std::u16string GetEngineeringValue() const override;
    bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) override;
    CValueWrapper& GetValueWrapper() const override { return m_wrapper; }

private:
    struct Options;

    const Options& GetOptions() const;
    Options& ChangeOptions();
    template <class Value>
    void SetOption(Value Options::*member, Value value);
    std::vector<CNumericRange>& ChangeRanges();
    CNumericRange& RangeAt(size_t index);
    CNumericRange GetFirstRange() const;
    /// In engineering units.
    std::u16string FormatLimit(double rawValue) const;
    std::u16string GetRangeErrorText() const;
    /// Empty if the text is not a number.
    std::optional<double> ParseRawValue(std::u16string_view text) const;

    mutable CNumberValueWrapper m_wrapper;
    std::u16string_view m_displayFormat;
    /// The members that few parameters use; allocated when the first one is set.
    std::unique_ptr<Options> m_options;
    bool m_hasTypeRange = false;
};
