// Who writes the `ControlData` element that describes a parameter to a user interface.
#pragma once

#include "platform/fdt/DescriptionKind.h"
#include "platform/xml/Dom.h"

#include <cstdint>
#include <string>
#include <string_view>

class IVirtualMemory;

inline constexpr std::u16string_view EmptyControlData = u"<ControlData />";

/// Whether the layout lets the user change the control; a parameter that cannot be written never is enabled.
enum class Editable : bool { No, Yes };

/// The caller holds the data sets' lock, which also guards the builder.
class IParameterDescriptionBuilder {
public:
    virtual ~IParameterDescriptionBuilder() = default;

    /// An element of the document that stands nowhere yet. Never throws: for an unknown id, and after a
    /// failure, which is logged, the node is empty.
    virtual IXMLDOMNode CreateControlData(const IXMLDOMDocument2& document, const IVirtualMemory& dataSet,
                                          int32_t id, Editable editable) const = 0;
    /// An online value that is older is described as not available.
    virtual void SetMaximumValueAge(uint32_t seconds) = 0;

    /// The same as text; EmptyControlData in place of an empty node.
    std::u16string GetParameterDescription(const IVirtualMemory& dataSet, int32_t id,
                                           Editable editable) const {
        const IXMLDOMNode element = CreateControlData(IXMLDOMDocument2::Create(), dataSet, id, editable);
        return element ? element.xml() : std::u16string(EmptyControlData);
    }
};

/// A builder that also tells which kind of control a parameter needs.
class ICustomParameterDescriptionBuilder : public IParameterDescriptionBuilder {
public:
    /// Describes the parameter as editable. The kind is set even when the description fails.
    virtual std::u16string GetTypedParameterDescription(const IVirtualMemory& dataSet, int32_t id,
                                                        DescriptionKind& kind) const = 0;
};
