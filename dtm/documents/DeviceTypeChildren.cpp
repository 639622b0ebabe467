// The part of CDeviceType that finds and adds the children of its element.
#include "dtm/base/CatchOrder.h"
#include "dtm/base/Conversions.h"
#include "dtm/base/Logger.h"
#include "dtm/base/SourceLocation.h"
#include "dtm/documents/DeviceType.h"
#include "dtm/documents/Elements.h"

#include <algorithm>
#include <span>

namespace {
/// The children of a device type in the order that the schema wants.
constexpr std::u16string_view ChildOrder[] = {
    u"fdt:VersionInformation", u"fdt:SupportedLanguages", u"fdt:BusCategories",     u"fdt:DeviceIcon",
    u"fdt:DtmDocuments",       u"fdt:DeviceBitmap",       u"fdt:ClassificationIds", u"fdt:DataSetFormats",
};

/// How each kind of document names its target.
struct DocumentTarget {
    DtmDocument::Kind kind;
    std::u16string_view element;
    std::u16string_view attribute;
};
constexpr DocumentTarget DocumentTargets[] = {
    {DtmDocument::Kind::File, u"fdt:DocumentFile", u"file"},
    {DtmDocument::Kind::Url, u"fdt:DocumentUrl", u"url"},
    {DtmDocument::Kind::Executable, u"fdt:DocumentExe", u"file"},
};

std::u16string AttributeOf(const IXMLDOMNode& element, std::u16string_view name) {
    return CXMLUtilities::GetAttributeValue(element, {}, name);
}

/// Adds a child at its place in the schema's order, ahead of those of its own name.
IXMLDOMNode InsertChild(const IXMLDOMNode& deviceType, std::u16string_view name) {
    const std::span predecessors(std::begin(ChildOrder), std::ranges::find(ChildOrder, name));
    IXMLDOMNode next = deviceType.firstChild();
    while (next && (!next.IsElement() || std::ranges::count(predecessors, next.nodeName()) > 0))
        next = next.nextSibling();
    return deviceType.insertBefore(deviceType.ownerDocument().createElement(name), next);
}

IXMLDOMNode FindOrInsertChild(const IXMLDOMNode& deviceType, std::u16string_view name) {
    const IXMLDOMNode child = deviceType.selectSingleNode(name);
    return child ? child : InsertChild(deviceType, name);
}

void InsertPicture(const IXMLDOMNode& deviceType, std::u16string_view name, DeviceGraphicState state,
                   std::u16string_view path) {
    IXMLDOMNode picture = InsertChild(deviceType, name);
    if (const std::u16string_view word = DeviceGraphicStateToString(state); !word.empty())
        picture.setAttribute(u"deviceGraphicState", word);
    picture.setAttribute(u"path", path);
}

std::u16string PathOfPicture(const IXMLDOMNodeList& pictures, DeviceGraphicState state) {
    for (const IXMLDOMNode& picture : pictures) {
        if (AttributeOf(picture, u"deviceGraphicState") == DeviceGraphicStateToString(state))
            return AttributeOf(picture, u"path");
    }
    return {};
}

std::optional<DtmDocument> ReadDocument(const IXMLDOMNode& element) {
    for (const DocumentTarget& target : DocumentTargets) {
        if (const IXMLDOMNode child = element.selectSingleNode(target.element))
            return DtmDocument{.kind = target.kind,
                               .label = AttributeOf(element, u"label"),
                               .target = AttributeOf(child, target.attribute),
                               .parameters = AttributeOf(child, u"parameters")};
    }
    return std::nullopt;
}
} // namespace

void CDeviceType::SetVersionInfo(std::u16string_view name, std::u16string_view vendor,
                                 std::u16string_view version, std::u16string_view date) {
    const IXMLDOMNode& element = Element();
    PassOnErrors([&] {
        SetAttributes(FindOrInsertChild(element, u"fdt:VersionInformation"),
                      {{u"name", name}, {u"vendor", vendor}, {u"version", version}, {u"date", date}});
    });
    m_dirty = true;
}

void CDeviceType::AddBusCategory(std::u16string_view id, std::u16string_view name,
                                 BusCommunication communication) {
    IXMLDOMNode busCategory = AddElement(FindOrInsertChild(Element(), u"fdt:BusCategories"),
                                         u"fdt:BusCategory", {{u"busCategory", id}}, ChildPosition::First);
    if (!name.empty())
        busCategory.setAttribute(u"busCategoryName", name);
    if (communication == BusCommunication::Required || communication == BusCommunication::Both)
        AddCommunicationType(busCategory, CommunicationType::Required);
    if (communication == BusCommunication::Supported || communication == BusCommunication::Both)
        AddCommunicationType(busCategory, CommunicationType::Supported);
    m_dirty = true;
}

