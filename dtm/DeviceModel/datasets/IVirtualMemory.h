// A data set: one complete set of device parameters with the buffers that hold their raw values.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class CBinaryBuffer;
class CParameterBase;
class CPrimitiveParameter;
class CriticalSection;
class IParameterBufferAdministration;
class IParameters;
class IUIManager;

/// Holds parameters by id; lists of ids are in ascending order. Typed access uses the edit buffer if there is
/// one; raw bytes from the device go into both buffers. It does no locking: code that shares a data set
/// between threads holds a CDataSetLock.
class IVirtualMemory {
public:
    enum class Buffer { Main = 0, Edit = 1 };

    virtual ~IVirtualMemory() = default;

    /// Takes ownership. An existing parameter with the same id is replaced, which is logged.
    virtual void AddParameter(std::unique_ptr<CParameterBase> parameter) = 0;
    virtual bool ContainsParameter(int32_t id) const = 0;
    /// Logs and returns null for an unknown id.
    virtual CParameterBase* GetParameter(int32_t id) const = 0;
    /// The parameter whose id is the index. Throws for an index not below the count of added parameters.
    virtual CParameterBase* GetParameterByIndex(uint32_t index) const = 0;
    /// Logs and throws if the id is unknown or the parameter is not primitive.
    virtual CPrimitiveParameter& GetPrimitiveParameter(int32_t id) const = 0;
    /// The same, and also throws if the parameter is not numeric.
    virtual CPrimitiveParameter& GetNumericParameter(int32_t id) const = 0;

    /// Buffer::Edit returns the main buffer while there is no edit buffer.
    virtual CBinaryBuffer& GetBuffer(Buffer buffer) const = 0;

    /// Called after a typed write has changed a value. Runs the parameter's updaters and notifies the user
    /// interface.
    virtual void ParameterChanged(int32_t id) = 0;
    /// Stores a value from the device: as many bytes as the parameter has, least significant first.
    virtual void SetRawValue(int32_t id, const uint8_t* bytes) = 0;

    virtual void SetNotificationSink(IUIManager* sink) = 0;
    virtual IUIManager* GetNotificationSink() const = 0;
    virtual void Notify(int32_t kind, std::u16string_view text) const = 0;
    virtual void AddNotificationTarget(std::u16string_view progId) = 0;
    virtual const std::vector<std::u16string>& GetNotificationTargets() const = 0;

    virtual std::u16string GetName() const = 0;
    virtual IParameterBufferAdministration* GetBufferAdministration() = 0;
    /// Null while the data set is in no container.
    virtual CriticalSection* GetCriticalSection() const = 0;
    virtual void SetContainer(IParameters* container) = 0;
    virtual bool IsOnlineDataSet() const = 0;
    virtual void SetDataSetId(int32_t id) = 0;
    virtual int32_t GetDataSetId() const = 0;

    virtual std::vector<int32_t> GetPrimitiveParameterIds() const = 0;
    virtual std::vector<int32_t> GetDifferingParameterIds(const IVirtualMemory& other) const = 0;
    /// The parameters that have unapplied edits.
    virtual std::vector<int32_t> GetEditedParameterIds() const = 0;
    virtual std::vector<int32_t> GetParameterIdsWithUpdaters() const = 0;
    virtual std::vector<int32_t> GetReadableParameterIds() const = 0;
    virtual void RunAllUpdaters() = 0;
};
