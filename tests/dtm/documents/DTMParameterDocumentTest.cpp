/*
 * Tests the parameter document that a DTM hands to its frame for saving. The fixture plays both
 * the owner and the callback, so the document asks it for status, device type, channels, tag and
 * bus information when GetParameters is called. Tests change those members between calls and read
 * the outcome through Filled, which first passes the XML through Valid. The channel doubles supply
 * paths, capabilities and protocols. The last test works without an owner, where the document has
 * nothing but the XML it was given.
 */
#include "dtm/documents/DTMParameterDocumentImpl.h"
#include "dtm/documents/DeviceType.h"
#include "dtm/documents/IDTMBaseCallback.h"
#include "dtm/documents/IParameterDocumentOwner.h"
#include "dtm/documents/bus/SlaveAddressInfo.h"
#include "platform/com/Object.h"
#include "platform/fdt/IChannelConfiguration.h"
#include "tests/dtm/documents/WithSchemas.h"
#include "tests/support/DtmStatusDouble.h"

namespace {
/// Without a protocols text it refuses to give one, as the real channel does.
struct Channel final : ComObject<IFdtChannel, IChannelConfiguration> {
    // A channel made from a path alone has no capabilities and refuses its protocols text.
    explicit Channel(std::u16string_view channelPath, uint32_t flags = 0, std::u16string_view categories = {})
        : path(channelPath)
        , capabilities(flags)
        , busCategories(categories) {}

    // The comma expression fills the output first and then returns S_OK. The string is newly
    // allocated and belongs to the caller, as is usual in COM.
    HRESULT GetChannelPath(BSTR* text) override { return *text = SysAllocString(path), S_OK; }
    HRESULT GetCapabilities(uint32_t* flags) override { return *flags = capabilities, S_OK; }
    HRESULT GetSupportedProtocolsXML(BSTR* text) override {
        // Just a truly empty text is refused. A single blank passes and gives a valid answer
        // without categories, which one test relies on.
        if (busCategories.empty())
            return E_FAIL;
        *text = SysAllocString(u"<FDT xmlns='x-schema:DTMProtocolsSchema.xml' "
                               u"xmlns:fdt='x-schema:FDTDataTypesSchema.xml'><fdt:BusCategories>" +
                               busCategories + u"</fdt:BusCategories></FDT>");
        return S_OK;
    }

    // The methods from here on are not needed by these tests and say so with E_NOTIMPL.
    HRESULT GetChannelParameters(BSTR, BSTR, BSTR*) override { return E_NOTIMPL; }
    HRESULT SetChannelParameters(BSTR, BSTR, BSTR, VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT SetParameterXML(BSTR) override { return E_NOTIMPL; }
    HRESULT GetParameterXML(BSTR*) override { return E_NOTIMPL; }
    HRESULT IsChannelProtected(VARIANT_BOOL*) override { return E_NOTIMPL; }
    HRESULT GetChannelId(BSTR*) override { return E_NOTIMPL; }
    HRESULT SetChannelId(BSTR) override { return E_NOTIMPL; }
    HRESULT GetChannelTag(BSTR*) override { return E_NOTIMPL; }
    HRESULT SetChannelTag(BSTR) override { return E_NOTIMPL; }
    HRESULT AddSupportedProtocol(BSTR, BSTR) override { return E_NOTIMPL; }

    std::u16string path;
    uint32_t capabilities;
    std::u16string busCategories;
};

struct Channels final : ComObject<IFdtChannelCollection> {
    HRESULT get_Count(int32_t* count) override { return *count = static_cast<int32_t>(items.size()), S_OK; }
    HRESULT get_Item(VARIANT index, IFdtChannel** channel) override {
        // The index counts from 1, so 1 gives items[0]. The temporary pointer takes a reference of
        // its own and Detach passes it to the caller. An empty entry is returned as null together
        // with S_OK.
        return *channel = ComPtr(items.at(static_cast<size_t>(index.lVal - 1))).Detach(), S_OK;
    }

    std::vector<ComPtr<IFdtChannel>> items;
};

class DTMParameterDocument : public WithSchemas, public IParameterDocumentOwner, public IDTMBaseCallback {
protected:
    // Makes the fixture the document's owner. The members already exist when the constructor's
    // body runs, so the document may hold on to this.
    DTMParameterDocument() {
        address.SetSlaveAddress(3);
        document.Initialize(this);
    }

    IDTMStatus& GetDTMStatus() override { return status; }
    IDTMBaseCallback& GetCallback() override { return *this; }
    CDeviceType& GetDeviceType() override { return deviceType; }
    ComPtr<IFdtChannelCollection> GetChannelCollection() override { return channels; }
    bool HasUnsavedChanges() override { return unsaved; }
    void Callback_ConfigureLogging() override {}
    // Braces and angle brackets are there on purpose: the tag must come back literally, neither
    // replaced as a key nor read as markup.
    std::u16string Callback_GetTag() const override { return u"{PT} <1>"; }
    void Callback_FillParameterDocument(CDTMParameterDocumentImpl& filled) override {
        filled.SetBusInformation(address);
    }

    std::string Filled(std::u16string_view pattern) {
        return Selected(Valid(document.GetParameters()), pattern);
    }

