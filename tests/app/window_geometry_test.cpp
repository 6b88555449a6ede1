/*
 * Checks where the window opens and what is remembered of it. The first test feeds
 * initialWindowBounds with saved bounds and two screens side by side; the second lets
 * WindowGeometryKeeper write real settings through two windows and reads them back with
 * savedWindowBounds.
 */
#include "app/window_geometry.h"
#include "tests/support/test_window.h"
#include "tests/support/wait_for.h"

#include <gtest/gtest.h>

namespace window_geometry_test {

using namespace Qt::StringLiterals;

TEST(WindowGeometry, opensWhereItFits)
{
    const QRect wide(0, 0, 1920, 1040);
    const QRect second(1920, 0, 1600, 900);
    // Without saved bounds the window is centred: (1920 - 1280) / 2 = 320 and (1040 - 800) / 2 =
    // 120. Bounds over an edge are moved and keep their size: the second screen ends at 3520 and
    // 900, so 1100 x 750 starts at 2420 and 150.
    const struct {
        const char* what;
        std::optional<QRect> saved;
        QRect primary;
        QRect bounds;
    } cases[] = {
        {"first start", {}, wide, {320, 120, 1280, 800}},
        {"first start on a low screen", {}, {0, 0, 1366, 728}, {43, 0, 1280, 728}},
        {"a screen smaller than the least size", {}, {0, 40, 1000, 650}, {0, 40, 1000, 650}},
        {"as it was left", QRect(100, 50, 1400, 900), wide, {100, 50, 1400, 900}},
        {"on the second screen", QRect(2000, 100, 1100, 750), wide, {2000, 100, 1100, 750}},
        {"over its edge", QRect(3000, 300, 1100, 750), wide, {2420, 150, 1100, 750}},
        {"on a screen that has gone", QRect(5000, -900, 1100, 750), wide, {820, 0, 1100, 750}},
        {"touching a screen only", QRect(-1100, 0, 1100, 750), wide, {0, 0, 1100, 750}},
        {"too small", QRect(10, 10, 600, 300), wide, {10, 10, 1024, 700}},
    };
    for (const auto& [what, saved, primary, bounds] : cases)
        EXPECT_EQ(initialWindowBounds(saved, {primary, second}, leastWindowSize(primary), primary), bounds) << what;
}

TEST(WindowGeometry, isKeptForTheNextStart)
{
    TestPreferences preferences;
    QSettings& kept = preferences.settings;
    QSize size;
    // Gives 0 as long as nothing is saved, which differs from both positions used below.
    const auto left = [&] { return savedWindowBounds(kept).value_or(QRect()).left(); };
    {
        QWidget window;
        WindowGeometryKeeper keeper(window, kept);
        keeper.show();
        window.move(12, 8);
        EXPECT_NE(left(), 12); // a drag would write with every step
        EXPECT_TRUE(waitFor([&] { return left() == 12; }));
        window.move(20, 8);
        window.close();
        // Read without waiting: closing must write the last position at once.
        EXPECT_EQ(left(), 20);
        size = window.size();
    }
    const std::optional<QRect> bounds = savedWindowBounds(kept);
    {
        QWidget window;
        WindowGeometryKeeper keeper(window, kept);
        keeper.show();
        EXPECT_EQ(window.size(), size); // it does not grow by its frame each time
        window.showMaximized();
        window.close();
    }
    EXPECT_EQ(savedWindowBounds(kept), bounds); // for the day when it is made smaller again
    EXPECT_TRUE(kept.value("rivton.window.maximized").toBool());

    // One value that is no number makes the whole bounds void, so the next start is like a first
    // one.
    kept.setValue("rivton.window.width", u"wide"_s);
    EXPECT_EQ(savedWindowBounds(kept), std::nullopt);
}

} // namespace window_geometry_test
