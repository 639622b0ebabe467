// The user-interface service whose layouts come from a file.
#pragma once

#include "dtm/DeviceModel/description/layout/LayoutBuilder.h"
#include "dtm/DeviceModel/description/service/UIServiceBase.h"

/// A description in the file holds all its views, and every user gets the same one.
class CUIService final : public CUIServiceBase {
public:
    /// A file that does not load is told to the frame, not thrown; the service then answers empty elements.
    CUIService(const CUIServiceEnvironment& environment, std::u16string_view layoutFile);

    std::u16string GetLayoutDescription(const UserRights& user, std::u16string_view progId,
                                        int32_t dataSetId) override;
    /// Always EmptyLayoutDescription.
    std::u16string GetLayoutDescriptionEx(const UserRights& user, std::u16string_view progId,
                                          int32_t dataSetId, int32_t viewId) override;

private:
    std::optional<CLayoutBuilder> m_layoutBuilder; // guarded by the data sets' lock
};
