// The polling address of a HART device.
#pragma once

#include "dtm/documents/bus/BusInformation.h"

#include <cstdint>

/// The element `BusInformation/SlaveAddress`. To keep an address when a document has none or a bad one, parse
/// into a second record, ask it, and assign it.
class CSlaveAddressInfo final : public CBusInformation {
public:
    /// False for a new record and for one that has read a document without an address.
    bool HasSlaveAddress() const { return !m_slaveAddress.empty(); }
    /// Error: StandardException without an address and for one above 255.
    uint8_t GetSlaveAddress() const;
    /// The record is modified only when the address changes.
    void SetSlaveAddress(int32_t address);

    bool IsEqual(const CBusInformation& other) const override;

private:
    void Read(const IXMLDOMNode& document, EmptyAddress empty) override;
    std::u16string_view ElementName() const override { return u"SlaveAddress"; }
    void WriteAttributes(IXMLDOMNode& element) const override;
    std::unique_ptr<CBusInformation> Copy() const override;

    std::u16string m_slaveAddress;
    Access m_access;
};
