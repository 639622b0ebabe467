// Turns the entries of a menu item into the controls of a `GenericView`.
#pragma once

#include "dtm/DeviceModel/description/menus/MenuEntry.h"

class CBrandingManager;
class CMenuItemBase;
class CParameterBase;
class IOperations;

/// Lives for one view; the caller holds the data sets' lock meanwhile. Text keys stay in their braces.
class CGenericViewWriter {
public:
    /// Without operations there are no buttons; without branding the device's picture has no path.
    CGenericViewWriter(const IVirtualMemory& dataSet, IOperations* operations,
                       const CBrandingManager* branding)
        : m_dataSet(dataSet)
        , m_operations(operations)
        , m_branding(branding) {}

    /// Appends the view: the item's label as a caption, then its entries, or the device's picture when it has
    /// none. Hidden and missing parameters and methods give no control. Throws for a button whose name is not
    /// registered.
    void WriteGenericView(const CMenuItemBase& item, const IXMLDOMNode& applicationArea);

private:
    void AddEntryControl(const MenuEntry& entry) const;
    void AddParameterControl(CParameterBase* parameter, Editable editable) const;
    void AddButtonControl(std::u16string_view methodName) const;
    void AddImageControl(std::u16string_view path) const;

    const IVirtualMemory& m_dataSet;
    IOperations* m_operations;
    const CBrandingManager* m_branding;
    IXMLDOMNode m_view;
};
