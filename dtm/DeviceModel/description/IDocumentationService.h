// The printable description of an instance, for each function of the DTM.
#pragma once

#include "dtm/DeviceModel/description/UserRights.h"

#include <cstdint>
#include <string>
#include <string_view>

class IUIService;

/// Whether online values older than ten seconds are read from the device before they are printed.
enum class UploadBeforePrint : bool { No, Yes };

/// A function is documented in one of three ways: by a finished text (user documentation), which holds over
/// the others; by sections that list parameters of the offline data set; or along the layout of its user
/// interface. One thread at a time: the one that sets up the instance, afterwards the command worker.
class IDocumentationService {
public:
    virtual ~IDocumentationService() = default;

    /// Asks the frame to print the function. A function that is not printable is logged; never throws.
    virtual void RequestPrint(int32_t functionId) = 0;

    /// A document after DTMDocumentationSchema. Empty for a function without documentation and after a
    /// failure, which the frame is told. Never throws.
    virtual std::u16string GetDocumentation(int32_t functionId, UploadBeforePrint upload,
                                            const UserRights& user) = 0;
    /// The same for the function that an FDT function call names; empty when it names none.
    virtual std::u16string GetDocumentationForFunctionCall(std::u16string_view functionCall,
                                                           UploadBeforePrint upload,
                                                           const UserRights& user) = 0;

    /// False when the function has a user documentation already; that one stays.
    virtual bool RegisterUserDocumentation(int32_t functionId, std::u16string_view xml) = 0;
    /// False when there was none.
    virtual bool UnregisterUserDocumentation(int32_t functionId) = 0;

    /// A documentation by sections, which starts with section 0. False when the function has a documentation.
    virtual bool AddDocumentation(int32_t functionId, std::u16string_view title,
                                  std::u16string_view firstSectionTitle) = 0;
    /// The same for one that follows the layout of the function's user interface and shows that data set.
    virtual bool AddLayoutDocumentation(int32_t functionId, int32_t dataSetId, std::u16string_view title,
                                        std::u16string_view firstSectionTitle) = 0;

    // These are false, or without effect, for a function without documentation.

    /// False also when the section id is taken.
    virtual bool AddSection(int32_t sectionId, std::u16string_view title, int32_t functionId) = 0;
    /// False also when there is no such section.
    virtual bool RemoveSection(int32_t sectionId, int32_t functionId) = 0;
    /// True, and without effect, when only the section is missing.
    virtual bool AddParameter(int32_t parameterId, int32_t functionId, int32_t sectionId) = 0;
    /// Removes every occurrence. False also when there is no such section.
    virtual bool RemoveParameter(int32_t parameterId, int32_t functionId, int32_t sectionId) = 0;
    virtual void SetFirstSectionTitle(std::u16string_view title, int32_t functionId) = 0;

    /// Where layouts come from. Null when the device model has no such service.
    virtual void SetUIService(IUIService* uiService) = 0;
};
