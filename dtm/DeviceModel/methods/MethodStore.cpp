/*
 * Finds a device method by its id; the returned pointer stays owned by the store, and an unknown
 * id is logged before null is returned.
 */
#include "dtm/DeviceModel/methods/MethodStore.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "platform/text/Format.h"

IMethod* CMethodStore::GetMethod(int32_t id) const {
    if (const auto found = m_methods.find(id); found != m_methods.end())
        return found->second.get();
    m_commonServices.GetLogger().Log(IDeviceModelLogger::Error, u"Access violation!",
                                     FormatText(u"Method with id %d does not exist", {id}));
    return nullptr;
}
