// The tables from which an edit model creates its pages.
#pragma once

#include "ui/pages/DevicePage.h"

#include <memory>
#include <ranges>
#include <span>

/// A page that shows the device is filled anew after every edit; a wizard, the trend or a record is not.
enum class Shows : uint8_t { Device, Other };

struct PageRow {
    View::Id view;
    Shows shows;
    std::unique_ptr<CDevicePage> (*create)(const PageContext& context);
};

template <class Page>
constexpr PageRow PageOf(View::Id view, Shows shows) {
    return {view, shows, [](const PageContext& context) -> std::unique_ptr<CDevicePage> {
                return std::make_unique<Page>(context);
            }};
}

/// The twelve pages that both controls show.
std::span<const PageRow> SharedPages();

/// The ids of those that show the device: the overview, the configuration and the monitoring pages.
inline auto DeviceViews(std::span<const PageRow> pages) {
    return pages | std::views::filter([](const PageRow& page) { return page.shows == Shows::Device; }) |
           std::views::transform(&PageRow::view);
}
