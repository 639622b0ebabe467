// The DTM as its parameter document sees it.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/IFdtChannelCollection.h"

class CDeviceType;
class IDTMBaseCallback;
class IDTMStatus;

/// Implemented by the DTM base; called on the frame's thread whenever the document is filled.
class IParameterDocumentOwner {
public:
    virtual ~IParameterDocumentOwner() = default;

    virtual IDTMStatus& GetDTMStatus() = 0;
    virtual IDTMBaseCallback& GetCallback() = 0;
    virtual CDeviceType& GetDeviceType() = 0;
    /// Empty counts as no channels.
    virtual ComPtr<IFdtChannelCollection> GetChannelCollection() = 0;
    virtual bool HasUnsavedChanges() = 0;
};
