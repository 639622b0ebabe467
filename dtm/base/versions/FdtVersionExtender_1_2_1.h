// The behaviour for frames that follow FDT 1.2.1.
#pragma once

#include "dtm/base/versions/FdtVersionExtenderBase.h"
#include "dtm/base/versions/XMLTagFilter_1_2_1.h"

/// Such a frame expects each call only in certain states of the DTM.
class CFdtVersionExtender_1_2_1 final : public CFdtVersionExtenderBase {
public:
    /// The status outlives this object.
    explicit CFdtVersionExtender_1_2_1(const IDTMStatus& status)
        : m_status(status) {}

    FdtVersion GetFdtVersion() const override { return FdtVersion::Fdt_1_2_1; }
    const CXMLTagFilterBase& GetTagFilter() const override { return m_tagFilter; }
    bool IsOutgoingCallAllowed(FrameCall call) const override {
        return IsAllowedIn(m_status.GetCurrentState(), call);
    }

private:
    const IDTMStatus& m_status;
    CXMLTagFilter_1_2_1 m_tagFilter;
};
