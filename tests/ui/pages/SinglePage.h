// One page alone on the real DTM, so that a test decides what the user may do and what the page is told.
#pragma once

#include "platform/files/Files.h"
#include "tests/support/HostedDtm.h"
#include "tests/support/TemporaryFolder.h"
#include "tests/support/ui/RecordingUIController.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"
#include "ui/framework/descriptors/ParameterDescriptionFactory.h"
#include "ui/pages/PageContext.h"
#include "ui/pages/PageNotification.h"

#include <cstring>

template <class Page>
class SinglePage : public HostedDtm, protected ITextResource {
protected:
    void SetUp() override {
        StartOnline();
        descriptors.emplace(Access());
        dtmTexts.SetBaseServices(Services());
        controller.SetUserLevel(u"planningEngineer");
    }
    void TearDown() override {
        page.reset();
        descriptors.reset();
        dtmTexts.SetBaseServices({});
        HostedDtm::TearDown();
    }

    void Show(ViewMode view = OfflineView) {
        page.emplace(PageContext{view, Access(), *descriptors, *this});
        page->SetUIController(&controller);
        MoveWindow(page->Create(desktop.Window()), {0, 0, 680, 520});
        ShowWindow(page->Handle(), SW_SHOW);
        User::Settle();
    }
    HWND DlgItem(int id) const { return GetDlgItem(page->Handle(), id); }
    HWND Find(std::u16string_view text) const { return User::FindByText(page->Handle(), text); }

    /// Clicks the button and types the name. Gives the text of the file, if there is one afterwards.
    std::optional<std::string> Export(std::u16string_view button, const std::string& name) {
        const std::filesystem::path file = folder.Path() / name;
        desktop.AnswerSaveDialog([file] { return file; });
        User::Click(Find(button));
        const auto bytes = ReadFileContent(FromUtf8(file.native()));
        if (!bytes)
            return {};
        std::u16string text(bytes->size() / 2, u'\0');
        std::memcpy(text.data(), bytes->data(), 2 * text.size());
        return ToUtf8(text);
    }

    void SavePicture(const std::string& name) const {
        if (const char* pictures = std::getenv("TEST_PICTURES"))
            User::SavePicture(page->Handle(), std::filesystem::path(pictures) / (name + ".png"));
    }

    std::u16string GetText(std::u16string_view key) const override {
        const auto own = ownTexts.find(key);
        return own == ownTexts.end() ? dtmTexts.GetText(key) : own->second;
    }
    std::u16string GetTextById(TextId id) const override { return dtmTexts.GetTextById(id); }

    TestDesktop desktop;
    TemporaryFolder folder;
    RecordingUIController controller;
    /// In place of those of the language file.
    std::map<std::u16string_view, std::u16string> ownTexts;
    CTextProvider dtmTexts;
    std::optional<CParameterDescriptionFactory> descriptors;
    std::optional<Page> page;
};
