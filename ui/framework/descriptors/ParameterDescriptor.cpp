/*
 * Loads the attributes common to all parameters and then lets the derived class read its own. A
 * description comes from the creator or, through Refresh, from the DTM, and both ways lead to the
 * virtual Load. Since Load calls the pure virtual ReadOwnAttributes, loading must start from a
 * derived constructor and not from this class's own.
 */
#include "ui/framework/descriptors/ParameterDescriptor.h"

#include "dtm/base/Conversions.h"
#include "dtm/base/StringUtilities.h"
#include "ui/framework/utilities/GlobalUtilities.h"
#include "ui/framework/utilities/Guard.h"

void CParameterDescriptor::LoadFirst(const DescriptorSource& source) {
    if (source.description.empty())
        Refresh(source.viewMode);
    else
        Load(source.description);
}

void CParameterDescriptor::Refresh(ViewMode viewMode) {
    // The class of this object is already fixed, so the kind reported now has no effect.
    int32_t ignoredKind = 0;
    Bstr description;
    CheckError(m_parameterAccess->GetParameterDescription(viewMode, m_tag, &ignoredKind, description.Out()));
    Load(description.View());
}

void CParameterDescriptor::Load(std::u16string_view description) {
    if (const auto controlData = FindControlData(description)) {
        // The order matters: ReadOwnAttributes may rely on the value and value type of this same
        // description, as the date and enumeration descriptors do.
        ReadCommonAttributes(controlData);
        ReadTypes(controlData);
        ReadOwnAttributes(controlData);
    }
}

IXMLDOMNode CParameterDescriptor::FindControlData(std::u16string_view description) {
    const auto document = CGlobalUtilities::LoadXMLFromString(description);
    return document ? document.selectSingleNode(u"//ControlData") : IXMLDOMNode();
}

IXMLDOMNodeList CParameterDescriptor::ListEntries(const IXMLDOMNode& controlData,
                                                  std::u16string_view listPath,
                                                  std::u16string_view entryPath) {
    const auto list = controlData.selectSingleNode(listPath);
    return list ? list.selectNodes(entryPath) : IXMLDOMNodeList();
}

void CParameterDescriptor::ReadCommonAttributes(const IXMLDOMNode& controlData) {
    m_label = CGlobalUtilities::GetNodeValue(controlData, u"./@label");
    m_unit = CGlobalUtilities::GetNodeValue(controlData, u"./@unit");
    m_name = CGlobalUtilities::GetNodeValue(controlData, u"./@name");
    m_value = CGlobalUtilities::GetNodeValue(controlData, u"./@value");
    // Only "0" means unavailable; a missing attribute counts as available.
    m_available = CGlobalUtilities::GetNodeValue(controlData, u"./@available") != u"0";
    m_tooltip = CGlobalUtilities::GetNodeValue(controlData, u"./@tooltip");

    // Four numbers, each right-aligned in four characters.
    const auto timestamp = CGlobalUtilities::GetNodeValue(controlData, u"./@timestamp");
    // "  23  59  58 250" is cut at 0, 4, 8 and 12 into 23, 59, 58 and 250. A malformed part throws
    // before the timestamp is assigned and before the types are read, so those stay old while the
    // label and value are already new.
    const auto field = [&](size_t index) {
        return CConversions::to_ushort(CStringUtilities::Substring(timestamp, index * 4, 4));
    };
    m_timestamp = {.hour = field(0), .minute = field(1), .second = field(2), .milliseconds = field(3)};
}

void CParameterDescriptor::ReadTypes(const IXMLDOMNode& controlData) {
    // An unknown name throws in the conversion; the fallback keeps it from ending the load before
    // the kind's own attributes are read.
    m_parameterType = ValueOr(eParameterType::Unspecified, [&] {
        return StringToParameterType(CGlobalUtilities::GetNodeValue(controlData, u"./@parameterType"));
    });
    m_valueType = ReadValueType(controlData);
}

EValueType CParameterDescriptor::ReadValueType(const IXMLDOMNode& controlData) {
    return ValueOr(EValueType::Unknown, [&] {
        return StringToValueType(CGlobalUtilities::GetNodeValue(controlData, u"./@valueType"));
    });
}
