// A data set: the parameters and the buffers that hold their values.
#pragma once

#include "dtm/DeviceModel/datasets/BinaryBuffer.h"
#include "dtm/DeviceModel/datasets/IParameterBufferAdministration.h"
#include "dtm/DeviceModel/datasets/IVirtualMemory.h"

#include <optional>

class ICommonServices;

enum class DataSetKind { Offline, Online };

/// Owns its parameters. The common services outlive it.
class CVirtualMemory final : public IVirtualMemory, public IParameterBufferAdministration {
public:
    CVirtualMemory(ICommonServices& commonServices, std::u16string_view name, DataSetKind kind);
    ~CVirtualMemory() override;

    void AddParameter(std::unique_ptr<CParameterBase> parameter) override;
    bool ContainsParameter(int32_t id) const override;
    CParameterBase* GetParameter(int32_t id) const override;
    CParameterBase* GetParameterByIndex(uint32_t index) const override;
    CPrimitiveParameter& GetPrimitiveParameter(int32_t id) const override;
    CPrimitiveParameter& GetNumericParameter(int32_t id) const override;

    CBinaryBuffer& GetBuffer(Buffer buffer) const override;
    void ParameterChanged(int32_t id) override;
    void SetRawValue(int32_t id, const uint8_t* bytes) override;

    void SetNotificationSink(IUIManager* sink) override { m_sink = sink; }
    IUIManager* GetNotificationSink() const override { return m_sink; }
    void Notify(int32_t kind, std::u16string_view text) const override;
    void AddNotificationTarget(std::u16string_view progId) override { m_targets.emplace_back(progId); }
    const std::vector<std::u16string>& GetNotificationTargets() const override { return m_targets; }

    std::u16string GetName() const override { return m_name; }
    IParameterBufferAdministration* GetBufferAdministration() override { return this; }
    CriticalSection* GetCriticalSection() const override;
    void SetContainer(IParameters* container) override { m_container = container; }
    bool IsOnlineDataSet() const override { return m_online; }
    void SetDataSetId(int32_t id) override { m_id = id; }
    int32_t GetDataSetId() const override { return m_id; }

    std::vector<int32_t> GetPrimitiveParameterIds() const override;
    std::vector<int32_t> GetDifferingParameterIds(const IVirtualMemory& other) const override;
    std::vector<int32_t> GetEditedParameterIds() const override;
    std::vector<int32_t> GetParameterIdsWithUpdaters() const override;
    std::vector<int32_t> GetReadableParameterIds() const override;
    void RunAllUpdaters() override;

    void CreateEditBuffer() override;
    bool ResetEditBuffer() override;
    void ResetUpdaterEdits() override;
    bool ApplyEditBuffer() override;
    bool EditBufferDiffers() const override;
    void CopyBufferTo(CBinaryBuffer& target) const override;
    void CopyBufferFrom(const CBinaryBuffer& source) override;
    uint32_t GetLayoutSize() const override { return m_main.GetSize(); }
    bool IsModified() const override { return m_modified; }
    void MarkModified() override { m_modified = true; }
    void ResetModified() override { m_modified = false; }

private:
    using Table = std::vector<std::unique_ptr<CParameterBase>>;

    Table::const_iterator LowerBound(int32_t id) const;
    CParameterBase* Find(int32_t id) const;
    void LogAccessViolation(std::u16string_view messageKey, int32_t id) const;
    void NotifyChange(int32_t kind, int32_t id) const;
    template <class Condition>
    std::vector<int32_t> SelectIds(Condition condition) const;

    ICommonServices& m_commonServices;
    /// By ascending id.
    Table m_parameters;
    mutable CBinaryBuffer m_main;
    mutable std::optional<CBinaryBuffer> m_edit;
    /// The parameters whose last edit was an updater's response to a value from the device.
    std::vector<int32_t> m_updaterEdits;
    std::u16string m_name;
    std::vector<std::u16string> m_targets;
    IUIManager* m_sink = nullptr;
    IParameters* m_container = nullptr;
    uint32_t m_addedCount = 0;
    int32_t m_id = 0;
    bool m_online;
    bool m_modified = false;
    /// SetRawValue is running, so every edit is an updater's.
    bool m_receiving = false;
};
