// Fills a documentation along the navigation tree of a user interface: one list for each entry.
#pragma once

#include "dtm/DeviceModel/description/IDocumentationService.h"
#include "dtm/DeviceModel/description/documentation/DocumentationEnvironment.h"
#include "platform/xml/Dom.h"

#include <span>

class CDocumentation;
class IVirtualMemory;

/// Lives for one request. It reads from the device into the current data set, so only the command worker may
/// ask for an upload, and not while it holds the data sets' lock.
class CLayoutDocumentation {
public:
    /// An upload is made for the online data set only. Throws for an unknown data set.
    CLayoutDocumentation(const CDocumentationEnvironment& environment, IUIService& uiService,
                         const UserRights& user, int32_t dataSetId, UploadBeforePrint upload);

    /// Throws when the function opens no user interface.
    void Write(int32_t functionId, CDocumentation& document);

private:
    void WriteEntry(const IXMLDOMNode& entry, CDocumentation& document);
    std::vector<int32_t> GetParametersOfView(std::u16string_view viewId) const;
    /// Reads the stale values. False, after the frame was told, when a read failed.
    bool UploadParametersForOnlinePrinting(std::span<const int32_t> ids) const;
    bool IsStale(int32_t id) const;

    const CDocumentationEnvironment& m_environment;
    IUIService& m_uiService;
    UserRights m_user;
    const IVirtualMemory& m_dataSet;
    /// Ends with the first read that fails.
    bool m_uploading;
    std::u16string m_progId;
    IXMLDOMDocument2 m_layout;
};
