#include "tests/support/screen_driver.h"

#include "ui/lists/painted_parts.h"
#include "ui/overlays/hint.h"
#include "ui/overlays/overlay_host.h"

#include <QAbstractItemView>
#include <QLineEdit>
#include <QPlainTextEdit>
#include <QScrollArea>
#include <QTest>

#include <gtest/gtest.h>

#include <ranges>

using namespace Qt::StringLiterals;

namespace {

// A widget, a row of an item view, which paints its rows itself, or a button painted in one.
struct Found {
    QWidget* widget = nullptr;
    QModelIndex row = {};
    PaintedPart part = {};
    explicit operator bool() const { return widget; }
};

enum class Match { key, whole, part };

bool fits(const QString& text, const QString& wanted, Match match)
{
    return match == Match::part ? text.contains(wanted) : text == wanted;
}

bool fits(const QWidget& widget, const QString& wanted, Match match)
{
    if (match == Match::key)
        return widget.objectName() == wanted;
    for (const auto* property : {"text", "plainText", "placeholderText", "accessibleName", "title"})
        if (fits(widget.property(property).toString(), wanted, match))
            return true;
    return fits(hintOf(&widget), wanted, match);
}

QModelIndex rowOf(const QAbstractItemView& view, const QString& wanted, Match match)
{
    const QAbstractItemModel* model = view.model();
    for (int row = 0; model && row < model->rowCount(view.rootIndex()); ++row)
        for (int column = 0; column < model->columnCount(view.rootIndex()); ++column) {
            const QModelIndex index = model->index(row, column, view.rootIndex());
            if (fits(index.data(match == Match::key ? Qt::UserRole : Qt::DisplayRole).toString(), wanted, match))
                return index;
        }
    return {};
}

Found findIn(QWidget* part, const QString& wanted, Match match)
{
    QList<QWidget*> widgets = part->findChildren<QWidget*>();
    widgets.prepend(part);
    for (QWidget* widget : widgets) {
        if (!widget->isVisible())
            continue;
        if (fits(*widget, wanted, match))
            return {widget};
        if (auto* painted = dynamic_cast<PaintedParts*>(widget); painted && match == Match::key)
            if (const PaintedPart found = painted->findPart(wanted); found.surface)
                return {widget, {}, found};
        if (const auto* view = qobject_cast<QAbstractItemView*>(widget))
            if (const QModelIndex row = rowOf(*view, wanted, match); row.isValid())
                return {widget, row};
    }
    return {};
}

// What lies on top comes first; there the first in reading order. A key counts more than a whole text, and that more
// than a part of one.
Found find(const QWidget& screen, const QString& wanted)
{
    const OverlayHost* host = OverlayHost::of(&screen);
    const QWidget* root = host ? host : screen.window();
    for (const Match match : {Match::key, Match::whole, Match::part})
        for (QObject* part : root->children() | std::views::reverse)
            if (part->isWidgetType())
                if (const Found found = findIn(static_cast<QWidget*>(part), wanted, match))
                    return found;
    return {};
}

void scrollTo(const Found& found)
{
    if (auto* view = qobject_cast<QAbstractItemView*>(found.widget); view && found.row.isValid())
        view->scrollTo(found.row);
    for (QWidget* outer = found.widget->parentWidget(); outer; outer = outer->parentWidget())
        if (auto* area = qobject_cast<QScrollArea*>(outer))
            area->ensureWidgetVisible(found.widget);
    QCoreApplication::processEvents();
}

QPoint centreOf(const Found& found) // in its window
{
    QWidget* widget = found.widget;
    QRect place = widget->rect();
    if (found.part.surface)
        return found.part.surface->mapTo(widget->window(), found.part.place.center());
    if (found.row.isValid()) {
        const auto* view = static_cast<QAbstractItemView*>(widget);
        place = view->visualRect(found.row);
        widget = view->viewport();
    }
    return widget->mapTo(widget->window(), place.center());
}

QString nameOf(const QWidget* widget)
{
    const QString text = widget->property("text").toString();
    return QString::fromLatin1(widget->metaObject()->className()) + u" \""_s
        + (text.isEmpty() ? widget->objectName() : text) + u'"';
}

bool clickFound(const Found& found, const QString& wanted, Qt::MouseButton button)
{
    QCoreApplication::sendPostedEvents(nullptr, QEvent::LayoutRequest); // what has just appeared finds its place
    scrollTo(found);
    QWidget* window = found.widget->window();
    const QPoint point = centreOf(found);
    const QWidget* top = window->childAt(point);
    if (!found.widget->isEnabled() || !found.part.isEnabled) {
        ADD_FAILURE() << wanted.toStdString() << " is disabled";
        return false;
    }
    if (!top || (top != found.widget && !found.widget->isAncestorOf(top) && !top->isAncestorOf(found.widget))) {
        ADD_FAILURE() << wanted.toStdString() << " lies under " << (top ? nameOf(top).toStdString() : "nothing");
        return false;
    }
    clickAt(*window, point, button);
    return true;
}

QWidget* editorOf(QWidget* widget) // a field is often named by the label beside its editor
{
    const auto isEditor = [](const QWidget* one) {
        return one->isVisible() && one->isEnabled()
            && (qobject_cast<const QLineEdit*>(one) || qobject_cast<const QPlainTextEdit*>(one)
                || qobject_cast<const QTextEdit*>(one));
    };
    if (isEditor(widget))
        return widget;
    for (int level = 0; widget && level < 4; ++level, widget = widget->parentWidget())
        for (QWidget* child : widget->findChildren<QWidget*>())
            if (isEditor(child))
                return child;
    return nullptr;
}

// For whoever reads a failure: all that can be read there, what lies on top first.
QString textsOn(const QWidget& screen)
{
    const OverlayHost* host = OverlayHost::of(&screen);
    const QWidget* root = host ? host : screen.window();
    QStringList texts;
    for (QObject* part : root->children() | std::views::reverse)
        for (const QWidget* widget : part->findChildren<QWidget*>())
            if (const QString text = widget->property("text").toString(); widget->isVisible() && !text.isEmpty())
                texts.append(text);
    return texts.join(u" · "_s);
}

} // namespace

