// An edit model that writes down what it is told, for tests with the real controller or control frame.
#pragma once

#include "tests/support/ui/EventRecorder.h"
#include "ui/framework/EditModelBase.h"

/// Takes every event but the questions; EventRecorder tells how they are written down.
class RecordingEditModel : public CEditModelBase {
public:
    EventRecorder events;
    /// Where a test builds its views.
    std::function<void()> onSetUp;
    bool canClose = true;

    /// All but events since the last call: "set up", "release", "update 120 text", "help 3 77", "state 3".
    std::vector<std::string> TakeCalls() { return std::exchange(m_calls, {}); }

    void SetUp() override {
        m_calls.emplace_back("set up");
        if (onSetUp)
            onSetUp();
    }
    void Release() override {
        m_calls.emplace_back("release");
        CEditModelBase::Release();
    }
    bool CanClose() override { return canClose; }
    bool OnUIEvent(CUIEventBase& event) override { return events.Record(event); }
    void Update(int32_t kind, std::u16string_view text) override {
        m_calls.push_back("update " + std::to_string(kind) + (text.empty() ? "" : ' ' + ToUtf8(text)));
    }
    void HelpRequested(int32_t viewId, uint32_t helpContextId) override {
        m_calls.push_back("help " + std::to_string(viewId) + ' ' + std::to_string(helpContextId));
    }
    void ViewStateChanged(int32_t viewId) override { m_calls.push_back("state " + std::to_string(viewId)); }

private:
    std::vector<std::string> m_calls;
};
