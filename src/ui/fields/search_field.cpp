#include "ui/fields/search_field.h"

#include "ui/controls/icon_button.h"
#include "ui/focus/tab_order.h"
#include "ui/lists/row_list.h"
#include "ui/pages/shortcut.h"
#include "ui/platform/announce.h"

#include <QKeyEvent>

using namespace Qt::StringLiterals;

SearchField::SearchField(const QString& hint, int limit, QWidget* parent)
    : TextField({.hint = hint, .icon = u"search"_s, .limit = limit, .height = 36}, parent),
      clear_(new IconButton({.icon = u"close"_s, .hint = u"Очистить"_s, .size = 28, .iconSize = 18}))
{
    editor()->setAccessibleName(hint);
    clear_->setFocusPolicy(Qt::NoFocus); // Tab leads on to what was found
    clear_->hide();
    setTrailing(clear_);
    timer_.setSingleShot(true);
    connect(&timer_, &QTimer::timeout, this, &SearchField::searchNow);
    connect(this, &TextField::changed, clear_, [this](const QString& text) { clear_->setVisible(!text.isEmpty()); });
    connect(this, &TextField::edited, this, [this] { timer_.start(pause); });
    connect(this, &TextField::submitted, this, [this] {
        if (timer_.isActive())
            searchNow();
    });
    connect(clear_, &IconButton::clicked, this, &SearchField::clear);
    addPageShortcut(this, QKeySequence::Find, [this] {
        focusByKey(*editor());
        selectAll();
    });
}

void SearchField::keyPressEvent(QKeyEvent* event)
{
    if (event->key() != Qt::Key_Down || !enterRowsNear(*this))
        TextField::keyPressEvent(event);
}

void SearchField::clear()
{
    setText({});
    searchNow();
}

void SearchField::setClearHint(const QString& hint)
{
    clear_->setHint(hint);
}

void SearchField::searchNow()
{
    timer_.stop();
    isAwaited_ = true;
    emit searched(text());
}

void SearchField::tellFound(qint64 count, bool hasMore)
{
    if (!std::exchange(isAwaited_, false))
        return;
    const QString found = hasMore ? u"Найдено: %1, есть ещё"_s : u"Найдено: %1"_s;
    announce(count ? found.arg(count) : u"Ничего не найдено"_s, this);
}
