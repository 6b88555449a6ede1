/*
 * Checks which of its states a LoadView shows: loading, an error, the note that there is nothing,
 * or the content. The tests call show() with combinations of these and read the one visible text.
 * With Reload::keepsContent, content that has once been shown outlives a later reload.
 */
#include "ui/controls/button.h"
#include "ui/pages/load_view.h"

#include <gtest/gtest.h>
#include <QLabel>
#include <QSignalSpy>

namespace load_view_test {

using namespace Qt::StringLiterals;

static QString shownText(const LoadView& view) // the ring has none
{
    for (const QLabel* label : view.findChildren<QLabel*>())
        if (label->isVisible() && !label->text().isEmpty())
            return label->text();
    return {};
}

TEST(LoadView, loadingComesBeforeTheErrorTheErrorBeforeNothingAndNothingBeforeContent)
{
    LoadView view(new QLabel(u"заказы"_s));
    view.setEmpty({.text = u"Заказов пока нет"_s});
    // The children of a hidden window count as invisible, so without this shownText() would find
    // nothing in any case.
    view.show();
    struct Case {
        bool isLoading;
        QString error;
        bool isEmpty;
        QString expected;
    };
    // One view goes through all the cases, so the last one also checks that loading hides content
    // that was just shown.
    for (const auto& [isLoading, error, isEmpty, expected] : {
             Case{true, u"Сервер занят"_s, true, {}},
             Case{false, u"Сервер занят"_s, true, u"Сервер занят"_s},
             Case{false, {}, true, u"Заказов пока нет"_s},
             Case{false, {}, false, u"заказы"_s},
             Case{true, {}, false, {}},
         }) {
        view.show(isLoading, error, isEmpty);
        EXPECT_EQ(shownText(view), expected);
    }
}

TEST(LoadView, contentThatIsKeptSurvivesAReloadAndItsFailure)
{
    LoadView view(new QLabel(u"заказы"_s), Reload::keepsContent);
    view.show();
    view.show(false, u"Сервер занят"_s); // nothing to keep yet
    EXPECT_EQ(shownText(view), u"Сервер занят"_s);
    QSignalSpy retries(&view, &LoadView::retried);
    view.findChild<Button*>()->click();
    EXPECT_EQ(retries.count(), 1);

    // From here on there is content to keep, so neither the loading nor the error below may take
    // its place.
    view.show(false);
    view.show(true);
    EXPECT_EQ(shownText(view), u"заказы"_s);
    view.show(false, u"Сервер занят"_s);
    EXPECT_EQ(shownText(view), u"заказы"_s);
}

} // namespace load_view_test
