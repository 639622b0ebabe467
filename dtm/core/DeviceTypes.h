// What the DTM tells the frame about its device types, out of the branding file.
#pragma once

#include <string>
#include <string_view>

class CBrandingManager;
class CDeviceType;
class CDTMInformationDocumentImpl;

/// By its exact name. Throws for a device type without one.
bool IsDeviceTypeSupported(const CBrandingManager& branding, const CDeviceType& deviceType);
/// Loads the document, and gives the first device type its icon.
void CompleteDTMInformation(const CBrandingManager& branding, CDTMInformationDocumentImpl& document);
/// Empty when the branding file has none for that device type and protocol.
std::u16string GetDeviceIdentInformation(const CBrandingManager& branding, const CDeviceType& deviceType,
                                         std::u16string_view protocolId);
