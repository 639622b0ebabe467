// The device's methods by their ids.
#pragma once

#include "dtm/DeviceModel/methods/IOperations.h"

#include <map>
#include <memory>

class ICommonServices;

/// Owns the methods. Filled at start-up, only read afterwards.
class CMethodStore {
public:
    explicit CMethodStore(ICommonServices& commonServices)
        : m_commonServices(commonServices) {}

    void AddMethod(int32_t id, std::unique_ptr<IMethod> method) { m_methods[id] = std::move(method); }
    /// Logs and returns null for an unknown id.
    IMethod* GetMethod(int32_t id) const;

private:
    ICommonServices& m_commonServices;
    std::map<int32_t, std::unique_ptr<IMethod>> m_methods;
};
