/*
 * Checks that a SectionArea puts its menu beside the content in a wide window and above it in a
 * narrow one, and that the menu can be used by keyboard. The fixture builds menu, content, area
 * and window, and the tests resize the window or press keys and wait for the outcome.
 */
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/pages/section_area.h"
#include "ui/pages/section_menu.h"

#include <gtest/gtest.h>

namespace section_area_test {

using namespace Qt::StringLiterals;

class SectionAreaTest : public testing::Test {
protected:
    SectionAreaTest()
    {
        // The second entry has a short title as well, which the narrow layout is expected to show.
        menu->setEntries({{.key = u"a"_s, .title = u"Рамы"_s, .description = u"Только рамные профили."_s},
            {.key = u"b"_s, .title = u"Дополнительные профили"_s, .shortTitle = u"Доп. профили"_s}});
        menu->setCurrent(u"a"_s);
    }
    bool isAbove() const { return menu->geometry().bottom() < content->y(); }
    bool isBeside() const { return menu->geometry().right() < content->x(); }

    // The order of these members matters: the area is built from the menu and the content, the
    // window from the area.
    SectionMenu* menu = new SectionMenu(u"section-"_s);
    QWidget* content = new QWidget;
    SectionArea* area = new SectionArea(menu, content, {.leastWideWidth = 500});
    TestWindow window{area, {500, 600}};
};

TEST_F(SectionAreaTest, theMenuStandsWhereThereIsRoom)
{
    EXPECT_TRUE(waitFor([&] { return isBeside(); }));
    // The limit of 500 still counts as wide, and one pixel less puts the menu on top.
    window.resize(499, 600);
    ASSERT_TRUE(waitFor([&] { return isAbove(); }));
    EXPECT_TRUE(shows(window, u"Доп. профили"_s));
    window.resize(500, 600);
    EXPECT_TRUE(waitFor([&] { return isBeside(); }));
}

TEST_F(SectionAreaTest, arrowsGoThroughTheMenu)
{
    QStringList chosen;
    QObject::connect(menu, &SectionMenu::chosen, menu, [&](const QString& key) { chosen << key; });
    // The entry is already the current one, yet a click on it is reported as well. Space then
    // reports the one below.
    click(window, u"section-a"_s);
    press(window, Qt::Key_Down);
    press(window, Qt::Key_Space);
    EXPECT_EQ(chosen, QStringList({u"a"_s, u"b"_s}));
}

} // namespace section_area_test
