// The module's registration, and the sample control that it serves beside the configuration control.
#include "platform/com/PersistStreamInit.h"
#include "tests/support/ui/OpenedControl.h"
#include "ui/framework/activex/ControlDispatch.h"

namespace {

struct OfflineModule : OpenedControl {
    OfflineModule() { EXPECT_EQ(RegisterLibrary(ModulePath(u"VANTOROFFLINEGUI.dll")), S_OK); }
};

TEST_F(OfflineModule, RegistersBothClassesAsControls) {
    for (const auto& [progId, classId, bitmap] :
         {std::tuple{u"VANTOROFFLINEGUI.PressureConfig.1", u"{5A08F1D5-6459-46E5-B3B9-CA48A80D7346}",
                     ", 102"},
          {u"VANTOROFFLINEGUI.Htm.1", u"{416A142C-AF38-4F83-84D0-91F64708ED8D}", ", 120"}}) {
        const auto value = [&](const std::u16string& key) {
            return RegQueryValue(HKEY_CLASSES_ROOT, u"CLSID\\" + std::u16string(classId) + u'\\' + key);
        };
        EXPECT_EQ(value(u"ProgID"), progId);
        EXPECT_EQ(value(u"Control"), u"");
        EXPECT_EQ(value(u"MiscStatus\\1"), u"131473");
        EXPECT_THAT(ToUtf8(value(u"ToolboxBitmap32").value()), testing::EndsWith(bitmap));
    }
}

TEST_F(OfflineModule, TheButtonsOfTheSampleControlColourItsPage) {
    const CControlHost host(desktop.Window(), CreateInstance<IUnknown>(u"VANTOROFFLINEGUI.Htm"));
    User::Settle();
    for (const auto& [button, color] :
         {std::pair{u"Red", RGB(255, 0, 0)}, {u"Green", RGB(0, 128, 0)}, {u"Blue", RGB(0, 0, 255)}}) {
        User::Click(User::FindByText(host.ControlWindow(), button));
        EXPECT_EQ(User::PixelAt(host.ControlWindow(), {400, 300}), color);
    }
}

TEST_F(OfflineModule, TheSampleControlOfTheOnlineModuleIsAnotherClass) {
    ASSERT_EQ(RegisterLibrary(ModulePath(u"VANTORDTMGUI.dll")), S_OK);
    const auto classOf = [](std::u16string_view progId) {
        CLSID id{};
        EXPECT_EQ(CreateInstance<IPersistStreamInit>(progId)->GetClassID(&id), S_OK);
        return StringFromCLSID(id);
    };
    EXPECT_EQ(classOf(u"VANTOROFFLINEGUI.Htm"), u"{416A142C-AF38-4F83-84D0-91F64708ED8D}");
    const std::u16string onlineClass = u"{2D2D1212-31FC-4577-AC18-3B760CF5499C}";
    EXPECT_EQ(classOf(u"VANTORDTMGUI.Htm"), onlineClass);
    EXPECT_THAT(
        ToUtf8(RegQueryValue(HKEY_CLASSES_ROOT, u"CLSID\\" + onlineClass + u"\\ToolboxBitmap32").value()),
        testing::EndsWith(", 112"));
}

TEST_F(OfflineModule, TheSampleControlKeepsItsStockProperties) {
    const auto sample = CreateInstance<IDispatch>(u"VANTOROFFLINEGUI.Htm");
    DISPID width = 0;
    ASSERT_EQ(sample->GetIDsOfNames(u"borderwidth", &width), S_OK);
    const auto write = [&](std::u16string_view text) {
        return sample->Invoke(width, {&Variant(text).Get(), 1}, nullptr);
    };
    EXPECT_EQ(write(u"3"), S_OK);
    EXPECT_EQ(write(u"wide"), DISP_E_TYPEMISMATCH);

    Variant value;
    ASSERT_EQ(sample->Invoke(width, {}, value.Out()), S_OK);
    EXPECT_EQ(value.Kind(), VT_I4);
    EXPECT_EQ(value.Text(), u"3");
    EXPECT_EQ(sample->GetIDsOfNames(u"Pressure", &width), DISP_E_UNKNOWNNAME);
}

} // namespace
