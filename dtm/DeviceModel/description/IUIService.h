// What the device model tells user interfaces about pages and parameters, and how it takes their values.
#pragma once

#include "dtm/DeviceModel/description/UserRights.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

class CBrandingManager;
class IMenuBuilder;
class IParameterDescriptionBuilder;

/// Any thread may call: each operation takes the data sets' lock itself. Every request names its data set,
/// and an unknown data-set id throws unless the operation says otherwise. A service whose layout file did
/// not load answers empty elements.
class IUIService {
public:
    virtual ~IUIService() = default;

    /// A `ViewData` element with one `ControlData` for each `Control` of a `ListOfControls`. Its attribute
    /// `preEditActionFlag` tells whether one of them has a pre-edit action. "<ViewData />" when the request
    /// fails.
    virtual std::u16string GetViewData(int32_t dataSetId, std::u16string_view controlList) = 0;
    /// The same, without the flag, for one view of a user interface's layout.
    virtual std::u16string GetViewDataEx(const UserRights& user, std::u16string_view progId,
                                         int32_t dataSetId, int32_t viewId) = 0;

    /// A `UILayoutDescription` with the navigation entries that the user may see.
    virtual std::u16string GetLayoutDescription(const UserRights& user, std::u16string_view progId,
                                                int32_t dataSetId) = 0;
    /// A `UILayoutDescription` with the controls of one view.
    virtual std::u16string GetLayoutDescriptionEx(const UserRights& user, std::u16string_view progId,
                                                  int32_t dataSetId, int32_t viewId) = 0;

    /// The parameter's `ControlData`; "<ControlData />" for an unknown parameter. `kind` receives a
    /// DescriptionKind; a null pointer is logged and answered with the empty element.
    virtual std::u16string GetParameterDescription(int32_t dataSetId, int32_t parameterId, int32_t* kind) = 0;
    virtual std::u16string GetParameterDescription(int32_t dataSetId, int32_t parameterId) = 0;

    /// Writes what the user typed into the edit buffer and caches an audit event for it. Gives the error text
    /// for the user, which is empty when the value was accepted. Never throws.
    virtual std::u16string SetEngineeringValue(int32_t dataSetId, int32_t parameterId,
                                               std::u16string_view value) = 0;

    // Edit actions talk to the device: call them on the command worker, without the data sets' lock.

    /// Runs the pre-edit action of every parameter in one view of a layout description. Never throws.
    virtual void ExecutePreEditActions(int32_t dataSetId, std::u16string_view layout, int32_t viewId) = 0;
    /// The same for a `ListOfControls`.
    virtual void ExecutePreEditActions(int32_t dataSetId, std::u16string_view controlList) = 0;
    /// False when the action failed or the id names no primitive parameter.
    virtual bool ExecutePostEditAction(int32_t dataSetId, int32_t parameterId) = 0;

    /// Replaces the builder of `ControlData` and gives the new one. A service without a view builder does not
    /// take it: it then stays with the caller.
    virtual IParameterDescriptionBuilder*
    SetParameterDescriptionBuilder(std::unique_ptr<IParameterDescriptionBuilder>&& builder) = 0;
    /// Where generated views get the device's picture. It outlives the service, and may be null.
    virtual void SetBrandingManager(const CBrandingManager* branding) = 0;
    /// An online value that is older is described as not available.
    virtual void SetMaximumValueAge(uint32_t seconds) = 0;

    /// Null when the layout does not come from menus.
    virtual IMenuBuilder* GetMenuBuilder() { return nullptr; }
};
