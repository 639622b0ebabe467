// All of the user-interface service that does not depend on where layouts come from.
#pragma once

#include "dtm/DeviceModel/description/IUIService.h"
#include "dtm/DeviceModel/description/controls/ViewBuilder.h"
#include "dtm/DeviceModel/description/service/UIServiceEnvironment.h"

#include <optional>

class CParameterBase;
class CPrimitiveParameter;

/// Owns the description builder and the view builder. Once it has discarded them, each request for them is
/// logged and answered with an empty element.
class CUIServiceBase : public IUIService {
public:
    std::u16string GetViewData(int32_t dataSetId, std::u16string_view controlList) override;
    std::u16string GetViewDataEx(const UserRights& user, std::u16string_view progId, int32_t dataSetId,
                                 int32_t viewId) override;
    std::u16string GetParameterDescription(int32_t dataSetId, int32_t parameterId, int32_t* kind) override;
    std::u16string GetParameterDescription(int32_t dataSetId, int32_t parameterId) override;
    std::u16string SetEngineeringValue(int32_t dataSetId, int32_t parameterId,
                                       std::u16string_view value) override;

    void ExecutePreEditActions(int32_t dataSetId, std::u16string_view layout, int32_t viewId) override;
    void ExecutePreEditActions(int32_t dataSetId, std::u16string_view controlList) override;
    bool ExecutePostEditAction(int32_t dataSetId, int32_t parameterId) override;

    IParameterDescriptionBuilder*
    SetParameterDescriptionBuilder(std::unique_ptr<IParameterDescriptionBuilder>&& builder) override;
    void SetBrandingManager(const CBrandingManager* branding) override;
    void SetMaximumValueAge(uint32_t seconds) override;

protected:
    explicit CUIServiceBase(const CUIServiceEnvironment& environment);

    const CUIServiceEnvironment& Environment() const { return m_environment; }
    /// Null until it is set. The caller holds the data sets' lock.
    const CBrandingManager* Branding() const { return m_branding; }
    /// For a constructor that finds the service unusable.
    void DiscardBuilders();
    void LogServiceError(std::u16string_view text, std::u16string_view detail = {}) const;
    /// Null for an id that names no primitive parameter. Throws for an unknown data set.
    CPrimitiveParameter* FindPrimitiveParameter(int32_t dataSetId, int32_t parameterId) const;

private:
    // These two log what is missing.
    bool HasViewBuilder() const;
    bool HasDescriptionBuilder() const;
    std::u16string StoreValue(CParameterBase& parameter, std::u16string_view value) const;
    void RunPreEditActions(int32_t dataSetId, const IXMLDOMNodeList& controls) const;

    const CUIServiceEnvironment m_environment;
    // The data sets' lock guards all below.
    std::unique_ptr<IParameterDescriptionBuilder> m_descriptionBuilder;
    std::optional<CViewBuilder> m_viewBuilder;
    const CBrandingManager* m_branding = nullptr;
};
