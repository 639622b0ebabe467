// Parameters that the frame sees as DTM variables.
#pragma once

#include "platform/xml/Dom.h"

#include <cstdint>

class IExportService {
public:
    virtual ~IExportService() = default;

    /// False when it is exported already.
    virtual bool AddExportedParameter(int32_t id) = 0;
    /// Rebuilds the variables of an FDT parameter document. Failures are logged.
    virtual void WriteExportedVariables(const IXMLDOMDocument2& document) = 0;
    /// Takes changed values from it. Gives the number of refused ones, which are logged and signalled to the
    /// frame.
    virtual size_t ReadExportedVariables(const IXMLDOMDocument2& document) = 0;
};
