#include "dtm/documents/ChannelReferences.h"

#include "dtm/base/StringUtilities.h"
#include "dtm/base/XMLLoader.h"
#include "dtm/documents/Elements.h"
#include "platform/com/Bstr.h"
#include "platform/com/ComPtr.h"
#include "platform/com/Variant.h"
#include "platform/fdt/IChannelConfiguration.h"

#include <algorithm>

namespace {
struct ChannelMode {
    ChannelCapability capability;
    std::u16string_view word;
};
constexpr ChannelMode ChannelModes[] = {
    {CommunicationChannel, u"communication"},
    {ModuleSlot, u"moduleSlot"},
    {ProcessValue, u"processValue"},
};

std::u16string IdOf(const ComPtr<IFdtChannel>& channel) {
    Bstr path;
    CheckError(channel->GetChannelPath(path.Out()));
    return CStringUtilities::AfterLastOf(path.View(), u"/");
}

bool IsReferenced(const IXMLDOMDocument2& document, std::u16string_view id) {
    return std::ranges::any_of(document.selectNodes(u"//fdt:ChannelReference/@idref"),
                               [id](const IXMLDOMNode& reference) { return reference.text() == id; });
}

void AddBusCategories(const IXMLDOMNode& information, std::u16string_view protocols) {
    const IXMLDOMNodeList supported =
        GetXMLLoader().LoadFromString(protocols, Validation::On).selectNodes(u"//fdt:BusCategory");
    if (supported.empty())
        return;
    const IXMLDOMNode categories = AddElement(information, u"fdt:BusCategories");
    for (const IXMLDOMNode& category : supported)
        AddElement(categories, u"fdt:BusCategory",
                   {{u"busCategory", CXMLUtilities::GetAttributeValue(category, {}, u"busCategory")}});
}

void FillChannelInformation(const ComPtr<IFdtChannel>& channel, const IXMLDOMNode& reference) {
    const auto configuration = channel.As<IChannelConfiguration>();
    if (!configuration)
        return;
    uint32_t capabilities = 0;
    CheckError(configuration->GetCapabilities(&capabilities));
    Bstr protocols; // a channel that has none refuses the call
    if (FAILED(configuration->GetSupportedProtocolsXML(protocols.Out())) || protocols.View().empty())
        return;

    const IXMLDOMNode information = AddElement(reference, u"fdt:ChannelInformation");
    AddBusCategories(information, protocols.View());
    const IXMLDOMNode modes = AddElement(information, u"fdt:ChannelModes");
    for (const ChannelMode& mode : ChannelModes) {
        if (capabilities & mode.capability)
            AddElement(modes, u"fdt:ChannelMode", {{u"channelMode", mode.word}});
    }
}
} // namespace

void AddChannelReferences(const IXMLDOMDocument2& document, IFdtChannelCollection& channels) {
    int32_t count = 0;
    CheckError(channels.get_Count(&count));
    const bool hasTopology = NodeExists(document, u"//InternalTopology");

    IXMLDOMNode references;
    for (int32_t position = 1; position <= count; ++position) {
        ComPtr<IFdtChannel> channel;
        CheckError(channels.get_Item(Variant(position).Get(), channel.Out()));
        if (!channel)
            continue;
        const std::u16string id = IdOf(channel);
        if (hasTopology && IsReferenced(document, id))
            continue;
        if (!references)
            references = AddElement(document.selectSingleNode(u"//DtmDevice"), u"fdt:ChannelReferences", {},
                                    ChildPosition::First);
        FillChannelInformation(channel, AddElement(references, u"fdt:ChannelReference", {{u"idref", id}}));
    }
}
