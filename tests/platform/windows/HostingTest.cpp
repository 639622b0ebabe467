#include "platform/windows/hosting/CompositeControl.h"
#include "platform/windows/hosting/ControlHost.h"
#include "platform/windows/qt/Embedding.h"
#include "tests/platform/windows/Page.h"

#include <QWidget>

#include <map>

namespace {

class Control final : public CCompositeControl<> {
public:
    Control()
        : CCompositeControl({.id = 104, .size = {467, 321}}) {}

    HRESULT GetClassID(CLSID*) override { return E_NOTIMPL; }

    bool failsToStart = false;
    int ends = 0;

private:
    bool ProcessWindowMessage(UINT message, WPARAM, LPARAM, LRESULT&) override {
        if (message == WM_INITDIALOG && failsToStart)
            throw std::runtime_error("failed");
        ends += message == WM_DESTROY;
        return false;
    }
};

class Hosting : public testing::Test {
protected:
    TestDesktop desktop;
    const ComPtr<Control> control = MakeObject<Control>();
    const ComPtr<IUnknown> unknown = static_cast<IOleObject*>(control.Get());
};

TEST_F(Hosting, TheControlFillsTheFramesWindowUntilTheHostGoes) {
    {
        const CControlHost host(desktop.Window(), unknown);
        EXPECT_TRUE(IsWindowVisible(host.ControlWindow()));
        WidgetOf(desktop.Window())->resize(500, 400); // as the user does
        User::Settle();
        EXPECT_EQ(GetClientRect(host.ControlWindow()), (RECT{0, 0, 500, 400}));
    }
    EXPECT_EQ(control->ends, 1);

    control->failsToStart = true;
    EXPECT_THROW(CControlHost(desktop.Window(), unknown), _com_error);
    EXPECT_EQ(User::Children(desktop.Window()).size(), 0U);
    EXPECT_EQ(desktop.TakeStoppedExceptions().size(), 1U);
}

TEST_F(Hosting, AWindowEndsInOrderWhenAWidgetOfTheFrameTakesItAlong) {
    auto frame = std::make_unique<QWidget>();
    const HWND window = CreateTopLevelWindow({}, {100, 100});
    WidgetOf(window)->setParent(frame.get());
    const CControlHost host(window, unknown);
    frame.reset();
    EXPECT_EQ(control->ends, 1);
    EXPECT_FALSE(IsWindow(window));
}

TEST_F(Hosting, TheExtentComesFromTheTemplateAndIsAllThatIsSaved) {
    SIZE extent;
    control->GetExtent(&extent);
    EXPECT_EQ(HiMetricToPixels(extent), (SIZE{700, 521}));

    ComPtr<IStream> stream;
    CreateStreamOnHGlobal(stream.Out());
    const SIZE chosen{1000, 2000};
    control->SetExtent(&chosen);
    EXPECT_EQ(control->Save(stream.Get(), true), S_OK);
    const auto other = MakeObject<Control>();
    EXPECT_EQ(other->Load(stream.Get()), STG_E_READFAULT) << "at the end of the stream";
    stream->Seek(0, STREAM_SEEK_SET, nullptr);
    EXPECT_EQ(other->Load(stream.Get()), S_OK);
    other->GetExtent(&extent);
    EXPECT_EQ(extent, chosen);
}

TEST_F(Hosting, AStorageKeepsTheExtentToo) {
    struct Storage : ComObject<IStorage> {
        std::map<std::u16string, ComPtr<IStream>> streams;

        HRESULT CreateStream(std::u16string_view name, IStream** stream) override {
            CreateStreamOnHGlobal(streams[std::u16string(name)].Out());
            return OpenStream(name, stream);
        }
        HRESULT OpenStream(std::u16string_view name, IStream** stream) override {
            *stream = ComPtr(streams[std::u16string(name)]).Detach();
            return *stream ? (*stream)->Seek(0, STREAM_SEEK_SET, nullptr) : E_FAIL;
        }
    };
    const auto storage = MakeObject<Storage>();
    const auto other = MakeObject<Control>();
    EXPECT_EQ(other->Load(storage.Get()), E_FAIL);

    SIZE extent{1000, 2000};
    control->SetExtent(&extent);
    EXPECT_EQ(control.As<IPersistStorage>()->Save(storage.Get(), /*sameAsLoad=*/false), S_OK);
    EXPECT_EQ(control->IsDirty(), S_OK);
    EXPECT_EQ(other->Load(storage.Get()), S_OK);
    other->GetExtent(&extent);
    EXPECT_EQ(extent, (SIZE{1000, 2000}));
}

} // namespace