testing::AssertionResult shows(const QWidget& screen, const QString& textOrKey)
{
    if (waitFor([&] { return bool(find(screen, textOrKey)); }))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "not on the screen, which shows: " << textsOn(screen).toStdString();
}

testing::AssertionResult hides(const QWidget& screen, const QString& textOrKey)
{
    if (waitFor([&] { return !find(screen, textOrKey); }))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << "still on the screen";
}

QWidget* findShown(const QWidget& screen, const QString& textOrKey)
{
    return find(screen, textOrKey).widget;
}

void click(const QWidget& screen, const QString& textOrKey, Qt::MouseButton button)
{
    // What has just appeared grows over several turns of the event loop; nobody clicks that fast.
    constexpr int turnsToSettle = 10;
    bool isThere = bool(shows(screen, textOrKey));
    for (int turn = 0; turn < turnsToSettle; ++turn)
        QCoreApplication::processEvents();
    const Found found = find(screen, textOrKey);
    isThere = isThere && found;
    if (!isThere)
        ADD_FAILURE() << textOrKey.toStdString() << " is not on the screen";
    else
        clickFound(found, textOrKey, button);
}

void clickAt(const QWidget& screen, QPoint place, Qt::MouseButton button)
{
    QWindow* window = screen.window()->windowHandle();
    QTest::mouseMove(window, place);
    QTest::mouseClick(window, button, Qt::NoModifier, place);
    QCoreApplication::processEvents();
}

void type(const QWidget& screen, const QString& field, const QString& text)
{
    if (!shows(screen, field)) {
        ADD_FAILURE() << field.toStdString() << " is not on the screen";
        return;
    }
    QWidget* editor = editorOf(findShown(screen, field));
    if (!editor)
        ADD_FAILURE() << field.toStdString() << " is no field that can be written in";
    else if (clickFound({editor}, field, Qt::LeftButton)) {
        press(screen, Qt::Key_A, Qt::ControlModifier);
        if (text.isEmpty())
            press(screen, Qt::Key_Delete);
        typeKeys(screen, text);
    }
}

void typeKeys(const QWidget& screen, const QString& text)
{
    for (const QChar letter : text) { // Qt's own helper knows Latin letters only
        const auto key = letter == u'\n' ? Qt::Key_Return : Qt::Key(letter.toUpper().unicode());
        QTest::sendKeyEvent(QTest::Click, screen.window()->windowHandle(), key, QString(letter), Qt::NoModifier);
    }
    QCoreApplication::processEvents();
}

void press(const QWidget& screen, int key, Qt::KeyboardModifiers modifiers)
{
    QTest::keyClick(screen.window()->windowHandle(), Qt::Key(key), modifiers);
    QCoreApplication::processEvents();
}
