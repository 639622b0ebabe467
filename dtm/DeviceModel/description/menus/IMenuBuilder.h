// How a device describes the menus of its user interfaces.
#pragma once

#include "dtm/DeviceModel/description/menus/MenuEntry.h"

#include <memory>
#include <span>

class CMenuItemBase;
class CMenuUpdater;
class CPrimitiveParameter;

enum class NavigationTree : bool { Shown, Hidden };

/// Menus are filled while the device model starts: AddMenu for each user interface, then nested pairs of
/// BeginSubMenu and EndSubMenu. Entries and masks go to the item that is open; before the first menu they are
/// ignored. Labels and texts may be text keys in braces.
class IMenuBuilder {
public:
    virtual ~IMenuBuilder() = default;

    /// Opens the root of a new menu, which everyone may see. The name is the ProgID of the user interface.
    virtual void AddMenu(std::u16string_view name, NavigationTree navigation) = 0;
    /// Opens a child of the open item. FindMenuItem finds it by its key; without one by "MenuItem" and its
    /// id.
    virtual void BeginSubMenu(std::u16string_view label, std::u16string_view key,
                              Visibility visibility = Visibility::Visible) = 0;
    /// Closes the open item, unless that is a root, and gives the one that is open now. Closing a first-level
    /// item gives the root's mask to all items in it that have none; until then nobody sees these.
    virtual CMenuItemBase* EndSubMenu() = 0;
    /// Adds roles of AccessMask.h, and gives the argument back.
    virtual uint32_t AddAccessMask(uint32_t mask) = 0;

    virtual void AddParameter(int32_t id, Visibility visibility = Visibility::Visible,
                              Editable editable = Editable::Yes) = 0;
    /// The parameter that the indexes select in the array at the time of each request.
    virtual void AddIndexedArrayElement(int32_t id, std::span<const CIndexSpecification> indexes,
                                        Visibility visibility = Visibility::Visible,
                                        Editable editable = Editable::Yes) = 0;
    virtual void AddButton(std::u16string_view methodName, Visibility visibility = Visibility::Visible) = 0;
    virtual void AddCaption(std::u16string_view text, Visibility visibility = Visibility::Visible) = 0;
    virtual void AddStaticText(std::u16string_view text, Visibility visibility = Visibility::Visible) = 0;
    virtual void AddImage(std::u16string_view path) = 0;

    /// Null when the menu has no such item that a user with that single role may see.
    virtual CMenuItemBase* FindMenuItem(uint32_t role, std::u16string_view menuName,
                                        std::u16string_view itemName) = 0;

    // Both throw for an unknown data set.
    virtual std::unique_ptr<CMenuUpdater> CreateMenuUpdater(int32_t dataSetId) = 0;
    /// Null for an id that names no primitive parameter.
    virtual CPrimitiveParameter* GetPrimitiveParameter(int32_t dataSetId, int32_t parameterId) = 0;
};
