/*
 * Keeps what is registered for each function and turns it into documentation XML on request. A
 * text supplied by the user is returned as it stands; otherwise BuildDocument writes a header and
 * then either the registered sections or, if a data set was registered for a layout, that layout.
 * The maps are keyed by the function's id, and registration has to come before the request. Errors
 * while printing or building are caught here and logged, and a failed build gives an empty text.
 */
#include "dtm/DeviceModel/description/documentation/DocumentationService.h"

#include "dtm/DeviceModel/common/ICommonServices.h"
#include "dtm/DeviceModel/datasets/DataSetLock.h"
#include "dtm/DeviceModel/description/documentation/DocumentVariables.h"
#include "dtm/DeviceModel/description/documentation/LayoutDocumentation.h"
#include "dtm/base/CatchOrder.h"
#include "dtm/base/IDTMNotification.h"
#include "dtm/base/LanguageSupport.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/base/xml/XMLUtilities.h"
#include "dtm/documents/DeviceType.h"
#include "dtm/documents/Documentation.h"
#include "dtm/documents/IFunctionManager.h"
#include "dtm/documents/functions/FunctionCall.h"

void CDocumentationService::LogServiceError(std::u16string_view text, std::u16string_view detail) const {
    m_environment.commonServices.GetLogger().Log(IDeviceModelLogger::Error, text, detail);
}

void CDocumentationService::RequestPrint(int32_t functionId) {
    const CBaseException error = KeepError([&] {
        // An exception from this check keeps the signal from being sent. The caller gets no
        // answer; a failure shows up only in the log.
        m_environment.functionManager.CheckFunctionAvailable(functionId, FunctionUse::Print);
        m_environment.notification.SignalPrint(functionId, CheckPrintable::Yes);
    });
    if (error.IsSet())
        LogServiceError(u"Error requesting printing.", error.GetDescription());
}

std::u16string CDocumentationService::GetDocumentationForFunctionCall(std::u16string_view functionCall,
                                                                      UploadBeforePrint upload,
                                                                      const UserRights& user) {
    int32_t functionId = 0;
    // A call whose function id cannot be read gives an empty text, without a log entry from here.
    if (KeepError([&] { functionId = GetFunctionIdFromFunctionCall(functionCall); }).IsSet())
        return {};
    return GetDocumentation(functionId, upload, user);
}

std::u16string CDocumentationService::GetDocumentation(int32_t functionId, UploadBeforePrint upload,
                                                       const UserRights& user) {
    // A user documentation takes precedence over a registered one with the same id and needs
    // neither a device type nor a header.
    if (const auto found = m_userDocumentations.find(functionId); found != m_userDocumentations.end()) {
        // The validation only serves the log: a text that fails it is returned all the same.
        const CBaseException error =
            KeepError([&] { GetXMLLoader().LoadFromString(found->second, Validation::On); });
        if (error.IsSet())
            LogServiceError(u"Failed to validate user documentation XML", error.GetDescription());
        return found->second;
    }

    const CDMDocumentation* documentation = FindDocumentation(functionId);
    // Nothing registered is no error: the answer is empty and nobody is notified.
    if (!documentation)
        return {};
    std::u16string text;
    // The text is assigned only when the document is complete, so it is still empty after a
    // failure.
    const CBaseException error =
        KeepError([&] { text = BuildDocument(functionId, *documentation, upload, user); });
    if (error.IsSet()) {
        LogError(error);
        m_environment.notification.SignalError(
            GetLanguageSupport().GetText(u"DOCUMENTATION_SERVICE_CONSTRUCTING_ERROR"));
    }
    return text;
}

std::u16string CDocumentationService::BuildDocument(int32_t functionId, const CDMDocumentation& documentation,
                                                    UploadBeforePrint upload, const UserRights& user) const {
    CDocumentation document;
    // The header comes first: if it cannot be written, the exception ends the work before any
    // parameter is read.
    WriteHeader(documentation.GetTitle(), document);
    const auto layout = m_layoutDataSets.find(functionId);
    // An entry in this map is what makes a function a layout documentation. Its registered
    // sections are then not written, and a user-interface service is required.
    if (layout == m_layoutDataSets.end())
        WriteSections(documentation, document);
    else if (m_uiService)
        CLayoutDocumentation(m_environment, *m_uiService, user, layout->second, upload)
            .Write(functionId, document);
    else
        throw CBaseException(ErrorCode::NotInitialized, u"There is no user-interface service.");
    return document.GetXML();
}

void CDocumentationService::WriteHeader(const std::u16string& title, CDocumentation& document) const {
    const CDeviceType* deviceType = m_environment.deviceType;
    if (!deviceType)
        throw CBaseException(ErrorCode::NotInitialized, u"There is no device type.");
    // The device type is read on the frame's thread. The lambda refers to local objects, so it has
    // to be finished when InvokeOn returns.
    const bool written = InvokeOn(m_frameThread, [&] {
        const std::u16string name = deviceType->GetVerInfo_Name();
        const std::u16string version = deviceType->GetVerInfo_Version();
        // An empty title is replaced by name and version: Pump and 1.2 give the title "Pump 1.2".
        document.Initialize(title.empty() ? name + u' ' + version : title, name,
                            deviceType->GetVerInfo_Vendor(), version,
                            deviceType->GetVerInfo_Date(DateForm::Stored), {});
    });
    // Without this test the document would be continued with no header.
    if (!written)
        throw CBaseException(ErrorCode::NotInitialized, u"The frame's thread has ended.");
}

