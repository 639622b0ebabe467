// A dialog that writes down what it and its items are told.
#pragma once

#include "platform/text/Utf.h"
#include "platform/windows/WindowHandler.h"
#include "tests/support/windows/TestDesktop.h"
#include "tests/support/windows/User.h"

#include <gmock/gmock.h>

#include <utility>

/// A handler made of a function, which answers whether it took the message.
class Listener final : public CWindowHandler {
public:
    using CWindowHandler::ReflectNotifications;

    std::function<bool(UINT, WPARAM, LPARAM)> on;

private:
    bool ProcessWindowMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT&) override {
        return on && std::function(on)(message, wParam, lParam);
    }
};

class PageTest : public testing::Test {
protected:
    using Lines = std::vector<std::string>;

    /// The page's notifications are logged as "<id> <what>", and so is the loss of the focus by an item.
    void Open(std::span<const DialogItem> items) {
        page.on = [this](UINT message, WPARAM wParam, LPARAM lParam) {
            if (message == WM_COMMAND && CommandCode(wParam) != EN_KILLFOCUS)
                Log(CommandId(wParam), CommandName(CommandCode(wParam)));
            else if (message == WM_NOTIFY)
                Log(ParameterAs<NMHDR>(lParam).idFrom, std::to_string(ParameterAs<NMHDR>(lParam).code));
            return then && then(message, wParam, lParam);
        };
        page.CreateDialog(desktop.Window(),
                          {.size = {300, 200}, .style = WS_CHILD | WS_VISIBLE, .items = items});
        for (const DialogItem& item : items) {
            Listen(Item(item.id), [this, id = item.id](UINT message, WPARAM, LPARAM) {
                if (message == WM_KILLFOCUS)
                    Log(id, "left");
                return false;
            });
        }
    }

    void Listen(HWND window, std::function<bool(UINT, WPARAM, LPARAM)> function) {
        Listener& listener = *m_listeners.emplace_back(std::make_unique<Listener>());
        listener.on = std::move(function);
        listener.SubclassWindow(window);
    }

    HWND Item(int id) const { return GetDlgItem(page.Handle(), id); }
    std::string Text(int id) const { return ToUtf8(GetWindowText(Item(id))); }
    void Log(int id, const std::string& what) { m_log.push_back(std::to_string(id) + " " + what); }
    /// What was logged since the last call.
    Lines Heard() { return std::exchange(m_log, {}); }

    TestDesktop desktop;
    Listener page;
    std::function<bool(UINT, WPARAM, LPARAM)> then; // the test's own handler of the page

private:
    static std::string CommandName(UINT code) {
        const std::map<UINT, std::string> names{{BN_CLICKED, "clicked"},
                                                {CBN_SELCHANGE, "chosen"},
                                                {CBN_DROPDOWN, "opens"},
                                                {EN_CHANGE, "changed"}};
        return names.at(code);
    }

    Lines m_log;
    std::vector<std::unique_ptr<Listener>> m_listeners;
};