void CDeviceType::AddCommunicationType(const IXMLDOMNode& busCategory, CommunicationType type) {
    AddElement(busCategory, u"fdt:CommunicationTypeEntry",
               {{u"communicationType", CommunicationTypeToString(type)}}, ChildPosition::First);
}

std::u16string CDeviceType::GetDeviceIcon(DeviceGraphicState state) const {
    const IXMLDOMNodeList icons = Element().selectNodes(u".//fdt:DeviceIcon");
    if (icons.size() == 1 && AttributeOf(icons.front(), u"deviceGraphicState").empty())
        return AttributeOf(icons.front(), u"path");
    return PathOfPicture(icons, state);
}

std::u16string CDeviceType::GetDeviceBitmap(DeviceGraphicState state) const {
    return PathOfPicture(Element().selectNodes(u".//fdt:DeviceBitmap"), state);
}

void CDeviceType::AddDeviceIcon(DeviceGraphicState state, std::u16string_view path) {
    IXMLDOMNode stateless = Element().selectSingleNode(u".//fdt:DeviceIcon[not(@deviceGraphicState)]");
    if (stateless && state == DeviceGraphicState::None)
        stateless.setAttribute(u"path", path);
    else
        InsertPicture(Element(), u"fdt:DeviceIcon", state, path);
    m_dirty = true;
}

void CDeviceType::AddDeviceBitmap(DeviceGraphicState state, std::u16string_view path) {
    InsertPicture(Element(), u"fdt:DeviceBitmap", state, path);
    m_dirty = true;
}

std::optional<DtmDocument> CDeviceType::GetDtmDocument(DocumentClassification classification,
                                                       uint32_t languageId) const {
    const IXMLDOMNode& element = Element();
    const bool anyLanguage =
        languageId == AnyLanguage || !NodeExists(element, u".//fdt:DtmDocument[@documentLanguageId]");
    const std::u16string language = CConversions::ulong_to_string(languageId);
    for (const IXMLDOMNode& document : element.selectNodes(u".//fdt:DtmDocument")) {
        if (AttributeOf(document, u"documentClassification") ==
                DocumentClassificationToString(classification) &&
            (anyLanguage || AttributeOf(document, u"documentLanguageId") == language))
            return ReadDocument(document);
    }
    return std::nullopt;
}

void CDeviceType::AddDtmDocument(DocumentClassification classification, uint32_t languageId,
                                 const DtmDocument& document) {
    IXMLDOMNode element =
        AddElement(FindOrInsertChild(Element(), u"fdt:DtmDocuments"), u"fdt:DtmDocument",
                   {{u"label", document.label},
                    {u"documentClassification", DocumentClassificationToString(classification)}},
                   ChildPosition::First);
    if (languageId != AnyLanguage)
        element.setAttribute(u"documentLanguageId", CConversions::ulong_to_string(languageId));

    const auto* target = std::ranges::find(DocumentTargets, document.kind, &DocumentTarget::kind);
    if (target != std::end(DocumentTargets)) {
        IXMLDOMNode child = AddElement(element, target->element, {{target->attribute, document.target}});
        if (document.kind == DtmDocument::Kind::Executable)
            child.setAttribute(u"parameters", document.parameters);
    }
    m_dirty = true;
}

std::u16string CDeviceType::GetCurrentDataSetFormat() const {
    return CXMLUtilities::GetAttributeValue(Element(), u".//fdt:DataSetFormats/fdt:Current", u"dataSetID");
}

void CDeviceType::AddCurrentDataSetFormat(std::u16string_view dataSetId, std::u16string_view description) {
    const IXMLDOMNode formats = FindOrInsertChild(Element(), u"fdt:DataSetFormats");
    IXMLDOMNode current = formats.selectSingleNode(u"fdt:Current");
    if (!current)
        current = AddElement(formats, u"fdt:Current", {}, ChildPosition::First);
    SetAttributes(current, {{u"dataSetID", dataSetId}, {u"description", description}});
    m_dirty = true;
}

void CDeviceType::AddSupportedDataSetFormat(std::u16string_view dataSetId, LevelOfSupport level,
                                            std::u16string_view description) {
    const IXMLDOMNode formats = Element().selectSingleNode(u".//fdt:DataSetFormats");
    if (!formats) {
        GetLogger().Log(LOG_LEVEL_ERROR, {}, FormatSourceLocation(),
                        u"You should call CDeviceType::AddCurrentDataSetFormat first.", {});
        return;
    }
    AddElement(formats, u"fdt:Supported",
               {{u"dataSetID", dataSetId},
                {u"levelOfSupport", LevelOfSupportToString(level)},
                {u"description", description}});
    m_dirty = true;
}
