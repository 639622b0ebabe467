// The base class of all parameters: an id and a name in a data set, a raw value, and its text for display.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class CValueWrapper;
class IVirtualMemory;

enum class ParameterKind : uint8_t { Primitive = 1, StandardCollection = 4, HartIndexArray = 5 };

/// Owned by its data set. Name, label and help are not copied, so they must have static lifetime. It does no
/// locking: callers hold a CDataSetLock.
class CParameterBase {
public:
    CParameterBase(const CParameterBase&) = delete;
    CParameterBase& operator=(const CParameterBase&) = delete;
    virtual ~CParameterBase() = default;

    ParameterKind GetParameterType() const { return m_kind; }
    IVirtualMemory& GetDataSet() const { return m_dataSet; }
    int32_t GetParameterId() const { return m_id; }
    std::u16string_view GetName() const { return m_name; }
    std::u16string GetAdditionalDescription() const { return u"<AdditionalDescription/>"; }

    // The parameter as raw bytes, least significant byte first.

    /// Stores bytes from the device as the value. Returns true when updaters ran.
    virtual bool SetRawData(const uint8_t* bytes) = 0;
    virtual uint32_t GetRawSize() const = 0;
    /// In the data set's main buffer.
    virtual const uint8_t* GetRawData() const = 0;

    /// The value as a number, a text or a date.
    virtual CValueWrapper& GetValueWrapper() const = 0;

    // The parameter as the user reads and enters it. Label and help are text keys.

    virtual std::u16string GetEngineeringValue() const = 0;
    /// Returns false and sets `error`, in the user's language, if the text is refused.
    virtual bool SetFromEngineeringValue(std::u16string_view text, std::u16string& error) = 0;
    virtual std::u16string GetUnitText() const = 0;
    std::u16string_view GetHelp() const { return m_help; }
    void SetHelp(std::u16string_view key) { m_help = key; }
    std::u16string_view GetLabel() const { return m_label; }
    void SetLabel(std::u16string_view key) { m_label = key; }
    /// How messages call the parameter: the text of its label or, if there is none, its name.
    std::u16string GetCaption() const;

    /// Whether the value comes from the device.
    bool IsUploadable() const { return m_uploadable; }
    void SetUploadable(bool uploadable) { m_uploadable = uploadable; }

    /// When the device last sent a different value: seconds since 1970, UTC.
    int64_t GetTimeStamp() const { return m_timeStamp; }
    void SetTimeStamp(int64_t timeStamp) { m_timeStamp = timeStamp; }
    void RenewTimeStamp();
    /// Whole seconds since the time stamp; negative after the system's clock was set back.
    int64_t GetAge() const;

protected:
    CParameterBase(ParameterKind kind, IVirtualMemory& dataSet, int32_t id, std::u16string_view name);

private:
    IVirtualMemory& m_dataSet;
    std::u16string_view m_name;
    std::u16string_view m_label;
    std::u16string_view m_help;
    int64_t m_timeStamp = 0;
    int32_t m_id;
    ParameterKind m_kind;
    bool m_uploadable = true;
};
