/*
 * Shows one line of a list, made of child widgets that are laid out once and then filled, shown or
 * hidden by set, so the same row can be refreshed in place. The children draw the texts and icons,
 * while paintEvent draws the tint, the state layer, the dot and the focus ring. Whether the row is
 * clickable decides its focus policy, its cursor, its state layer and what happens to a press.
 */
#include "ui/lists/list_row.h"

#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QMouseEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

ListRow::ListRow(const ListRowOptions& options, QWidget* parent)
    : Pressable(parent), row_(rowIn(this, 12, {12, 6, 12, 6})), icon_(new IconView), end_(new IconView),
      title_(new ElidedLabel), detail_(new ElidedLabel({}, {.size = 12, .color = &UiColors::secondaryText})),
      value_(new ElidedLabel({}, {.color = &UiColors::secondaryText}))
{
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Fixed); // a button would insist on the width of its texts
    row_->addWidget(icon_);
    auto* texts = addColumn(row_, 0, 1);
    texts->addStretch(1);
    texts->addWidget(title_);
    texts->addWidget(detail_);
    texts->addStretch(1);
    row_->addWidget(value_);
    // Stays empty until addTrailing fills it, and holds the place between the value and the end
    // mark.
    trailing_ = addRow(row_, 4);
    row_->addWidget(end_);
    set(options);
}

void ListRow::set(const ListRowOptions& options)
{
    // paintEvent does not draw this text; the visible title is title_.
    setText(options.title);
    setAccessibleDescription(options.detail);
    dot_ = options.dot;
    icon_->setIcon(options.icon);
    // With a dot and no icon the empty view stays visible, because paintEvent centres the dot on
    // its geometry.
    icon_->setVisible(!options.icon.isEmpty() || dot_.isValid());
    title_->setLook({.lines = options.titleLines});
    title_->setText(options.title);
    detail_->setLook({.size = 12, .color = &UiColors::secondaryText, .lines = options.detailLines});
    detail_->setText(options.detail);
    detail_->setVisible(!options.detail.isEmpty());
    value_->setText(options.value);
    value_->setVisible(!options.value.isEmpty());
    end_->setIcon(options.isCurrent ? u"check"_s : u"chevron_right"_s);
    end_->setColor(options.isCurrent ? &UiColors::main : &UiColors::secondaryText);
    end_->setVisible(options.isCurrent || options.hasChevron);
    isClickable_ = options.isClickable;
    isChosen_ = options.isChosen;
    setFocusPolicy(isClickable_ ? Qt::StrongFocus : Qt::NoFocus);
    setCursor(isClickable_ && isEnabled() ? Qt::PointingHandCursor : Qt::ArrowCursor);
    update();
}

QSize ListRow::minimumSizeHint() const
{
    constexpr int leastHeight = 48;
    // The width of 0 leaves the inherited width as it is; only the height is raised.
    return Pressable::minimumSizeHint().expandedTo({0, leastHeight});
}

void ListRow::addLeading(QWidget* picture)
{
    // Always at the front, so a second picture would stand before the first.
    row_->insertWidget(0, picture);
}

void ListRow::addTrailing(QWidget* control)
{
    trailing_->addWidget(control);
}

void ListRow::mousePressEvent(QMouseEvent* event)
{
    // An ignored press goes on to the parent widget.
    if (isClickable_)
        Pressable::mousePressEvent(event);
    else
        event->ignore();
}

void ListRow::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    // The tint comes first, so that the state layer lies over it and a chosen row still reacts
    // visibly.
    if (isChosen_)
        drawBox(painter, rect(), 6, faded(colorsOf(this).main, choiceShare));
    if (isClickable_)
        drawBox(painter, rect(), 6, stateLayer(colorsOf(this).text));
    if (dot_.isValid()) {
        constexpr int size = 10;
        QRectF dot(0, 0, size, size);
        dot.moveCenter(QRectF(icon_->geometry()).center());
        drawBox(painter, dot, size / 2.0, isEnabled() ? dot_ : faded(dot_, disabledShare));
    }
    if (showsFocus())
        drawFocusRing(painter, rect(), 6, colorsOf(this));
}