    DtmStatusDouble status;
    bool unsaved = false;
    CDeviceType deviceType{
        u"<fdt:DtmDeviceType xmlns:fdt='x-schema:FDTDataTypesSchema.xml' deviceTypeId='46'/>", nullptr};
    ComPtr<Channels> channels = MakeObject<Channels>();
    CSlaveAddressInfo address;
    CDTMParameterDocumentImpl document;
};

// Builds a stored document around the given content. Both arguments are inserted without escaping,
// so the content must be well-formed and the tag free of apostrophes.
std::u16string Holding(std::u16string_view tag, std::u16string_view content) {
    return u"<FDT xmlns='x-schema:DTMParameterSchema.xml' xmlns:fdt='x-schema:FDTDataTypesSchema.xml' "
           u"fdt:storageState='persistent' fdt:dataSetState='validModified'><fdt:DtmDeviceType/>"
           u"<DtmDevice fdt:tag='" +
           std::u16string(tag) + u"'>" + std::u16string(content) + u"</DtmDevice></FDT>";
}
} // namespace

TEST_F(DTMParameterDocument, EveryFillReplacesTheOneBefore) {
    constexpr std::u16string_view Values = u"//@fdt:storageState | //@fdt:dataSetState | "
                                           u"//@fdt:modifiedInDevice | //@deviceTypeId | //@fdt:tag | "
                                           u"//@idref | //@slaveAddress";
    channels->items = {MakeObject<Channel>(u"dtm/PV")};
    // No value for modifiedInDevice appears between "default" and 46, as the first fill does not
    // write one.
    EXPECT_EQ(Filled(Values), "persistent default 46 {PT} <1> PV 3");

    // Changes what the owner reports, without touching the document. The next fill must pick it
    // all up: unsaved changes turn "persistent" into "transient", and the reference to PV must not
    // appear twice.
    unsaved = true;
    status.fdtVersion = FdtVersion::Fdt_1_2_1;
    status.dataSetState = DataSetState::AllDataLoaded;
    status.modifiedInDevice = true;
    deviceType.SetDeviceTypeId(47);
    address.SetSlaveAddress(4);
    EXPECT_EQ(Filled(Values), "transient allDataLoaded 1 47 {PT} <1> PV 4");

    // Without channels the element for their references must go as well, not remain from the fill
    // before.
    channels->items.clear();
    EXPECT_EQ(Filled(u"//DtmDevice/*"), "BusInformation");
    // A device type without content makes the fill fail.
    deviceType = {};
    EXPECT_EQ(ErrorOf([&] { document.GetParameters(); }), ErrorCode::NotInitialized);
}

TEST_F(DTMParameterDocument, DescribesChannelsAsFarAsTheyNameProtocols) {
    // The idref is the part of the path behind the last slash, so "a/b/bus" gives "bus". The null
    // entry is skipped. The blank categories still let "moduleSlot" be written, while the last
    // channel has no protocols text and so gets its name but no mode, although it has a
    // capability.
    channels->items = {
        MakeObject<Channel>(u"a/b/bus", CommunicationChannel | ProcessValue,
                            u"<fdt:BusCategory busCategory='A'/><fdt:BusCategory busCategory='B'/>"),
        nullptr, MakeObject<Channel>(u"slot", ModuleSlot, u" "), MakeObject<Channel>(u"/slot", ProcessValue)};
    EXPECT_EQ(Filled(u"//@idref | //@busCategory | //@channelMode"),
              "bus A B communication processValue slot moduleSlot slot");

    // A category without its busCategory attribute makes the whole fill fail; the channel is not
    // just left out.
    channels->items = {MakeObject<Channel>(u"bad", 0, u"<fdt:BusCategory/>")};
    EXPECT_EQ(ErrorOf([&] { document.GetParameters(); }), ErrorCode::InvalidXml);
}

TEST_F(DTMParameterDocument, WithAnInternalTopologyNoChannelIsListedTwice) {
    document.Initialize(
        this, Holding(u"", u"<InternalTopology><fdt:ChannelReference idref=\"it's\"/></InternalTopology>"));
    // The topology already refers to "it's", so no separate list of references is written.
    channels->items = {MakeObject<Channel>(u"dtm/it's")};
    EXPECT_EQ(Filled(u"//DtmDevice/*"), "BusInformation InternalTopology");

    // The first name holds both kinds of quotes and brackets, which would break a query that
    // simply pasted it in. It must be listed unchanged. "a/PV" and "b/PV" both shorten to "PV" and
    // give one reference.
    channels->items = {MakeObject<Channel>(u"a/x']|*['"), MakeObject<Channel>(u"a/PV"),
                       MakeObject<Channel>(u"b/PV")};
    EXPECT_EQ(Filled(u"//fdt:ChannelReferences/*/@idref"), "x']|*[' PV");
}

TEST_F(DTMParameterDocument, WithoutAnOwnerItHandsBackWhatItWasGiven) {
    CDTMParameterDocumentImpl other;
    EXPECT_EQ(other.GetXML(), u"");
    // Without an owner nothing is asked for, so tag and state come from the XML. It has no
    // modifiedInDevice, which reads as false.
    other.Initialize(nullptr, Holding(u"{PT-2}", u"<fdt:ChannelReferences><fdt:ChannelReference idref='PV'/>"
                                                 u"</fdt:ChannelReferences><ExportedVariables>"
                                                 u"<fdt:DtmVariables name=''/></ExportedVariables>"));
    EXPECT_EQ(other.GetTag(), u"{PT-2}");
    EXPECT_EQ(other.GetDataSetState(), DataSetState::ValidModified);
    EXPECT_FALSE(other.GetModifiedInDevice());
    EXPECT_TRUE(other.HasExportedVariables());
    EXPECT_FALSE(document.HasExportedVariables());

    other.SetBusInformation(address);
    // The bus information was set last but has to stand between the references and the exported
    // variables.
    EXPECT_EQ(Selected(Valid(other.GetParameters()), u"//DtmDevice/*"),
              "fdt:ChannelReferences BusInformation ExportedVariables");
    // Reading into an empty object and comparing shows that the address survives the way through
    // the XML.
    CSlaveAddressInfo read;
    other.GetBusInformation(read);
    EXPECT_TRUE(read.IsEqual(address));
}
