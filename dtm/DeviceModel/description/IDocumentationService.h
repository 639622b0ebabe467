// The printable description of an instance.
#pragma once

class IUIService;

class IDocumentationService {
public:
    virtual ~IDocumentationService() = default;
    /// Null when the device model has none.
    virtual void SetUIService(IUIService* uiService) = 0;
};
