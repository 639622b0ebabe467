// The behaviour for frames that follow FDT 1.2.
#pragma once

#include "dtm/base/versions/FdtVersionExtenderBase.h"
#include "dtm/base/versions/XMLTagFilter_1_2.h"

/// Such a frame accepts every call in every state of the DTM.
class CFdtVersionExtender_1_2 final : public CFdtVersionExtenderBase {
public:
    /// The status outlives this object.
    explicit CFdtVersionExtender_1_2(const IDTMStatus& status)
        : m_tagFilter(status) {}

    FdtVersion GetFdtVersion() const override { return FdtVersion::Fdt_1_2; }
    const CXMLTagFilterBase& GetTagFilter() const override { return m_tagFilter; }
    bool IsOutgoingCallAllowed(FrameCall) const override { return true; }

private:
    CXMLTagFilter_1_2 m_tagFilter;
};
