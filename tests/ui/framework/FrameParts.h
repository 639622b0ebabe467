// Views and areas that only write down what the controller does to them.
#pragma once

#include "platform/text/Utf.h"
#include "platform/windows/WindowFunctions.h"
#include "ui/framework/areas/IActionArea.h"
#include "ui/framework/views/IApplicationView.h"

#include <functional>
#include <vector>

using Journal = std::vector<std::string>;

/// A hidden window without content. Its lines start with its id: "3 activate".
class JournalView : public IApplicationView {
public:
    // The style lacks WS_VISIBLE, so the window stays hidden until the code under test shows it.
    // The journal is held by reference and must outlive the view, whose destructor still writes to
    // it.
    JournalView(int32_t id, HWND parent, Journal& journal)
        : m_id(id)
        , m_window(CreateWindowEx(parent, {.style = WS_CHILD}))
        , m_journal(journal) {}
    // The line tells in which order the owner cleaned up: plain "deleted" means that the window
    // was already destroyed when the object went.
    ~JournalView() override { Note(IsWindow(m_window) ? "deleted before its window" : "deleted"); }

    /// Runs after a notification or a deactivation was written down.
    std::function<void()> onCall = [] {};

    int32_t GetViewId() const override { return m_id; }
    HWND GetHwnd() const override { return m_window; }
    bool IsActive() const override { return m_active; }
    void Activate() override {
        m_active = true;
        Note("activate");
    }
    // The flag and the line are set before onCall runs, so a callback that throws or shuts the
    // controller down still leaves both behind.
    void Deactivate() override {
        m_active = false;
        Note("deactivate");
        onCall();
    }
    void UpdateFromXml(std::u16string_view data) override { Note("data " + ToUtf8(data)); }
    // Only the kind is written down, not the data: "3 notify 120".
    void OnNotify(int32_t kind, std::u16string_view) override {
        Note("notify " + std::to_string(kind));
        onCall();
    }
    void RefreshEnabled() override { Note("refresh"); }

    void SetUIController(IUIController*) override {}
    void SetToolTip(HWND, std::u16string_view) override {}
    void RemoveToolTip(HWND) override {}
    void UpdateViewState() override {}
    ViewState GetViewState() const override { return ViewState::Normal; }
    std::u16string GetListOfControls() const override { return {}; }

private:
    // Lines of all views go into one journal, so their sequence across views can be checked too.
    void Note(const std::string& what) { m_journal.push_back(std::to_string(m_id) + ' ' + what); }

    int32_t m_id;
    HWND m_window;
    Journal& m_journal;
    bool m_active = false;
};

// Shares the journal with the views, which makes visible whether the actions or a view was told
// first. Its lines carry no id: "actions 120".
class JournalActionArea : public IActionArea {
public:
    explicit JournalActionArea(Journal& journal)
        : m_journal(journal) {}

    // Null unless a test assigns a window; a test that looks at the real visibility has to create
    // one.
    HWND window = nullptr;
    bool buttonsEnabled = true;

    HWND GetHwnd() const override { return window; }
    void Update(int32_t kind, std::u16string_view) override {
        m_journal.push_back("actions " + std::to_string(kind));
    }
    // Changes the flag only. The window is left alone, so a test can tell whether the controller
    // itself hides it.
    void SetVisible(bool visible) override { m_visible = visible; }
    bool IsVisible() const override { return m_visible; }
    void EnableAllButtons(bool enable) override { buttonsEnabled = enable; }

    // The button and background functions refuse or do nothing, as no test here builds buttons
    // through this area.
    bool AddButton(int32_t, std::u16string_view, ButtonPlacement, const RECT&) override { return false; }
    bool RemoveButton(int32_t) override { return false; }
    void RemoveAllButtons() override {}
    bool SetButtonText(std::u16string_view, int32_t) override { return false; }
    void EnableButton(int32_t, bool) override {}
    bool SetBackgroundBitmap(std::u16string_view) override { return false; }
    bool SetBackgroundText(std::u16string_view, const LOGFONT&, COLORREF) override { return false; }

private:
    Journal& m_journal;
    bool m_visible = true;
};
