#include "frame/window/FrameWindow.h"

#include "frame/host/Installation.h"
#include "platform/com/Apartment.h"
#include "platform/com/Registry.h"
#include "platform/files/Files.h"
#include "platform/threads/Clock.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"
#include "ui/pages/configuration/GeneralPageDialog.h"

#include <QApplication>
#include <QComboBox>
#include <QDoubleSpinBox>
#include <QLabel>
#include <QListWidget>
#include <QMessageBox>
#include <QPushButton>
#include <QTest>
#include <QTimer>
#include <QToolButton>

#include <gmock/gmock.h>

#include <deque>

using namespace testing;
using Host::FrameVersion;

namespace {

/// Answers each message box: with the next of the answers, or else with its default button.
class Answerer final : public QObject {
public:
    Answerer() { qApp->installEventFilter(this); }

    std::deque<QMessageBox::StandardButton> answers;
    std::vector<std::string> asked;
    std::function<void()> whileOpen;

private:
    bool eventFilter(QObject* watched, QEvent* event) override {
        auto* const box = qobject_cast<QMessageBox*>(watched);
        if (box && event->type() == QEvent::Show && !event->spontaneous())
            QTimer::singleShot(0, box, [this, box] { Answer(*box); });
        return false;
    }

    void Answer(QMessageBox& box) {
        asked.push_back(box.text().toStdString());
        if (whileOpen)
            whileOpen();
        if (answers.empty() || box.buttons().size() == 1)
            return (box.defaultButton() ? box.defaultButton() : box.buttons().front())->click();
        box.button(answers.front())->click();
        answers.pop_front();
    }
};

HWND FindWindowIn(HWND parent, const std::function<bool(HWND)>& matches) {
    for (const HWND child : User::Children(parent)) {
        if (!IsWindowVisible(child))
            continue;
        if (const HWND found = matches(child) ? child : FindWindowIn(child, matches))
            return found;
    }
    return nullptr;
}

class TheWindow : public Test {
protected:
    static void SetUpTestSuite() {
        [[maybe_unused]] static const bool inMemory = (SetRegistryFile({}), true);
    }

    void Start() {
        window.reset();
        file.emplace(path);
        window.emplace(
            Host::FrameSettings{.schemaFolder = Host::SchemaFolder(), .version = version, .inspects = true},
            *file, plant);
        window->onViolation = [](std::u16string_view what) { ADD_FAILURE() << ToUtf8(what); };
        window->resize(1340, 728);
        window->show();
        Wait();
        window->Start();
        Wait();
    }
    void TearDown() override {
        window.reset();
        clock.Turn(1000);
    }

    void Wait(DWORD milliseconds = 1000) {
        clock.Turn(milliseconds);
        User::Settle();
        window->activateWindow();
        User::Settle();
    }

    template <class Widget>
    Widget& Named(const QString& name) {
        for (Widget* const widget : window->findChildren<Widget*>())
            if (widget->accessibleName() == name)
                return *widget;
        throw std::runtime_error("The window has no " + name.toStdString());
    }
    QPushButton& Button(const QString& label) {
        for (QPushButton* const button : window->findChildren<QPushButton*>())
            if (button->text() == label)
                return *button;
        throw std::runtime_error("The window has no button " + label.toStdString());
    }
    void Click(const QWidget& widget, DWORD wait = 1000) {
        QTest::mouseClick(window->windowHandle(), Qt::LeftButton, {},
                          widget.mapTo(&*window, widget.rect().center()));
        Wait(wait);
    }
    void Click(const QString& label) { Click(Button(label)); }
    /// Until it has ended.
    void Download() {
        Click("Download to device");
        for (int rounds = 0; rounds < 60 && Named<QPushButton>("Cancel transfer").isEnabled(); ++rounds)
            Wait();
    }
    void Choose(const QString& list, const QString& entry) { Named<QComboBox>(list).setCurrentText(entry); }
    std::string LastMessage() {
        const auto& list = Named<QListWidget>("Messages");
        return list.item(list.count() - 1)->text().toStdString();
    }
    std::string Connection() { return Named<QLabel>("Connection").text().toStdString(); }

