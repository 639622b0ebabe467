/*
 * Runs device methods one at a time, on the thread of the caller. ExecuteMethod publishes the
 * method in m_running for as long as its Run lasts; CancelMethod and SetMethodResponse reach it
 * through that pointer, possibly from another thread. Calls by name are translated to an id first
 * and then take the same path.
 */
#include "dtm/DeviceModel/methods/Operations.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/methods/HARTMethodEnvironment.h"

COperations::COperations(CHARTMethodEnvironment& environment)
    : m_commonServices(environment.commonServices)
    , m_methods(environment.commonServices) {
    // The environment keeps a pointer to a member of this object, so it must not use the store
    // after this object is gone.
    environment.methodStore = &m_methods;
}

bool COperations::ExecuteMethod(int32_t id, std::u16string_view arguments) {
    if (IsMethodRunning()) {
        // Empty arguments are taken as the sign of an action that calls another action, which is
        // worth a warning; otherwise an error is logged. Neither call runs.
        if (arguments.empty())
            m_commonServices.GetLogger().Log(
                IDeviceModelLogger::Warning,
                u"Possible endless recursion in Method Layer. The Method is not executed!",
                u"There is a method call while another method is running. "
                u"This is probably an Action which is calling another action");
        else
            m_commonServices.GetLogger().Log(
                IDeviceModelLogger::Error, u"Possible Corruption in Method Layer.",
                u"There is a method call while another method is running. The Method is not executed!");
        return true;
    }

    IMethod* method = GetMethod(id);
    // The store has already logged the unknown id.
    if (!method)
        return true;

    // A method that throws must not lock out all later ones.
    struct Running {
        std::atomic<IMethod*>& slot;
        ~Running() { slot = nullptr; }
    } running{m_running};
    // Set before Run, so that a cancel or a response that arrives while the method works finds it.
    m_running = method;
    std::u16string output;
    method->Run(output, {}, arguments, 0);
    return true;
}

bool COperations::ExecuteMethodByName(std::u16string_view name, std::u16string_view arguments) {
    return ExecuteMethod(m_commonServices.GetLookupService().GetIDForName(name), arguments);
}

IMethod* COperations::GetMethodByName(std::u16string_view name) {
    return GetMethod(m_commonServices.GetLookupService().GetIDForName(name));
}

bool COperations::CancelMethod() {
    // The pointer is read once, so the test and the call use the same method even if it ends in
    // between. The object itself lives on in the store.
    if (IMethod* method = m_running) {
        method->Cancel();
        return true;
    }
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Warning, u"Corruption in Method Layer",
                                     u"There is a cancel but no method is running.");
    return false;
}

bool COperations::SetMethodResponse(std::u16string_view response) {
    if (IMethod* method = m_running) {
        method->Respond(response);
        return true;
    }
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error,
                                     u"There was a response for a method which is not running", response);
    return false;
}
