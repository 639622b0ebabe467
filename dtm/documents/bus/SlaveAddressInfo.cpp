#include "dtm/documents/bus/SlaveAddressInfo.h"

#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"

uint8_t CSlaveAddressInfo::GetSlaveAddress() const {
    return PassOnErrors([&] { return CConversions::to_byte(m_slaveAddress); });
}

void CSlaveAddressInfo::SetSlaveAddress(int32_t address) {
    std::u16string text = CConversions::int_to_string(address);
    if (text == m_slaveAddress)
        return;
    m_slaveAddress = std::move(text);
    SetModified();
}

bool CSlaveAddressInfo::IsEqual(const CBusInformation& other) const {
    const auto* record = dynamic_cast<const CSlaveAddressInfo*>(&other);
    return record && record->m_slaveAddress == m_slaveAddress;
}

void CSlaveAddressInfo::Read(const IXMLDOMNode& document, EmptyAddress empty) {
    CSlaveAddressInfo read;
    if (const IXMLDOMNode element = document.selectSingleNode(u"//BusInformation/SlaveAddress")) {
        read.m_slaveAddress = ReadAddress(document, u"//BusInformation/SlaveAddress/@slaveAddress", empty);
        read.m_access = Access::Of(element);
    }
    *this = std::move(read);
}

void CSlaveAddressInfo::WriteAttributes(IXMLDOMNode& element) const {
    element.setAttribute(u"slaveAddress", m_slaveAddress);
    m_access.WriteTo(element);
}

std::unique_ptr<CBusInformation> CSlaveAddressInfo::Copy() const {
    return std::make_unique<CSlaveAddressInfo>(*this);
}
