#include "dtm/DeviceModel/datasets/VirtualMemory.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/common/TextError.h"
#include "dtm/DeviceModel/datasets/IParameters.h"
#include "dtm/DeviceModel/datasets/PrimitiveParameter.h"
#include "dtm/DeviceModel/datasets/ValueWrapper.h"
#include "dtm/base/Conversions.h"
#include "dtm/documents/IUIManager.h"
#include "platform/fdt/NotificationKind.h"
#include "platform/text/Format.h"

#include <algorithm>
#include <utility>

namespace {
/// Null for an array or a collection.
CPrimitiveParameter* AsPrimitive(CParameterBase& parameter) {
    return parameter.GetParameterType() == ParameterKind::Primitive
               ? static_cast<CPrimitiveParameter*>(&parameter)
               : nullptr;
}

/// Raises a flag for a scope.
class ScopedFlag {
public:
    explicit ScopedFlag(bool& flag)
        : m_flag(flag)
        , m_before(std::exchange(flag, true)) {}
    ScopedFlag(const ScopedFlag&) = delete;
    ScopedFlag& operator=(const ScopedFlag&) = delete;
    ~ScopedFlag() { m_flag = m_before; }

private:
    bool& m_flag;
    bool m_before;
};
} // namespace

CVirtualMemory::CVirtualMemory(ICommonServices& commonServices, std::u16string_view name, DataSetKind kind)
    : m_commonServices(commonServices)
    , m_name(name)
    , m_online(kind == DataSetKind::Online) {}

CVirtualMemory::~CVirtualMemory() = default;

CVirtualMemory::Table::const_iterator CVirtualMemory::LowerBound(int32_t id) const {
    return std::ranges::lower_bound(m_parameters, static_cast<uint32_t>(id), {}, [](const auto& parameter) {
        return static_cast<uint32_t>(parameter->GetParameterId());
    });
}

CParameterBase* CVirtualMemory::Find(int32_t id) const {
    const auto found = LowerBound(id);
    return found != m_parameters.end() && (*found)->GetParameterId() == id ? found->get() : nullptr;
}

void CVirtualMemory::LogAccessViolation(std::u16string_view messageKey, int32_t id) const {
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, u"Access violation!",
                                     FormatText(GetLanguageSupport().GetText(messageKey), {id}));
}

void CVirtualMemory::AddParameter(std::unique_ptr<CParameterBase> parameter) {
    ++m_addedCount;
    const int32_t id = parameter->GetParameterId();
    const auto place = m_parameters.begin() + (LowerBound(id) - m_parameters.begin());
    if (!Find(id)) {
        m_parameters.insert(place, std::move(parameter));
        return;
    }
    LogAccessViolation(u"PARAMETER_ID_DUPLICATE", id);
    *place = std::move(parameter);
}

bool CVirtualMemory::ContainsParameter(int32_t id) const { return Find(id) != nullptr; }

CParameterBase* CVirtualMemory::GetParameter(int32_t id) const {
    CParameterBase* parameter = Find(id);
    if (!parameter)
        LogAccessViolation(u"PARAMETER_ID_NOT_FOUND", id);
    return parameter;
}

CParameterBase* CVirtualMemory::GetParameterByIndex(uint32_t index) const {
    if (index >= m_addedCount)
        throw TextError(u"INVALID_INDEX");
    return Find(static_cast<int32_t>(index));
}

CPrimitiveParameter& CVirtualMemory::GetPrimitiveParameter(int32_t id) const {
    CParameterBase* parameter = GetParameter(id);
    if (!parameter)
        throw std::runtime_error("Parameter is unknown");
    if (CPrimitiveParameter* primitive = AsPrimitive(*parameter))
        return *primitive;
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, u"Type violation!", {});
    throw std::runtime_error("Parameter is not of type primitive");
}

CPrimitiveParameter& CVirtualMemory::GetNumericParameter(int32_t id) const {
    CPrimitiveParameter& parameter = GetPrimitiveParameter(id);
    if (!parameter.GetValueWrapper().IsNumeric())
        throw std::runtime_error("Parameter is not numeric");
    return parameter;
}

CBinaryBuffer& CVirtualMemory::GetBuffer(Buffer buffer) const {
    return buffer == Buffer::Edit && m_edit ? *m_edit : m_main;
}

void CVirtualMemory::ParameterChanged(int32_t id) {
    std::erase(m_updaterEdits, id);
    if (m_receiving)
        m_updaterEdits.push_back(id);

    CParameterBase* parameter = GetParameter(id);
    CPrimitiveParameter* primitive = parameter ? AsPrimitive(*parameter) : nullptr;
    if (primitive && primitive->AfterValueChanged())
        NotifyChange(UpdatersRan, id);
}

