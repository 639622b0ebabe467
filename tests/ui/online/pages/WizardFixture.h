// The online control on a transmitter under a steady pressure, for the tests of the wizards.
#pragma once

#include "tests/support/ui/OpenedControl.h"
#include "ui/online/pages/commands/WizardPage.h"

/// Pressures are in Pa; the pages show mbar.
class WizardFixture : public OpenedControl {
protected:
    static constexpr DWORD ReadInterval = 1000;

    void Open(std::u16string_view wizard, double pressure) {
        state.sensor.SetDamping(0);
        ApplyPressure(pressure);
        StartOnline();
        online.Open();
        online.Wait(2000);
        online.GoTo(wizard);
    }
    void ApplyPressure(double pressure) { device.Expose({.mean = pressure, .swing = 0}); }

    /// Slowly enough not to make a double click.
    void Press(std::u16string_view button, int times = 1) const {
        for (int i = 0; i < times; ++i) {
            online.Wait(CWizardPage::DoubleClickTime.count());
            online.Click(button);
        }
    }
    /// Not as an impatient user would.
    void PressEnter(int times = 1) const {
        for (int i = 0; i < times; ++i) {
            online.Wait(1000);
            User::Press(VK_RETURN);
            online.Wait();
        }
    }

    /// The control is the user's again, with the wizard at its first step.
    void ExpectIdle() const {
        EXPECT_THAT(online.Buttons(), testing::ElementsAre(u"OK", u"Cancel", u"Next"));
        EXPECT_TRUE(AreButtonsEnabled());
        EXPECT_TRUE(CanNavigate());
        EXPECT_THAT(PageText(), testing::HasSubstr("removed from automatic control"));
    }
    bool AreButtonsEnabled() const {
        return std::ranges::all_of(online.Buttons(), [this](auto& label) { return online.IsEnabled(label); });
    }
    std::string PageText() const {
        std::string all;
        for (const std::u16string& text : User::VisibleTexts(online.Page()))
            all += ToUtf8(text) + "\n";
        return all;
    }
};
