// What frames and user interfaces are told about the real transmitter. The frame validates each document.
#include "dtm/DeviceModel/description/IUIService.h"
#include "dtm/DeviceModel/description/menus/IMenuBuilder.h"
#include "dtm/DeviceModel/description/menus/MenuItemBase.h"
#include "dtm/core/DTMCore.h"
#include "dtm/documents/functions/FunctionManagerImpl.h"
#include "platform/fdt/HartProtocol.h"
#include "platform/fdt/IDtmInformation2.h"
#include "platform/files/Files.h"
#include "tests/support/HostedDtm.h"

using namespace testing;
using namespace Transmitter;

namespace {

/// What the pattern selects, with a "|" after each.
std::string Selected(std::u16string_view document, std::u16string_view pattern) {
    std::string values;
    for (const IXMLDOMNode& node : Host::Parse(document).selectNodes(pattern))
        values += ToUtf8(node.text()) + "|";
    return values;
}

class Descriptions : public WithParamInterface<Host::FrameVersion>, public HostedDtm {
protected:
    Descriptions()
        : HostedDtm(GetParam()) {}

    std::u16string ViewData(ViewMode view, std::initializer_list<ParameterId> ids) const {
        std::string request = "<ListOfControls>";
        for (const ParameterId id : ids)
            request += "<Control tag='" + std::to_string(id) + "'/>";
        Bstr answer;
        EXPECT_EQ(
            Access()->GetViewData(view, Bstr(FromUtf8(request + "</ListOfControls>")).Get(), answer.Out()),
            S_OK);
        return answer.Text();
    }
};

TEST_P(Descriptions, TheDtmAndItsDeviceTypeAreDescribedWithFilesThatExist) {
    Start();
    const IXMLDOMDocument2 information = frame.GetInformation();
    EXPECT_EQ(Selected(information.xml(), u"//fdt:VersionInformation/@name"),
              "Vantor HART DTM|Harlund K/T Pressure|");
    for (const auto* item : {u"CompanyLogoPath", u"DeviceImagePath", u"ABOUT_VIEW_URL"})
        EXPECT_TRUE(PathExists(FromUtf8(Item(item)))) << Item(item);

    Bstr identification;
    frame.Dtm().As<IDtmInformation2>()->GetDeviceIdentificationInformation(
        Bstr(information.selectSingleNode(u"//fdt:DtmDeviceType").xml()).Get(), Bstr(HartProtocolId).Get(),
        identification.Out());
    EXPECT_EQ(Selected(identification.View(), u"//@deviceRevision"), "1|2|3|");
    EXPECT_THAT(errors, IsEmpty());
}

TEST_P(Descriptions, AUserInterfaceSeesTheUploadedValuesAndItsOwnEdits) {
    StartUploaded();
    Bstr layout;
    EXPECT_EQ(Access()->GetLayoutDescription(Bstr(u"VANTOROFFLINEGUI.PressureConfig").Get(), OfflineView,
                                             layout.Out()),
              S_OK);
    EXPECT_EQ(Selected(layout.View(), u"//Entry/@label | //GenericView/@viewId"), "0|");

    Edit(OfflineView, primary_damping_value, u"4");
    Edit(OfflineView, descriptor, u"A<B");
    Bstr error;
    Access()->SetEngineeringValue(OfflineView, primary_upper_range_value, Bstr(u"high").Get(), error.Out());
    EXPECT_THAT(ToUtf8(error.View()), AllOf(Not(IsEmpty()), Not(HasSubstr("##"))));

    const std::u16string page = ViewData(
        OfflineView, {primary_damping_value, primary_upper_range_value, primary_units, descriptor, date});
    EXPECT_EQ(Selected(page, u"//ControlData/@value"), "4.00|400.0000|8|A<B             |2024-05-12|");
    EXPECT_EQ(Selected(page, u"//ControlData/@unit"), "s|mbar||||");
    EXPECT_EQ(Selected(page, u"//ControlData/@modified"), "1|0|0|1|0|");
}

TEST_P(Descriptions, EveryParameterIsDescribedWithoutAMissingText) {
    StartUploaded();
    OpenOnlineView();
    int described = 0;
    for (const ViewMode view : {OfflineView, OnlineView})
        for (const auto& [first, last] : {std::pair(device_status, FactoryOffline),
                                          std::pair(primary_measure, hrl_electronics_temperature),
                                          std::pair(dynamic_variables, PVRerange_SelectionThree)})
            for (int32_t id = first; id <= last; ++id) {
                const IXMLDOMDocument2 description = Describe(view, static_cast<ParameterId>(id));
                described += Host::ValueOf(description, u"//@name").empty() ? 0 : 1;
                // A bare "##" is the label of a helper parameter that has no text key.
                EXPECT_THAT(ToUtf8(description.xml()), Not(ContainsRegex("##[^\"]")));
            }
    EXPECT_EQ(described, 2 * 121);
}

/// The transmitter has no menu and nothing printable, so the test links the DTM in and gives it both.
TEST_P(Descriptions, AMenuOfAllHartParametersIsShownAndPrinted) {
    const ComPtr<CDTMCore> dtm = MakeObject<CDTMCore>();
    ASSERT_TRUE(dtm->Core().Initialize(ModulePath(), static_cast<IDtm*>(dtm.Get())));
    frame.InitNew(dtm);
    ASSERT_TRUE(frame.Connect() && frame.Run(Transfer::Upload));
    for (IXMLDOMNode function :
         dtm->Core().GetFunctionManager().GetDocument().selectNodes(u"//StandardFunction"))
        function.setAttribute(u"printableStandardFunction", u"1");
    const Bstr progId(u"VANTOROFFLINEGUI.PressureConfig");
    IMenuBuilder& menus = *dtm->Core().Context().UIService().GetMenuBuilder();
    menus.AddMenu(progId.View(), NavigationTree::Shown);
    menus.BeginSubMenu(u"All", {});
    for (int32_t id = device_status; id <= dummy_menu_entry; ++id)
        menus.AddParameter(id);
    const int32_t viewId = menus.EndSubMenu()->GetChild(0)->GetId();

    Bstr layout, viewData;
    EXPECT_EQ(Access()->GetLayoutDescriptionEx(progId.Get(), OfflineView, viewId, layout.Out()), S_OK);
    EXPECT_EQ(Access()->GetViewDataEx(progId.Get(), OfflineView, viewId, viewData.Out()), S_OK);
    EXPECT_THAT(Selected(layout.View(), u"//GenericView/*/@tag"), StartsWith("0|1|2|4|"));
    EXPECT_EQ(Selected(viewData.View(), u"//ControlData/@tag"),
              Selected(layout.View(), u"//GenericView/*/@tag"));

    const std::u16string printed = frame.GetDocumentation(2).xml();
    EXPECT_EQ(Selected(printed, u"/FDT/@title | /FDT/fdt:VersionInformation/@name"),
              "Offline UI|Harlund K/T Pressure|");
    EXPECT_THAT(Selected(printed, u"//@fdt:display"), HasSubstr("|400.0000|0.0000|0.50|"));
    EXPECT_THAT(errors, IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Frames, Descriptions,
                         Values(Host::FrameVersion::Fdt_1_2, Host::FrameVersion::Fdt_1_2_1));

} // namespace
