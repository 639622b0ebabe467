// Keeps what is registered for printing, and builds the documents from it.
#pragma once

#include "dtm/DeviceModel/description/IDocumentationService.h"
#include "dtm/DeviceModel/description/documentation/DMDocumentation.h"
#include "dtm/DeviceModel/description/documentation/DocumentationEnvironment.h"
#include "platform/threads/Messages.h"

#include <map>

class CDocumentation;

/// Every request builds a fresh document. The service is made on the frame's thread, which must dispatch
/// messages while another thread prints: the device type belongs to it, and is read there.
class CDocumentationService final : public IDocumentationService {
public:
    explicit CDocumentationService(const CDocumentationEnvironment& environment)
        : m_environment(environment) {}

    void RequestPrint(int32_t functionId) override;
    std::u16string GetDocumentation(int32_t functionId, UploadBeforePrint upload,
                                    const UserRights& user) override;
    std::u16string GetDocumentationForFunctionCall(std::u16string_view functionCall, UploadBeforePrint upload,
                                                   const UserRights& user) override;

    bool RegisterUserDocumentation(int32_t functionId, std::u16string_view xml) override;
    bool UnregisterUserDocumentation(int32_t functionId) override;
    bool AddDocumentation(int32_t functionId, std::u16string_view title,
                          std::u16string_view firstSectionTitle) override;
    bool AddLayoutDocumentation(int32_t functionId, int32_t dataSetId, std::u16string_view title,
                                std::u16string_view firstSectionTitle) override;

    bool AddSection(int32_t sectionId, std::u16string_view title, int32_t functionId) override;
    bool RemoveSection(int32_t sectionId, int32_t functionId) override;
    bool AddParameter(int32_t parameterId, int32_t functionId, int32_t sectionId) override;
    bool RemoveParameter(int32_t parameterId, int32_t functionId, int32_t sectionId) override;
    void SetFirstSectionTitle(std::u16string_view title, int32_t functionId) override;

    void SetUIService(IUIService* uiService) override { m_uiService = uiService; }

private:
    // Both are null when there is none.
    CDMDocumentation* FindDocumentation(int32_t functionId);
    CDocumentSection* FindSection(int32_t functionId, int32_t sectionId);

    std::u16string BuildDocument(int32_t functionId, const CDMDocumentation& documentation,
                                 UploadBeforePrint upload, const UserRights& user) const;
    void WriteHeader(const std::u16string& title, CDocumentation& document) const;
    void WriteSections(const CDMDocumentation& documentation, CDocumentation& document) const;
    void LogServiceError(std::u16string_view text, std::u16string_view detail) const;

    const CDocumentationEnvironment m_environment;
    const DWORD m_frameThread = GetCurrentThreadId();
    IUIService* m_uiService = nullptr;
    // By function id.
    std::map<int32_t, std::u16string> m_userDocumentations;
    std::map<int32_t, CDMDocumentation> m_documentations;
    /// Only documentations that follow a layout have one.
    std::map<int32_t, int32_t> m_layoutDataSets;
};
