#include "platform/com/Module.h"

#include "platform/com/Library.h"
#include "platform/fdt/IUpdateUI.h"
#include "platform/files/Files.h"
#include "tests/support/Modules.h"
#include "tests/support/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace {

constexpr CLSID Working = MakeGuid("11111111-2222-3333-4444-555555555555");
constexpr CLSID Failing = MakeGuid("11111111-2222-3333-4444-666666666666");

class ModuleTest : public testing::Test {
protected:
    ModuleTest() {
        SetRegistryFile(registryFile);
        EXPECT_EQ(RegisterLibrary(path), S_OK);
    }
    ~ModuleTest() override { SetRegistryFile({}); }

    HRESULT Call(const char* entry) const {
        return reinterpret_cast<HRESULT (*)()>(GetProcAddress(LoadLibrary(path), entry))();
    }

    TemporaryFolder folder;
    const std::u16string registryFile = folder.File(u"user/Registry.xml");
    const std::u16string path = ModulePath(u"SampleModule.dll");
};

class Outer final : public ComObject<IDispatch> {
public:
    ComPtr<IUnknown> inner;

    HRESULT QueryInterface(const GUID& id, void** object) override {
        return id == IUpdateUI::iid ? inner->QueryInterface(id, object)
                                    : ComObject::QueryInterface(id, object);
    }
};

} // namespace

TEST_F(ModuleTest, ARegisteredClassIsFoundByTheNextProcessUntilItIsUnregistered) {
    SetRegistryFile(registryFile);
    std::u16string progId;
    EXPECT_EQ(ProgIDFromCLSID(Working, progId), S_OK);
    EXPECT_EQ(progId, u"Sample.Working.1");
    EXPECT_EQ(CreateInstance<IUpdateUI>(u"sample.WORKING")->Notify(7, {}), 7);
    EXPECT_TRUE(RegQueryValue(HKEY_CLASSES_ROOT, u"CLSID\\" + StringFromCLSID(Working) + u"\\Bitmap")
                    ->ends_with(u"/SampleModule.so, 102"));

    EXPECT_EQ(Call("DllUnregisterServer"), S_OK);
    SetRegistryFile(registryFile);
    ComPtr<IUpdateUI> object;
    EXPECT_EQ(CoCreateInstance(Working, object), REGDB_E_CLASSNOTREG);
    EXPECT_THROW(CreateInstance<IUpdateUI>(progId), _com_error);
}

TEST_F(ModuleTest, CountsOnlyItsOwnObjectsAndKeepsNoneOfAFailedCreation) {
    const auto foreign = MakeObject<Outer>();
    ComPtr<IUpdateUI> object;
    ComPtr<IClassFactory> notOffered;
    EXPECT_EQ(CoCreateInstance(Failing, object), E_OUTOFMEMORY);
    EXPECT_EQ(CoCreateInstance(Working, notOffered), E_NOINTERFACE);
    EXPECT_EQ(Call("DllCanUnloadNow"), S_OK);

    EXPECT_EQ(CoCreateInstance(Working, object), S_OK);
    EXPECT_EQ(Call("DllCanUnloadNow"), S_FALSE);
}

TEST_F(ModuleTest, AnAggregatedObjectHasTheIdentityAndTheLifeOfTheOuterOne) {
    auto outer = MakeObject<Outer>();
    void* inner = nullptr;
    EXPECT_EQ(CoCreateInstance(Working, outer.Get(), IUpdateUI::iid, &inner), CLASS_E_NOAGGREGATION);
    ASSERT_EQ(CoCreateInstance(Working, outer.Get(), IUnknown::iid, &inner), S_OK);
    outer->inner = ComPtr<IUnknown>::Attach(static_cast<IUnknown*>(inner));

    auto offered = outer.As<IUpdateUI>();
    EXPECT_EQ(offered.As<IUnknown>(), outer.As<IUnknown>());
    outer = {};
    EXPECT_EQ(Call("DllCanUnloadNow"), S_FALSE);
    offered = {};
    EXPECT_EQ(Call("DllCanUnloadNow"), S_OK);
}
