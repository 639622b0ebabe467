// Turns the elements of a generic view's layout description into controls.
#pragma once

#include "ui/framework/controls/factory/ICustomFdtControlFactory.h"
#include "ui/framework/utilities/Registrations.h"

/// All user interfaces of a module share one, on the thread of the frame application.
class CFdtControlFactory {
public:
    static CFdtControlFactory& Instance();

    /// The control with its windows in the view. Null for a node that is no element, for a name that no
    /// factory knows and for an image that cannot be loaded. Throws, and leaves no window behind, when a
    /// size, a length, the label lines or the group type is not a number.
    std::unique_ptr<IFdtControl> CreateControl(const IXMLDOMNode& element, IApplicationView* view,
                                               IUIController* controller) const;

    /// Gets the names that are not built in, for as long as the registration is kept.
    [[nodiscard]] Registration SetCustomFactory(ICustomFdtControlFactory* factory) {
        return m_customFactories.Add(factory);
    }

    /// For elements without an id of their own. No number is given twice.
    int32_t NextControlId() { return m_nextControlId++; }

private:
    CFdtControlFactory() = default;

    CRegistrations<ICustomFdtControlFactory> m_customFactories;
    int32_t m_nextControlId = 20000;
};
