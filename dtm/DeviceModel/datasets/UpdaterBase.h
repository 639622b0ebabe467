// Base of the updaters: objects that adapt other parameters of the data set when their parameter changes.
#pragma once

class IOperations;
class IVirtualMemory;

class CUpdaterBase {
public:
    CUpdaterBase(IVirtualMemory& dataSet, IOperations* operations)
        : m_dataSet(dataSet)
        , m_operations(operations) {}
    CUpdaterBase(const CUpdaterBase&) = delete;
    CUpdaterBase& operator=(const CUpdaterBase&) = delete;
    virtual ~CUpdaterBase() = default;

    /// The value was edited: by the user, by the frame or by another updater.
    virtual void AfterValueChanged() = 0;
    /// The value came from the device, changed or not.
    virtual void AfterRawValueStored() = 0;
    /// Nobody changed the value, but choices, ranges and visibility must match it again, as after loading.
    virtual void Refresh() { AfterValueChanged(); }

protected:
    IVirtualMemory& DataSet() const { return m_dataSet; }
    IOperations* Operations() const { return m_operations; }

private:
    IVirtualMemory& m_dataSet;
    IOperations* m_operations;
};
