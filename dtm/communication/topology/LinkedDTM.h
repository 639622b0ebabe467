// What the DTM knows of one DTM below it in the frame's topology.
#pragma once

#include "dtm/documents/bus/BusInformation.h"

#include <memory>
#include <string>
#include <string_view>

class IContainerServices;

/// For the frame's thread. It holds no reference to the child between calls.
class CLinkedDTM {
public:
    /// The empty record decides which kind of bus information is read. The services outlive the entry.
    CLinkedDTM(IContainerServices& services, std::u16string_view systemTag,
               std::unique_ptr<CBusInformation> record);

    /// Reads the child's parameter document. A failure is logged, changes nothing and gives false.
    bool Load();

    const std::u16string& GetTag() const { return m_tag; }
    const std::u16string& GetDeviceTypeName() const { return m_deviceTypeName; }
    std::u16string GetBusInformation() const { return m_busInformation->GetXML(); }
    /// Gives the child the address in a `BusInformation` text, and loads again. Throws the errors of the
    /// record and of CDTMProxy, and then changes nothing here.
    void SetBusInformation(std::u16string_view text);

private:
    IContainerServices& m_services;
    const std::u16string m_systemTag;
    std::unique_ptr<CBusInformation> m_busInformation;
    std::u16string m_tag;
    std::u16string m_deviceTypeName;
};
