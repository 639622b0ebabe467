// The address of a PROFIBUS device, with its part of the master's configuration.
#pragma once

#include "dtm/documents/bus/BusInformation.h"

/// The element `BusInformation/MasterSlaveBus`; bus information of another kind is InvalidXPath.
class CMasterSlaveBusInfo final : public CBusInformation {
public:
    bool IsEqual(const CBusInformation& other) const override;

private:
    void Read(const IXMLDOMNode& document, EmptyAddress empty) override;
    std::u16string_view ElementName() const override { return u"MasterSlaveBus"; }
    void WriteAttributes(IXMLDOMNode& element) const override;
    std::unique_ptr<CBusInformation> Copy() const override;

    std::u16string m_busAddress;
    std::u16string m_masterConfigurationPart;
    Access m_access;
};