void CDocumentationService::WriteSections(const CDMDocumentation& documentation,
                                          CDocumentation& document) const {
    const IVirtualMemory& dataSet = m_environment.parameters.GetDataSet(OfflineDataSet);
    IDeviceModelLogger& logger = m_environment.commonServices.GetLogger();
    const std::vector<CDocumentSection>& sections = documentation.GetSections();
    // Held across all sections, so that their values belong to the same state.
    // InsertDocumentVariables takes the lock again for each section, which requires that one
    // thread can hold it more than once.
    const CDataSetLock lock(dataSet);

    // A single section is the root list itself.
    if (sections.size() == 1) {
        // The title becomes the name of the list that is already there, so nothing is pushed or
        // popped.
        CXMLUtilities::SetAttributeValue(document.GetDocument(), u"/FDT/DocumentVariables", u"fdt:name",
                                         sections.front().title);
        InsertDocumentVariables(sections.front().parameterIds, dataSet, document, logger);
        return;
    }
    for (const CDocumentSection& section : sections) {
        // Only the first section gets this substitute; any other section with an empty title keeps
        // it empty. If all sections were removed, the loop writes nothing.
        const bool general = section.id == CDMDocumentation::FirstSection && section.title.empty();
        document.PushVariableList(general ? u"General" : section.title);
        InsertDocumentVariables(section.parameterIds, dataSet, document, logger);
        // Has to match the push, or the next section would be nested in this one. A failing
        // parameter does not prevent it, since its error is caught inside InsertDocumentVariables.
        document.PopVariableList();
    }
}

bool CDocumentationService::RegisterUserDocumentation(int32_t functionId, std::u16string_view xml) {
    bool added = false;
    const CBaseException error =
        KeepError([&] { added = m_userDocumentations.try_emplace(functionId, xml).second; });
    if (error.IsSet())
        LogServiceError(u"Error registering function documentation.", error.GetDescription());
    return added;
}

bool CDocumentationService::UnregisterUserDocumentation(int32_t functionId) {
    return m_userDocumentations.erase(functionId) != 0;
}

bool CDocumentationService::AddDocumentation(int32_t functionId, std::u16string_view title,
                                             std::u16string_view firstSectionTitle) {
    // A taken id gives false and leaves the earlier documentation with its sections untouched.
    return m_documentations.try_emplace(functionId, title, firstSectionTitle).second;
}

bool CDocumentationService::AddLayoutDocumentation(int32_t functionId, int32_t dataSetId,
                                                   std::u16string_view title,
                                                   std::u16string_view firstSectionTitle) {
    if (!AddDocumentation(functionId, title, firstSectionTitle))
        return false;
    // Recorded only after the registration succeeded; otherwise a refused call would turn an
    // existing documentation into one of a layout.
    m_layoutDataSets[functionId] = dataSetId;
    return true;
}

CDMDocumentation* CDocumentationService::FindDocumentation(int32_t functionId) {
    const auto found = m_documentations.find(functionId);
    return found == m_documentations.end() ? nullptr : &found->second;
}

CDocumentSection* CDocumentationService::FindSection(int32_t functionId, int32_t sectionId) {
    CDMDocumentation* documentation = FindDocumentation(functionId);
    // Null for an unknown function as well as for an unknown section.
    return documentation ? documentation->FindSection(sectionId) : nullptr;
}

bool CDocumentationService::AddSection(int32_t sectionId, std::u16string_view title, int32_t functionId) {
    CDMDocumentation* documentation = FindDocumentation(functionId);
    // False either because the function is not registered or because the section's id is taken.
    return documentation && documentation->AddSection(sectionId, title);
}

bool CDocumentationService::RemoveSection(int32_t sectionId, int32_t functionId) {
    CDMDocumentation* documentation = FindDocumentation(functionId);
    return documentation && documentation->RemoveSection(sectionId);
}

bool CDocumentationService::AddParameter(int32_t parameterId, int32_t functionId, int32_t sectionId) {
    if (CDocumentSection* section = FindSection(functionId, sectionId))
        section->parameterIds.push_back(parameterId);
    return FindDocumentation(functionId) != nullptr;
}

bool CDocumentationService::RemoveParameter(int32_t parameterId, int32_t functionId, int32_t sectionId) {
    CDocumentSection* section = FindSection(functionId, sectionId);
    if (section)
        std::erase(section->parameterIds, parameterId);
    return section != nullptr;
}

void CDocumentationService::SetFirstSectionTitle(std::u16string_view title, int32_t functionId) {
    // An unknown function, or one whose first section was removed, is passed over silently.
    if (CDocumentSection* section = FindSection(functionId, CDMDocumentation::FirstSection))
        section->title = title;
}
