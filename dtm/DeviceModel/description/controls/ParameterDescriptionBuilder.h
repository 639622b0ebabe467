// Describes the standard parameter types as `ControlData`.
#pragma once

#include "dtm/DeviceModel/description/controls/IParameterDescriptionBuilder.h"

#include <limits>

class CParameterBase;
class CPrimitiveParameter;

/// A device model with value types of its own derives from it and overrides the two hooks.
class CParameterDescriptionBuilder : public ICustomParameterDescriptionBuilder {
public:
    IXMLDOMNode CreateControlData(const IXMLDOMDocument2& document, const IVirtualMemory& dataSet, int32_t id,
                                  Editable editable) const override;
    std::u16string GetTypedParameterDescription(const IVirtualMemory& dataSet, int32_t id,
                                                DescriptionKind& kind) const override;
    void SetMaximumValueAge(uint32_t seconds) override { m_maximumValueAge = seconds; }

protected:
    // Called for the value types that this class does not know.
    virtual void AddCustomAttributes(IXMLDOMNode& /*element*/, const CPrimitiveParameter&) const {}
    virtual DescriptionKind GetCustomDescriptionKind(const CPrimitiveParameter&) const {
        return DescriptionKind::Custom;
    }

private:
    bool IsTooOld(const CParameterBase& parameter) const;
    void AddTypeDetails(IXMLDOMNode& element, const CPrimitiveParameter& parameter) const;
    DescriptionKind GetDescriptionKind(CParameterBase& parameter) const;

    uint32_t m_maximumValueAge = std::numeric_limits<uint32_t>::max();
};
