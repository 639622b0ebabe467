// Another DTM of the frame's project, known by its system tag.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IDtmParameter.h"

#include <string>
#include <string_view>
#include <vector>

class CBusInformation;
class CDTMParameterDocumentImpl;
class IContainerServices;

/// A local object of one call on the frame's thread. It gets the DTM from the frame when it first needs it
/// and hands it back at its end.
///
/// Errors: NotInTopology when the frame does not know the tag, InterfaceNotSupported when the DTM has no
/// parameter document, InvalidXml when that cannot be read.
class CDTMProxy {
public:
    /// Without services no DTM is found.
    CDTMProxy(IContainerServices* services, std::u16string_view systemTag);
    CDTMProxy(const CDTMProxy&) = delete;
    CDTMProxy& operator=(const CDTMProxy&) = delete;
    ~CDTMProxy();

    ComPtr<IUnknown> LoadDTM();
    void ReleaseDTM();

    /// Loads the DTM's whole parameter document.
    void GetBusInformation(CDTMParameterDocumentImpl& document);
    /// The ids of the protocols through which the DTM's device type can be reached.
    std::vector<std::u16string> GetRequiredProtocols();

    /// Further error: ParameterDocumentNotAccepted.
    void SetParameterDocument(const CDTMParameterDocumentImpl& document);
    /// Writes the record into the DTM's parameter document and reads it back. Further error:
    /// ParameterDocumentNotAccepted, also when the DTM reports another address afterwards.
    void SetBusInformation(const CBusInformation& record);

private:
    ComPtr<IDtmParameter> LoadParameters();

    IContainerServices* const m_services;
    const std::u16string m_systemTag;
    ComPtr<IUnknown> m_dtm;
};
