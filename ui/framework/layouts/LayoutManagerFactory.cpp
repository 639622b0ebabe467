#include "ui/framework/layouts/LayoutManagerFactory.h"

#include "ui/framework/layouts/DoubleColumnLayout.h"
#include "ui/framework/layouts/DummyLayout.h"
#include "ui/framework/layouts/SingleColumnLayout.h"

std::unique_ptr<ILayoutManager> CLayoutManagerFactory::CreateLayoutManager(std::u16string_view name,
                                                                           IApplicationViewLayout* target,
                                                                           VerticalDivider divider) {
    std::unique_ptr<ILayoutManager> manager;
    if (name == u"SingleColumnLayout") {
        manager = std::make_unique<CSingleColumnLayout>();
    } else if (name == u"DummyLayout") {
        manager = std::make_unique<CDummyLayout>();
    } else if (name == u"DoubleColumnLayout") {
        auto columns = std::make_unique<CDoubleColumnLayout>();
        columns->SetVerticalDivider(divider == VerticalDivider::Drawn);
        manager = std::move(columns);
    }
    if (manager)
        manager->SetTarget(target);
    return manager;
}
