// The parameter with one value.
#pragma once

#include "dtm/DeviceModel/ParameterBase.h"
#include "dtm/DeviceModel/ValueType.h"

#include <memory>
#include <vector>

class CPrimitiveParameter;
class CUpdaterBase;

/// Runs a device action before or after the user edits a value; the target is the ProgID of the user
/// interface.
class IActionExecutor {
public:
    virtual ~IActionExecutor() = default;
    virtual bool Run(int32_t actionId, std::u16string_view target) = 0;
};

/// A further condition on a value.
class ICondition {
public:
    virtual ~ICondition() = default;
    virtual bool Check(const CPrimitiveParameter& parameter, std::u16string& message) = 0;
};

class IParameterAction {
public:
    virtual ~IParameterAction() = default;
    virtual void SetPreEditAction(int32_t actionId, IActionExecutor* executor) = 0;
    virtual int32_t GetPreEditAction() const = 0;
    virtual void SetPostEditAction(int32_t actionId, IActionExecutor* executor) = 0;
    virtual int32_t GetPostEditAction() const = 0;
};

enum class AccessMode : uint8_t { ReadOnly = 0, WriteOnly = 1, ReadWrite = 2, None = 3 };

/// Whether a value was typed by the user, substituted by a rule or received from the device. The re-read of
/// dependent parameters leaves alone what the user has set.
enum class ValueState : uint8_t { Initial = 0, SetByUser = 1, Substituted = 3, Received = 4 };

enum class SignalType : uint8_t { None = 0, Input = 1, Output = 2 };

class CPrimitiveParameter : public CParameterBase, public IParameterAction {
public:
    ~CPrimitiveParameter() override;

    ValueType GetValueType() const;
    /// Stores the type's default value.
    virtual void ApplyDefaultValue() = 0;

    bool SetRawData(const uint8_t* bytes) override;
    uint32_t GetRawSize() const override;
    const uint8_t* GetRawData() const override;
    CValueWrapper& GetValueWrapper() const override;
    /// The constant unit translated, else the text of the unit parameter's value.
    std::u16string GetUnitText() const override;

    // The rules that recompute other values when this one changes run in the order in which they were added.
    void AddUpdater(std::unique_ptr<CUpdaterBase> updater);
    bool HasUpdaters() const;
    /// After a typed write; true when there are updaters. What they throw passes on.
    bool AfterValueChanged();
    /// After bytes from the device.
    bool AfterRawValueStored();
    void RunUpdaters();

    void SetCondition(std::unique_ptr<ICondition> condition);
    /// Always true; the message is what the condition says.
    bool CheckCondition(std::u16string& message) const;

    /// Parameters of the same data set that must be read again after this one was written.
    void AddDependentParameter(CPrimitiveParameter& parameter);
    const std::vector<CPrimitiveParameter*>& GetDependentParameters() const;

    AccessMode GetAccessMode() const;
    void SetAccessMode(AccessMode mode);
    bool IsReadable() const {
        return GetAccessMode() == AccessMode::ReadOnly || GetAccessMode() == AccessMode::ReadWrite;
    }
    bool IsWritable() const {
        return GetAccessMode() == AccessMode::WriteOnly || GetAccessMode() == AccessMode::ReadWrite;
    }
    bool IsVisible() const;
    void SetVisible(bool visible);
    /// A value that changes by itself in the device.
    bool IsRefreshing() const;
    void SetRefreshing(bool refreshing);
    /// Whether the last reply that should have carried the value did.
    bool IsAvailable() const;
    void SetAvailable(bool available);
    ValueState GetValueState() const;
    void SetValueState(ValueState state);
    SignalType GetSignalType() const;
    void SetSignalType(SignalType type);

    /// A text key.
    std::u16string_view GetUnit() const;
    void SetConstantUnit(std::u16string_view key);
    /// Its value names this parameter's unit.
    CPrimitiveParameter* GetUnitParameter() const;
    void SetUnitParameter(CPrimitiveParameter* parameter);

    /// Transfers take the greatest first.
    uint32_t GetTransferOrder() const;
    void SetTransferOrder(uint32_t order);
    /// Milliseconds to wait after a transfer.
    uint32_t GetWaitTime() const;
    void SetWaitTime(uint32_t milliseconds);

    void SetPreEditAction(int32_t actionId, IActionExecutor* executor) override;
    int32_t GetPreEditAction() const override;
    void SetPostEditAction(int32_t actionId, IActionExecutor* executor) override;
    int32_t GetPostEditAction() const override;
    /// True when there is none; a failure is logged and gives false.
    bool ExecutePreEditAction();
    bool ExecutePostEditAction();
};
