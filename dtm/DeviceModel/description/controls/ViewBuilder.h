// Writes `ViewData`: the current state of every control of one page.
#pragma once

#include "dtm/DeviceModel/description/controls/IParameterDescriptionBuilder.h"

class IOperations;

inline constexpr std::u16string_view EmptyViewData = u"<ViewData />";

/// A control whose tag is a number is described as that parameter, any other as the button of the method of
/// that name; it is left out when there is no such method. A request that fails is logged and answered with
/// EmptyViewData. The caller holds the data sets' lock, which also guards the builder.
class CViewBuilder {
public:
    /// Neither is owned. Without operations there are no buttons; without a description builder every request
    /// fails.
    CViewBuilder(const IParameterDescriptionBuilder* descriptions, IOperations* operations)
        : m_descriptions(descriptions)
        , m_operations(operations) {}

    void SetParameterDescriptionBuilder(const IParameterDescriptionBuilder* descriptions) {
        m_descriptions = descriptions;
    }

    /// For a `ListOfControls`; the answer also tells whether one of its parameters has a pre-edit action.
    std::u16string GetViewData(const IVirtualMemory& dataSet, std::u16string_view controlList) const;
    /// For one view of a layout description, whose controls may be disabled by `enabled`.
    std::u16string GetViewData(const IVirtualMemory& dataSet, std::u16string_view layout,
                               int32_t viewId) const;

private:
    IXMLDOMNode CreateViewData() const;
    void AddControl(const IXMLDOMNode& viewData, const IVirtualMemory& dataSet, const IXMLDOMNode& control,
                    Editable editable) const;
    void AddMethodControl(const IXMLDOMNode& viewData, std::u16string_view methodName) const;

    const IParameterDescriptionBuilder* m_descriptions;
    IOperations* m_operations;
};
