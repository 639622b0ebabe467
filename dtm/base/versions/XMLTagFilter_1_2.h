// Documents for frames of FDT 1.2.
#pragma once

#include "dtm/base/IDTMStatus.h"
#include "dtm/base/versions/XMLTagFilterBase.h"

/// Every change is logged, so that a user can find out what the frame was not shown.
class CXMLTagFilter_1_2 final : public CXMLTagFilterBase {
public:
    /// The status outlives this object.
    explicit CXMLTagFilter_1_2(const IDTMStatus& status)
        : m_status(status) {}

    std::u16string FilterParameterDocument(std::u16string_view text) const override;
    std::u16string FilterInformationDocument(std::u16string_view text) const override;
    std::u16string FilterFunctionsDocument(std::u16string_view text) const override;

private:
    const IDTMStatus& m_status;
};
