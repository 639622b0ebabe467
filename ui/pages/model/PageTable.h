// The tables from which an edit model creates its pages.
#pragma once

#include "ui/pages/DevicePage.h"

#include <memory>
#include <span>

struct PageRow {
    View::Id view;
    std::unique_ptr<CDevicePage> (*create)(const PageContext& context);
};

template <class Page>
constexpr PageRow PageOf(View::Id view) {
    return {view, [](const PageContext& context) -> std::unique_ptr<CDevicePage> {
                return std::make_unique<Page>(context);
            }};
}

/// The twelve pages that both controls show.
std::span<const PageRow> SharedPages();
