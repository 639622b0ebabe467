#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"

#include "dtm/DeviceModel/datasets/IVirtualMemory.h"
#include "dtm/DeviceModel/datasets/UpdaterBase.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/LanguageSupport.h"

#include <algorithm>
#include <array>

struct CPrimitiveParameter::Editing {
    std::unique_ptr<ICondition> condition;
    IActionExecutor* executor = nullptr;
    int32_t preAction = 0;
    int32_t postAction = 0;
    std::array<int32_t, 4> furtherActions{};
    std::vector<CPrimitiveParameter*> dependentParameters;
};

struct CPrimitiveParameter::Extras {
    std::vector<std::unique_ptr<CUpdaterBase>> updaters;
    std::unique_ptr<Editing> editing;
    std::u16string_view constantUnit;
    CPrimitiveParameter* unitParameter = nullptr;
    std::unique_ptr<ReceivedUnit> receivedUnit;
    uint32_t transferOrder = 0;
    uint32_t waitTime = 0;
};

CPrimitiveParameter::CPrimitiveParameter(ValueType type, IVirtualMemory& dataSet, int32_t id,
                                         std::u16string_view name)
    : CParameterBase(ParameterKind::Primitive, dataSet, id, name)
    , m_type(type) {}

CPrimitiveParameter::~CPrimitiveParameter() = default;

const CPrimitiveParameter::Extras& CPrimitiveParameter::GetExtras() const {
    static const Extras none;
    return m_extras ? *m_extras : none;
}

CPrimitiveParameter::Extras& CPrimitiveParameter::ChangeExtras() {
    if (!m_extras)
        m_extras = std::make_unique<Extras>();
    return *m_extras;
}

template <class Value>
void CPrimitiveParameter::SetExtra(Value Extras::*member, Value value) {
    if (GetExtras().*member != value)
        ChangeExtras().*member = value;
}

bool CPrimitiveParameter::SetRawData(const uint8_t* bytes) {
    CValueWrapper& value = GetValueWrapper();
    // An unchanged value is not written, so that an unapplied edit survives a cyclic read.
    if (!std::equal(bytes, bytes + value.GetSize(), value.GetRawValue()))
        value.SetRawValue(bytes);
    const bool updated = AfterRawValueStored();
    m_state = ValueState::Received;
    return updated;
}

uint32_t CPrimitiveParameter::GetRawSize() const { return GetValueWrapper().GetSize(); }

const uint8_t* CPrimitiveParameter::GetRawData() const { return GetValueWrapper().GetRawValue(); }

std::u16string CPrimitiveParameter::GetUnitText() const {
    if (!GetUnit().empty())
        return GetLanguageSupport().GetText(GetUnit());
    const ReceivedUnit received = GetReceivedUnit();
    if (!received.textKey.empty() && received.rawValue == GetValueWrapper().GetRawNumber())
        return GetLanguageSupport().GetText(received.textKey);
    const CPrimitiveParameter* unit = GetUnitParameter();
    return unit ? unit->GetDisplayText() : std::u16string();
}

void CPrimitiveParameter::AddUpdater(std::unique_ptr<CUpdaterBase> updater) {
    ChangeExtras().updaters.push_back(std::move(updater));
}

bool CPrimitiveParameter::HasUpdaters() const { return !GetExtras().updaters.empty(); }

bool CPrimitiveParameter::AfterValueChanged() {
    for (const auto& updater : GetExtras().updaters)
        updater->AfterValueChanged();
    return HasUpdaters();
}

bool CPrimitiveParameter::AfterRawValueStored() {
    for (const auto& updater : GetExtras().updaters)
        updater->AfterRawValueStored();
    return HasUpdaters();
}

void CPrimitiveParameter::RunUpdaters() {
    for (const auto& updater : GetExtras().updaters)
        updater->Refresh();
}

void CPrimitiveParameter::SetCondition(std::unique_ptr<ICondition> condition) {
    ChangeEditing().condition = std::move(condition);
}

