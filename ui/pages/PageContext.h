// What an edit model gives each of its pages.
#pragma once

#include "platform/com/ComPtr.h"
#include "platform/fdt/EditSession.h"
#include "platform/fdt/IParameterAccess.h"

class IDirectParameterAccess;
class ITextResource;

/// The edit model keeps the descriptors and the texts alive for as long as it has pages.
struct PageContext {
    /// Tells the offline form of a page from its online form.
    ViewMode viewMode;
    /// The DTM's other interfaces are queried from this one.
    ComPtr<IParameterAccess> parameterAccess;
    IDirectParameterAccess& descriptors;
    const ITextResource& texts;
};
