#include "dtm/core/DeviceTypes.h"

#include "dtm/DeviceModel/description/branding/BrandingManager.h"
#include "dtm/documents/DTMInformationDocumentImpl.h"
#include "dtm/documents/DeviceType.h"

bool IsDeviceTypeSupported(const CBrandingManager& branding, const CDeviceType& deviceType) {
    CDTMInformationDocumentImpl information;
    information.LoadTemplate(branding.GetDTMInformation().xml());
    const std::u16string name = deviceType.GetVerInfo_Name();
    CDeviceType supported;
    for (int32_t index = 0; information.GetDeviceType(index, supported); ++index)
        if (supported.GetVerInfo_Name() == name)
            return true;
    return false;
}

void CompleteDTMInformation(const CBrandingManager& branding, CDTMInformationDocumentImpl& document) {
    document.LoadTemplate(branding.GetDTMInformation().xml());
    if (CDeviceType first; document.GetDeviceType(0, first))
        first.AddDeviceIcon(DeviceGraphicState::None, branding.GetDeviceIconPath(first.GetVerInfo_Name()));
}

std::u16string GetDeviceIdentInformation(const CBrandingManager& branding, const CDeviceType& deviceType,
                                         std::u16string_view protocolId) {
    const IXMLDOMNode information =
        branding.GetDeviceIdentInformation(deviceType.GetVerInfo_Name(), protocolId);
    return information ? information.xml() : std::u16string();
}
