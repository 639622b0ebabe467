// The parameter with one value.
#pragma once

#include "dtm/DeviceModel/datasets/IActionExecutor.h"
#include "dtm/DeviceModel/datasets/ICondition.h"
#include "dtm/DeviceModel/datasets/ParameterBase.h"
#include "dtm/DeviceModel/datasets/ValueType.h"

#include <memory>
#include <vector>

class CUpdaterBase;

/// Action ids that a parameter stores for others but never executes itself.
enum class FurtherAction : uint8_t { Third, Fourth, Fifth, Sixth };

enum class AccessMode : uint8_t { ReadOnly = 0, WriteOnly = 1, ReadWrite = 2, None = 3 };

/// Whether a value was chosen by the user (recorded only for 8-bit enumerations), substituted by an updater
/// or received from the device. A value that the user has chosen is not read again as a dependent.
enum class ValueState : uint8_t { Initial = 0, SetByUser = 1, Substituted = 3, Received = 4 };

enum class SignalType : uint8_t { None = 0, Input = 1, Output = 2 };

/// The value is stored in the data set's buffers and accessed through the value wrapper.
class CPrimitiveParameter : public CParameterBase {
public:
    ~CPrimitiveParameter() override;

    ValueType GetValueType() const { return m_type; }
    /// Stores the type's default value.
    virtual void ApplyDefaultValue() = 0;

    bool SetRawData(const uint8_t* bytes) override;
    uint32_t GetRawSize() const override;
    const uint8_t* GetRawData() const override;
    /// The constant unit translated, else the one in which the value came, else the text of the unit
    /// parameter's value.
    std::u16string GetUnitText() const override;
    /// The value for display: an enumeration returns the translated text of its entry, not its number.
    virtual std::u16string GetDisplayText() const { return GetEngineeringValue(); }

    // Updaters adapt other parameters when this one changes. They run in the order in which they were added.
    void AddUpdater(std::unique_ptr<CUpdaterBase> updater);
    bool HasUpdaters() const;
    /// Runs the updaters after a typed write; true when there are any. Their exceptions are passed on.
    bool AfterValueChanged();
    /// The same after a value from the device.
    bool AfterRawValueStored();
    /// Without a change of the value: see CUpdaterBase::Refresh.
    void RunUpdaters();

    void SetCondition(std::unique_ptr<ICondition> condition);
    /// Always returns true; the condition only supplies the message.
    bool CheckCondition(std::u16string& message) const;

    /// Parameters of the same data set that must be read again after this one was written.
    void AddDependentParameter(CPrimitiveParameter& parameter);
    const std::vector<CPrimitiveParameter*>& GetDependentParameters() const;
    /// Whether it is read even while it is hidden.
    bool IsReadWhenHidden() const { return m_readWhenHidden; }
    void SetReadWhenHidden(bool read) { m_readWhenHidden = read; }

    AccessMode GetAccessMode() const { return m_accessMode; }
    void SetAccessMode(AccessMode mode) { m_accessMode = mode; }
    bool IsReadable() const {
        return m_accessMode == AccessMode::ReadOnly || m_accessMode == AccessMode::ReadWrite;
    }
    bool IsWritable() const {
        return m_accessMode == AccessMode::WriteOnly || m_accessMode == AccessMode::ReadWrite;
    }
    bool IsVisible() const { return m_visible; }
    void SetVisible(bool visible) { m_visible = visible; }
    /// True for a value that the device changes by itself, such as a measurement.
    bool IsRefreshing() const { return m_refreshing; }
    void SetRefreshing(bool refreshing) { m_refreshing = refreshing; }
    /// Whether the last reply that should have carried the value did.
    bool IsAvailable() const { return m_available; }
    void SetAvailable(bool available) { m_available = available; }
    ValueState GetValueState() const { return m_state; }
    void SetValueState(ValueState state) { m_state = state; }
    SignalType GetSignalType() const { return m_signalType; }
    void SetSignalType(SignalType type) { m_signalType = type; }

    /// A text key.
    std::u16string_view GetUnit() const;
    void SetConstantUnit(std::u16string_view key);
    /// The enumeration whose current entry is this parameter's unit.
    CPrimitiveParameter* GetUnitParameter() const;
    void SetUnitParameter(CPrimitiveParameter* parameter);
    /// The unit in which the device has sent a value that only it can change. It stays beside this value,
    /// whatever the user chooses for the unit parameter meanwhile.
    struct ReceivedUnit {
        uint32_t code = 0;
        std::u16string_view textKey;
        uint32_t rawValue = 0;
    };
    ReceivedUnit GetReceivedUnit() const;
    void SetReceivedUnit(const ReceivedUnit& unit);

    /// A download writes parameters with a higher order first.
    uint32_t GetTransferOrder() const;
    void SetTransferOrder(uint32_t order);
    /// Milliseconds to wait after a transfer.
    uint32_t GetWaitTime() const;
    void SetWaitTime(uint32_t milliseconds);

    // Device actions around the editing of the value, by their ids; 0 is none. One executor serves both edit
    // actions.
    void SetPreEditAction(int32_t actionId, IActionExecutor* executor);
    int32_t GetPreEditAction() const;
    void SetPostEditAction(int32_t actionId, IActionExecutor* executor);
    int32_t GetPostEditAction() const;
    void SetFurtherAction(FurtherAction action, int32_t actionId);
    int32_t GetFurtherAction(FurtherAction action) const;
    /// True when there is no action. A failure is logged and returns false.
    bool ExecutePreEditAction();
    bool ExecutePostEditAction();

protected:
    CPrimitiveParameter(ValueType type, IVirtualMemory& dataSet, int32_t id, std::u16string_view name);

private:
    struct Editing;
    struct Extras;

    const Extras& GetExtras() const;
    Extras& ChangeExtras();
    template <class Value>
    void SetExtra(Value Extras::*member, Value value);
    const Editing& GetEditing() const;
    Editing& ChangeEditing();
    bool Execute(int32_t actionId) const;

    /// The members that few parameters use; allocated when the first one is set.
    std::unique_ptr<Extras> m_extras;
    ValueType m_type;
    AccessMode m_accessMode = AccessMode::ReadWrite;
    ValueState m_state = ValueState::Initial;
    SignalType m_signalType = SignalType::None;
    bool m_visible : 1 = true;
    bool m_refreshing : 1 = false;
    bool m_available : 1 = true;
    bool m_readWhenHidden : 1 = false;
};
