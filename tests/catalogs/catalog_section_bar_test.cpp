/*
 * Checks the bar that leads from one catalog to another, on both sides of the width at which its
 * layout changes. NotedNavigation records the paths asked for, so no real page is opened.
 */
#include "tests/support/page_services.h"
#include "tests/support/screen_driver.h"
#include "ui/layouts.h"
#include "ui/pages/catalog_section_bar.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

TEST(CatalogSectionBar, goesToAnotherCatalogWideAndNarrow)
{
    // One pixel below leastWideWidth the label is the short "Дверная" instead of "Дверная
    // фурнитура"; the path it leads to is the same.
    for (const auto& [width, current, other] :
        {std::tuple{CatalogSectionBar::leastWideWidth, u"Заполнение"_s, u"Дверная фурнитура"_s},
            {CatalogSectionBar::leastWideWidth - 1, u"Заполнение"_s, u"Дверная"_s}}) {
        NotedNavigation navigation;
        TestWindow window(new CatalogSectionBar(navigation, CatalogSection::glass), {width, 200});
        ASSERT_TRUE(shows(window, other)) << width;
        // A press on the current catalog must not navigate, so the list stays empty until the
        // other one is pressed.
        click(window, current);
        EXPECT_EQ(navigation.visited, QStringList());
        click(window, other);
        EXPECT_TRUE(waitFor([&] { return navigation.visited == QStringList{u"/catalog/door-hardware"_s}; }));
    }
}

TEST(CatalogSectionBar, showsTheCurrentCatalogWhole)
{
    for (const int width : {CatalogSectionBar::leastWideWidth, 500}) {
        NotedNavigation navigation;
        auto* page = new QWidget;
        columnIn(page)->addWidget(new CatalogSectionBar(navigation, CatalogSection::installationMaterials));
        TestWindow window(page, {width, 200});
        ASSERT_TRUE(shows(window, u"Монтажные материалы"_s));
        EXPECT_TRUE(waitFor([&] {
            const QWidget* entry = findShown(window, u"Монтажные материалы"_s);
            // The right edge must lie inside the window, and the visible part must be as wide as
            // the entry itself, so nothing cuts it off.
            return entry && entry->mapTo(&window, QPoint(entry->width(), 0)).x() <= width
                && entry->visibleRegion().boundingRect().width() == entry->width();
        })) << width;
    }
}