bool CPrimitiveParameter::CheckCondition(std::u16string& message) const {
    if (const auto& condition = GetEditing().condition)
        condition->Check(*this, message);
    return true;
}

void CPrimitiveParameter::AddDependentParameter(CPrimitiveParameter& parameter) {
    ChangeEditing().dependentParameters.push_back(&parameter);
}

const std::vector<CPrimitiveParameter*>& CPrimitiveParameter::GetDependentParameters() const {
    return GetEditing().dependentParameters;
}

std::u16string_view CPrimitiveParameter::GetUnit() const { return GetExtras().constantUnit; }
void CPrimitiveParameter::SetConstantUnit(std::u16string_view key) { SetExtra(&Extras::constantUnit, key); }

CPrimitiveParameter* CPrimitiveParameter::GetUnitParameter() const { return GetExtras().unitParameter; }
void CPrimitiveParameter::SetUnitParameter(CPrimitiveParameter* parameter) {
    SetExtra(&Extras::unitParameter, parameter);
}

CPrimitiveParameter::ReceivedUnit CPrimitiveParameter::GetReceivedUnit() const {
    const auto& unit = GetExtras().receivedUnit;
    return unit ? *unit : ReceivedUnit();
}

void CPrimitiveParameter::SetReceivedUnit(const ReceivedUnit& unit) {
    auto& received = ChangeExtras().receivedUnit;
    if (received)
        *received = unit;
    else
        received = std::make_unique<ReceivedUnit>(unit);
}

uint32_t CPrimitiveParameter::GetTransferOrder() const { return GetExtras().transferOrder; }
void CPrimitiveParameter::SetTransferOrder(uint32_t order) { SetExtra(&Extras::transferOrder, order); }

uint32_t CPrimitiveParameter::GetWaitTime() const { return GetExtras().waitTime; }
void CPrimitiveParameter::SetWaitTime(uint32_t milliseconds) { SetExtra(&Extras::waitTime, milliseconds); }

const CPrimitiveParameter::Editing& CPrimitiveParameter::GetEditing() const {
    static const Editing none;
    const auto& editing = GetExtras().editing;
    return editing ? *editing : none;
}

CPrimitiveParameter::Editing& CPrimitiveParameter::ChangeEditing() {
    auto& editing = ChangeExtras().editing;
    if (!editing)
        editing = std::make_unique<Editing>();
    return *editing;
}

void CPrimitiveParameter::SetPreEditAction(int32_t actionId, IActionExecutor* executor) {
    ChangeEditing().preAction = actionId;
    ChangeEditing().executor = executor;
}

int32_t CPrimitiveParameter::GetPreEditAction() const { return GetEditing().preAction; }

void CPrimitiveParameter::SetPostEditAction(int32_t actionId, IActionExecutor* executor) {
    ChangeEditing().postAction = actionId;
    ChangeEditing().executor = executor;
}

int32_t CPrimitiveParameter::GetPostEditAction() const { return GetEditing().postAction; }

void CPrimitiveParameter::SetFurtherAction(FurtherAction action, int32_t actionId) {
    ChangeEditing().furtherActions[static_cast<size_t>(action)] = actionId;
}

int32_t CPrimitiveParameter::GetFurtherAction(FurtherAction action) const {
    return GetEditing().furtherActions[static_cast<size_t>(action)];
}

bool CPrimitiveParameter::ExecutePreEditAction() {
    return LogErrors(false, [this] { return Execute(GetEditing().preAction); });
}

bool CPrimitiveParameter::ExecutePostEditAction() {
    return LogErrors(false, [this] { return Execute(GetEditing().postAction); });
}

bool CPrimitiveParameter::Execute(int32_t actionId) const {
    IActionExecutor* executor = GetEditing().executor;
    if (!executor || actionId == 0)
        return true;
    const auto& targets = GetDataSet().GetNotificationTargets();
    return executor->Run(actionId, targets.empty() ? std::u16string_view() : targets.front());
}
