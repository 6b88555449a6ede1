/*
 * Feeds a Pager with the number of skipped, shown and total rows and checks its two texts and what
 * its arrows ask for. Each case builds a pager, reads the labels by their object names and clicks
 * both arrows, collecting the offsets that come with the wanted signal.
 */
#include "ui/controls/icon_button.h"
#include "ui/lists/pager.h"

#include <gtest/gtest.h>
#include <QLabel>

namespace pager_test {

using namespace Qt::StringLiterals;

TEST(Pager, showsWhereOneIsAndAsksOnlyForPagesThatExist)
{
    struct Case {
        int skip, shown, total;
        QString range, page;
        QList<int> previous, next; // what the arrows ask for
    };
    // The step is 50 even where fewer rows are shown: from 100 one goes back to 50. From 30 back
    // would be -20, so 0 is asked for. In the last case 2147483600 + 50 does not fit into an int,
    // so the end of the range must stop at the total without overflowing.
    for (const auto& [skip, shown, total, range, page, previous, next] : {
             Case{0, 50, 128, u"1–50 из 128"_s, u"1 / 3"_s, {}, {50}},
             Case{100, 28, 128, u"101–128 из 128"_s, u"3 / 3"_s, {50}, {}},
             Case{0, 50, 50, u"1–50 из 50"_s, u"1 / 1"_s, {}, {}},
             Case{0, 0, 0, u"0–0 из 0"_s, u"1 / 1"_s, {}, {}},
             Case{30, 50, 128, u"31–80 из 128"_s, u"1 / 3"_s, {0}, {80}},
             Case{2147483600, 50, 2147483647, u"2147483601–2147483647 из 2147483647"_s, u"42949673 / 42949673"_s,
                 {2147483550}, {}},
         }) {
        Pager pager(u"orders-pagination"_s);
        pager.set(skip, shown, total);
        // Returns everything one click asked for, so an arrow that must do nothing gives an empty
        // list. The connection is cut because it refers to a local list that ends with the call.
        const auto press = [&](const QString& name) {
            QList<int> asked;
            const auto connection = QObject::connect(&pager, &Pager::wanted, [&](int to) { asked << to; });
            pager.findChild<IconButton*>(u"orders-pagination-"_s + name)->click();
            QObject::disconnect(connection);
            return asked;
        };
        EXPECT_EQ(pager.findChild<QLabel*>(u"orders-pagination-range"_s)->text(), range);
        EXPECT_EQ(pager.findChild<QLabel*>(u"orders-pagination-page"_s)->text(), page);
        EXPECT_EQ(press(u"previous"_s), previous) << skip;
        EXPECT_EQ(press(u"next"_s), next) << skip;
    }
}

} // namespace pager_test
