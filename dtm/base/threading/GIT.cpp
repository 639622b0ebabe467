#include "dtm/base/threading/GIT.h"

#include "dtm/base/BaseException.h"
#include "platform/com/Apartment.h"

CGIT& GetGIT() {
    static CGIT table;
    return table;
}

DWORD CGIT::Register(IUnknown* object, const IID& id) {
    DWORD cookie = 0;
    if (FAILED(StdGlobalInterfaceTable().RegisterInterfaceInGlobal(object, id, &cookie)))
        throw CBaseException(ErrorCode::RegisterInterface);
    return cookie;
}

void* CGIT::Get(DWORD cookie, const IID& id) {
    void* object = nullptr;
    if (cookie == 0 || FAILED(StdGlobalInterfaceTable().GetInterfaceFromGlobal(cookie, id, &object)))
        return nullptr;
    return object;
}

void CGIT::RevokeInterface(DWORD cookie) {
    if (cookie != 0)
        StdGlobalInterfaceTable().RevokeInterfaceFromGlobal(cookie);
}
