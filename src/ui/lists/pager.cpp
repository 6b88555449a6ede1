#include "ui/lists/pager.h"

#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

#include <QPainter>

using namespace Qt::StringLiterals;

Pager::Pager(const QString& key, int pageSize, QWidget* parent)
    : QWidget(parent), range_(setElementKey(new ElidedLabel({}, {.size = 13}), key + u"-range"_s)),
      page_(setElementKey(new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText}), key + u"-page"_s)),
      previous_(setElementKey(
          new IconButton({.icon = u"chevron_left"_s, .hint = u"Предыдущая страница"_s}), key + u"-previous"_s)),
      next_(setElementKey(
          new IconButton({.icon = u"chevron_right"_s, .hint = u"Следующая страница"_s}), key + u"-next"_s)),
      pageSize_(pageSize)
{
    constexpr int height = 48;
    setFixedHeight(height);
    auto* row = rowIn(this, 8, {24, 0, 16, 0});
    row->addWidget(range_);
    row->addStretch();
    row->addWidget(page_);
    row->addWidget(previous_);
    row->addWidget(next_);
    connect(previous_, &IconButton::clicked, this, [this] { go(-1); });
    connect(next_, &IconButton::clicked, this, [this] { go(1); });
}

int Pager::clampedSkip(qint64 skip, int total, int pageSize)
{
    const int last = total > 0 ? (total - 1) / pageSize * pageSize : 0;
    return int(std::clamp<qint64>(skip, 0, last));
}

void Pager::set(int skip, int shown, int total)
{
    skip_ = skip;
    total_ = total;
    const qint64 first = qint64(skip) + 1, end = qint64(skip) + shown; // a server may name any number
    range_->setText(u"%1–%2 из %3"_s.arg(shown ? first : 0).arg(std::min<qint64>(end, total)).arg(total));
    const int pages = clampedSkip(total, total, pageSize_) / pageSize_ + 1;
    page_->setText(u"%1 / %2"_s.arg(total ? skip / pageSize_ + 1 : 1).arg(pages));
    previous_->setEnabled(skip >= 1);
    next_->setEnabled(end < total);
}

void Pager::setRoomAtEnd(int width)
{
    layout()->setContentsMargins(24, 0, width, 0);
}

void Pager::go(int pages)
{
    const int skip = clampedSkip(skip_ + qint64(pages) * pageSize_, total_, pageSize_);
    if (skip != skip_)
        emit wanted(skip);
}

void Pager::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), colors.surface);
    painter.fillRect(0, 0, width(), 1, colors.outline);
}