    HWND Site() { return window->Controls().CurrentSite(); }
    /// On the page "General" of the offline control.
    HWND UpperRangeField() {
        const CTreeViewCtrl tree(
            FindWindowIn(Site(), [](HWND child) { return CTreeViewCtrl(child).GetRootItem() != nullptr; }));
        User::ClickTreeItem(tree.Handle(), tree.GetNextSiblingItem(tree.GetRootItem()));
        Wait();
        return FindWindowIn(
            Site(), [](HWND child) { return GetDlgCtrlID(child) == GeneralDialog::UpperRangeValue.value; });
    }
    void EnterUpperRange(std::u16string_view value) {
        User::Replace(UpperRangeField(), value);
        User::Press(VK_TAB);
        Wait();
    }
    void ClickInControl(std::u16string_view label) {
        User::Click(User::FindByText(Site(), label));
        Wait();
    }

    FrameVersion version = FrameVersion::Fdt_1_2_1;
    TestClock clock;
    ComScope com;
    TestDesktop desktop;
    Answerer user;
    TemporaryFolder folder;
    const std::u16string path = folder.File(u"Transmitter.dtm");
    std::optional<Host::ConfigurationFile> file;
    Simulation::Plant plant{Host::InstalledTransmitter()};
    Simulation::TransmitterState& device = plant.Transmitter().State();
    std::optional<FrameWindow> window;
};

class EitherFrame : public TheWindow, public WithParamInterface<FrameVersion> {
protected:
    EitherFrame() { version = GetParam(); }
};
INSTANTIATE_TEST_SUITE_P(, EitherFrame, Values(FrameVersion::Fdt_1_2, FrameVersion::Fdt_1_2_1));

TEST_P(EitherFrame, AChangeReachesTheTransmitterAndIsThereAtTheNextStart) {
    Start();
    EXPECT_THAT(LastMessage(), HasSubstr("was read from the transmitter"));
    EnterUpperRange(u"500");
    ClickInControl(u"Apply");
    Click("Compare");
    EXPECT_THAT(LastMessage(), HasSubstr("differs"));
    Download();
    EXPECT_NEAR(device.upperRange, 50000, 1);
    Click("Compare");
    EXPECT_THAT(LastMessage(), HasSubstr("holds this configuration"));
    ASSERT_TRUE(window->close());

    device.upperRange = 40000;
    Start();
    EXPECT_EQ(std::stod(ToUtf8(GetWindowText(UpperRangeField()))), 500) << "a start must not upload over it";
    EXPECT_THAT(user.asked, IsEmpty());
}

TEST_P(EitherFrame, FunctionsFollowTheListAndDisconnectingClosesTheOnlineControl) {
    Start();
    EXPECT_FALSE(Button("Offline parameters").isEnabled());
    Click("Online parameters");
    EXPECT_EQ(window->Controls().count(), 2);
    EXPECT_FALSE(Button("Online parameters").isEnabled());

    Click("Disconnect");
    EXPECT_THAT(Connection(), HasSubstr("Disconnected"));
    ASSERT_EQ(window->Controls().count(), 1);
    for (const char* label : {"Online parameters", "Upload from device", "Download to device", "Compare"})
        EXPECT_FALSE(Button(label).isEnabled()) << label;

    ClickInControl(u"Cancel"); // the control has the DTM ask the frame to close it
    EXPECT_EQ(window->Controls().count(), 0);
    Click("Offline parameters");
    Click("Connect");
    EXPECT_EQ(window->Controls().count(), 1);
    EXPECT_TRUE(Button("Online parameters").isEnabled());

    Click(Named<QToolButton>("Close Offline parameters"));
    EXPECT_EQ(window->Controls().count(), 0);
    EXPECT_TRUE(Button("Offline parameters").isEnabled());
}

TEST_F(TheWindow, ASlowTransferCanBeCancelledAndHoldsBackTheOthers) {
    Start();
    Choose("Line speed", "1200 bit/s");
    Click("Upload from device");
    EXPECT_FALSE(Button("Download to device").isEnabled());
    EXPECT_FALSE(window->close());
    EXPECT_THAT(user.asked, ElementsAre(HasSubstr("A transfer is running")));

    Click(Named<QPushButton>("Cancel transfer"), 3000);
    EXPECT_THAT(LastMessage(), HasSubstr("cancelled"));
    Download();
    EXPECT_THAT(LastMessage(), HasSubstr("was written"));

    Click("Upload from device");
    user.answers = {QMessageBox::Yes};
    EXPECT_TRUE(window->close());
}

TEST_F(TheWindow, NothingElseStartsInsideACommand) {
    Start();
    Click("Disconnect");
    Choose("Trouble", "Another type of device");
    user.whileOpen = [&] {
        EXPECT_FALSE(Button("Disconnect").isEnabled());
        EXPECT_FALSE(window->close());
    };
    Click("Connect");
    EXPECT_THAT(user.asked, SizeIs(1));
    EXPECT_THAT(LastMessage(), HasSubstr("No transmitter of the expected type"));
    EXPECT_THAT(Connection(), HasSubstr("Disconnected"));
    EXPECT_TRUE(Button("Connect").isEnabled());
}

TEST_F(TheWindow, TroubleIsToldAndTheWindowRecovers) {
    Start();
    for (const char* trouble : {"Transmitter is busy", "Write-protected", "Another type of device",
                                "Nothing answers", "Modem unplugged"}) {
        Choose("Trouble", trouble);
        Download();
        EXPECT_THAT(LastMessage(), HasSubstr("The download failed")) << trouble;
        Choose("Trouble", "None");
        Click("Disconnect");
        Click("Connect");
        Download();
        EXPECT_THAT(LastMessage(), HasSubstr("was written")) << trouble;
    }
}

TEST_F(TheWindow, QuittingAsksBeforeItDiscardsWhatWasTyped) {
    Start();
    User::Replace(UpperRangeField(), u"500");
    EXPECT_FALSE(window->close());
    EXPECT_EQ(window->Controls().count(), 1);
    user.answers = {QMessageBox::Yes};
    EXPECT_TRUE(window->close());
    EXPECT_THAT(user.asked, ElementsAre(HasSubstr("not applied"), HasSubstr("not applied")));

    Start();
    EXPECT_EQ(std::stod(ToUtf8(GetWindowText(UpperRangeField()))), 400);
}

TEST_F(TheWindow, AFileThatCannotBeLoadedIsKept) {
    ASSERT_TRUE(ReplaceFileContent(path, "damaged"));
    Start();
    EXPECT_THAT(Named<QListWidget>("Messages").item(0)->text().toStdString(), HasSubstr("cannot be loaded"));
    Click("Save");
    EXPECT_THAT(LastMessage(), HasSubstr("not saved"));
    user.answers = {QMessageBox::Yes};
    EXPECT_TRUE(window->close());
    EXPECT_THAT(user.asked, ElementsAre(HasSubstr("cannot be saved")));
    EXPECT_EQ(ReadFileContent(path), "damaged");
}

TEST_F(TheWindow, TheMeterFollowsTheAppliedPressure) {
    Start();
    Choose("Pressure unit", "kPa");
    auto& pressure = Named<QDoubleSpinBox>("Pressure");
    Click(pressure);
    User::Press('A', User::Modifier::Control);
    User::Type(u"10");
    User::Press(VK_RETURN);
    Wait(8000);
    EXPECT_EQ(Named<QLabel>("Loop current").text().toStdString(), "8.031 mA") << "8 mA, before a trim";
}

TEST_F(TheWindow, TheKeyboardLeadsIntoAControlAndOutOfIt) {
    Start();
    QTest::keyClick(window->windowHandle(), Qt::Key_F6);
    EXPECT_TRUE(Button("Disconnect").hasFocus());
    for (int stops = 0; stops < 10 && !GetFocus(); ++stops)
        User::Press(VK_TAB);
    EXPECT_TRUE(IsChild(Site(), GetFocus()));
}

} // namespace
