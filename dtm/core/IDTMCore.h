// The DTM's own interface, which is its identity.
#pragma once

#include "platform/com/Dispatch.h"

inline constexpr CLSID CLSID_DTMCore = MakeGuid("CEA73AC7-3794-4B9A-8288-3113BAC48E70");

/// It has no methods.
struct IDTMCore : IDispatch {
    static constexpr GUID iid = MakeGuid("0B44216C-7E9C-4BC1-BDA5-271AB651EBC5");

protected:
    ~IDTMCore() = default;
};
