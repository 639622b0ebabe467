// The DTM's open user interfaces, each on a tab.
#pragma once

#include "frame/host/Frame.h"
#include "frame/host/Functions.h"
#include "platform/fdt/IDtmActiveXControl.h"
#include "platform/windows/hosting/ControlHost.h"

#include <QTabWidget>

#include <memory>

/// Opening and closing call the control, which may pump messages and ask the user. The DTM may therefore ask
/// to close a control from inside either.
class ControlTabs final : public QTabWidget {
public:
    /// One that is open.
    struct Entry {
        Host::Application application;
        std::u16string invokeId;
    };

    ControlTabs();

    /// False when the function has no control, or the control refuses to start. Throws the COM error of one
    /// that cannot be created.
    bool Open(const Host::Frame& frame, const Host::Function& function);
    /// False when the control refuses, or is being closed already.
    bool Close(std::u16string_view invokeId);
    /// Takes the control away without asking it.
    void Remove(std::u16string_view invokeId);
    /// Brings it to the front.
    void Show(std::u16string_view invokeId);

    /// In the order of the tabs.
    std::vector<Entry> Entries() const;
    /// The window in which the control in front lives; null without one.
    HWND CurrentSite() const;
    /// Gives the keyboard to the control in front. False without one.
    bool EnterControl();

private:
    struct Hosted {
        Entry entry;
        ComPtr<IDtmActiveXControl> control;
        HWND site = nullptr;
        std::optional<CControlHost> host = {};
        bool closing = false;
    };

    void AddTab(HWND site, const QString& label);
    std::shared_ptr<Hosted> Find(std::u16string_view invokeId) const;
    bool focusNextPrevChild(bool next) override;
    void paintEvent(QPaintEvent* event) override;

    /// In the order of the tabs. Whoever calls a control holds its entry meanwhile.
    std::vector<std::shared_ptr<Hosted>> m_hosted;
};
