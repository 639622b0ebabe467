// What depends on the FDT version that the frame follows.
#pragma once

#include "dtm/base/IDTMStatus.h"
#include "dtm/base/versions/FrameCalls.h"
#include "dtm/base/versions/XMLTagFilterBase.h"

#include <string_view>

/// One for each version. The DTM base owns the one of its frame. Its answers depend on nothing but the
/// version and the state that the DTM is in.
class CFdtVersionExtenderBase {
public:
    virtual ~CFdtVersionExtenderBase() = default;

    virtual FdtVersion GetFdtVersion() const = 0;
    /// Lives as long as this object.
    virtual const CXMLTagFilterBase& GetTagFilter() const = 0;
    /// Whether the DTM may make the call in its current state.
    virtual bool IsOutgoingCallAllowed(FrameCall call) const = 0;
    virtual std::u16string_view GetConditionName(FrameCall call) const { return NameOf(call); }
};
