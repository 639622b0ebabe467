// Publishes parameters as DTM variables and takes changed values back.
#pragma once

#include "dtm/DeviceModel/export/IExportService.h"

#include <string>
#include <string_view>
#include <vector>

class CPrimitiveParameter;
class IAuditService;
class ICommonServices;
class IDTMNotification;
class IParameters;

/// Works on the offline data set, whatever a running transfer has made the current one.
class CExportServiceBase : public IExportService {
public:
    CExportServiceBase(ICommonServices& commonServices, IAuditService& audit, IParameters& parameters,
                       IDTMNotification& notification);

    bool AddExportedParameter(int32_t id) override;
    void WriteExportedVariables(const IXMLDOMDocument2& document) override;
    size_t ReadExportedVariables(const IXMLDOMDocument2& document) override;

protected:
    ICommonServices& CommonServices() const { return m_commonServices; }
    IParameters& Parameters() const { return m_parameters; }

private:
    /// Why a value was not taken: a caption for the log, if it is to be logged, and a text for the user.
    struct Refusal {
        /// The value was refused once, so the frame did change it, even if an updater has since set the same.
        bool isRetry = false;
        std::u16string_view caption = {};
        std::u16string name = {}; ///< of the value, as the user knows it, to stand before the text
        std::u16string message = {};
    };

    /// Gives the number of those that are refused again.
    size_t RetryVariables(const IXMLDOMNodeList& variables);
    // These return false when the value was refused.
    bool ReadVariable(const IXMLDOMNode& variable, Refusal& refusal);
    bool TakeValue(const IXMLDOMNode& variable, Refusal& refusal);
    bool SetValue(CPrimitiveParameter& parameter, std::u16string_view text, Refusal& refusal);
    void Audit(const CPrimitiveParameter& parameter, std::u16string_view from, std::u16string_view to);
    template <class Body>
    void Guard(std::u16string_view failure, Body&& body);

    ICommonServices& m_commonServices;
    IAuditService& m_audit;
    IParameters& m_parameters;
    IDTMNotification& m_notification;
    /// In the order of the document.
    std::vector<int32_t> m_exportedIds;
};
