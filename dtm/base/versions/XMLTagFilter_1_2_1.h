// Documents for frames of FDT 1.2.1.
#pragma once

#include "dtm/base/versions/XMLTagFilterBase.h"

/// Changes nothing: the DTM writes its documents in this form.
class CXMLTagFilter_1_2_1 final : public CXMLTagFilterBase {
public:
    std::u16string FilterParameterDocument(std::u16string_view text) const override {
        return std::u16string(text);
    }
    std::u16string FilterInformationDocument(std::u16string_view text) const override {
        return std::u16string(text);
    }
    std::u16string FilterFunctionsDocument(std::u16string_view text) const override {
        return std::u16string(text);
    }
};
