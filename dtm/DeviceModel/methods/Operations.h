// Runs the device's methods, one at a time.
#pragma once

#include "dtm/DeviceModel/methods/IOperations.h"
#include "dtm/DeviceModel/methods/MethodStore.h"

#include <atomic>

struct CHARTMethodEnvironment;

class COperations final : public IOperations {
public:
    /// Makes the method store and hands it to the environment.
    explicit COperations(CHARTMethodEnvironment& environment);

    bool ExecuteMethod(int32_t id, std::u16string_view arguments) override;
    bool ExecuteMethodByName(std::u16string_view name, std::u16string_view arguments) override;
    bool CancelMethod() override;
    bool SetMethodResponse(std::u16string_view response) override;
    IMethod* GetMethod(int32_t id) override { return m_methods.GetMethod(id); }
    IMethod* GetMethodByName(std::u16string_view name) override;
    bool IsMethodRunning() const override { return m_running != nullptr; }

private:
    ICommonServices& m_commonServices;
    CMethodStore m_methods;
    std::atomic<IMethod*> m_running = nullptr;
};