void CVirtualMemory::SetRawValue(int32_t id, const uint8_t* bytes) {
    CPrimitiveParameter& parameter = GetPrimitiveParameter(id);
    const bool changed = !std::equal(bytes, bytes + parameter.GetRawSize(), parameter.GetRawData());
    {
        const ScopedFlag receiving(m_receiving);
        parameter.SetRawData(bytes);
    }
    if (!changed)
        return;
    parameter.RenewTimeStamp();
    NotifyChange(ParameterReceived, id);
    for (const CPrimitiveParameter* dependent : parameter.GetDependentParameters())
        NotifyChange(ParameterReceived, dependent->GetParameterId());
}

void CVirtualMemory::NotifyChange(int32_t kind, int32_t id) const {
    if (m_sink)
        Notify(kind, CConversions::uint_to_string(static_cast<uint32_t>(id)));
}

void CVirtualMemory::Notify(int32_t kind, std::u16string_view text) const {
    if (!m_sink)
        return;
    for (const std::u16string& target : m_targets)
        m_sink->NotifyControl(target, kind, text);
}

CriticalSection* CVirtualMemory::GetCriticalSection() const {
    return m_container ? &m_container->GetCriticalSection() : nullptr;
}

template <class Condition>
std::vector<int32_t> CVirtualMemory::SelectIds(Condition condition) const {
    std::vector<int32_t> ids;
    for (const auto& parameter : m_parameters) {
        const CPrimitiveParameter* primitive = AsPrimitive(*parameter);
        if (primitive && condition(*primitive))
            ids.push_back(primitive->GetParameterId());
    }
    return ids;
}

std::vector<int32_t> CVirtualMemory::GetPrimitiveParameterIds() const {
    return SelectIds([](const auto&) { return true; });
}

std::vector<int32_t> CVirtualMemory::GetDifferingParameterIds(const IVirtualMemory& other) const {
    return SelectIds([&other](const CPrimitiveParameter& parameter) {
        const auto& counterpart = other.GetPrimitiveParameter(parameter.GetParameterId());
        return !counterpart.GetValueWrapper().IsEqual(parameter.GetValueWrapper());
    });
}

std::vector<int32_t> CVirtualMemory::GetEditedParameterIds() const {
    return SelectIds([](const auto& parameter) { return !parameter.GetValueWrapper().IsUnchanged(); });
}

std::vector<int32_t> CVirtualMemory::GetParameterIdsWithUpdaters() const {
    return SelectIds([](const auto& parameter) { return parameter.HasUpdaters(); });
}

std::vector<int32_t> CVirtualMemory::GetReadableParameterIds() const {
    return SelectIds([](const auto& parameter) { return parameter.IsReadable(); });
}

void CVirtualMemory::RunAllUpdaters() {
    for (const auto& parameter : m_parameters) {
        if (CPrimitiveParameter* primitive = AsPrimitive(*parameter))
            primitive->RunUpdaters();
    }
}

void CVirtualMemory::CreateEditBuffer() { m_edit = m_main; }

bool CVirtualMemory::ResetEditBuffer() {
    if (!m_edit)
        return false;
    CreateEditBuffer();
    return true;
}

void CVirtualMemory::ResetUpdaterEdits() {
    for (const int32_t id : std::exchange(m_updaterEdits, {})) {
        const CValueWrapper& value = GetPrimitiveParameter(id).GetValueWrapper();
        if (value.IsUnchanged())
            continue;
        GetBuffer(Buffer::Edit).WriteBytes(value.GetOffset(), {value.GetRawValue(), value.GetSize()});
        NotifyChange(ParameterReceived, id);
    }
}

bool CVirtualMemory::EditBufferDiffers() const { return m_edit && !m_edit->IsEqual(m_main); }

bool CVirtualMemory::ApplyEditBuffer() {
    if (!EditBufferDiffers())
        return false;
    m_main = *m_edit;
    m_modified = true;
    return true;
}

void CVirtualMemory::CopyBufferTo(CBinaryBuffer& target) const { target = GetBuffer(Buffer::Edit); }

void CVirtualMemory::CopyBufferFrom(const CBinaryBuffer& source) {
    if (source.GetSize() != GetLayoutSize())
        throw std::length_error("The buffer does not have the data set's layout");
    GetBuffer(Buffer::Edit) = source;
}
