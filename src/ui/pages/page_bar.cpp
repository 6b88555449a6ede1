#include "ui/pages/page_bar.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/navigation.h"
#include "ui/platform/announce.h"
#include "ui/theme/theme.h"

#include <QEvent>
#include <QPainter>
#include <QShowEvent>

PageBar::PageBar(const QString& title, QWidget* parent)
    : QWidget(parent), title_(new ElidedLabel(title, {.size = 22, .weight = Weight::medium})), row_(rowIn(this, 8))
{
    constexpr int height = 56;
    setFixedHeight(height);
    row_->setContentsMargins(24, 0, 16, 0);
    row_->addWidget(title_);
    beside_ = addRow(row_, 8, 1);
    beside_->setContentsMargins(16, 0, 0, 0);
    row_->addStretch(0);
    actions_ = addRow(row_, 8);
}

void PageBar::setTitle(const QString& title)
{
    if (title == title_->text())
        return;
    title_->setText(title);
    if (!isVisible())
        return;
    namePage();
    announce(title, this);
}

// A page that opens has the focus, so its name is the first that a reader says.
void PageBar::namePage()
{
    for (QWidget* outer = parentWidget(); outer; outer = outer->parentWidget())
        if (qobject_cast<Page*>(outer))
            return outer->setAccessibleName(title_->text());
}

void PageBar::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    namePage();
}

void PageBar::setLeading(QWidget* control)
{
    delete std::exchange(leading_, control);
    if (control)
        row_->insertWidget(0, control);
    placeTitle();
}

// Without a control before it the title stands above the content; the menu button of the sections comes and goes.
void PageBar::placeTitle()
{
    const bool isFirst = !leading_ || leading_->isHidden();
    row_->setContentsMargins(isFirst ? 24 : 8, 0, 16, 0);
}

void PageBar::addBeside(QWidget* control, int mostWidth)
{
    const bool isField = control->sizePolicy().expandingDirections() & Qt::Horizontal;
    if (isField)
        control->setMaximumWidth(mostWidth);
    else
        beside_->setContentsMargins(0, 0, 0, 0); // it belongs to the title
    beside_->addWidget(control, isField ? 1 : 0, Qt::AlignVCenter);
}

void PageBar::addAction(QWidget* control)
{
    actions_->addWidget(control);
}

const UiColors& PageBar::colors() const
{
    const UiColors& outside = colorsOf(parentWidget());
    colors_ = outside;
    colors_.surface = outside.bar;
    colors_.text = outside.onBar;
    colors_.secondaryText = mixed(outside.bar, outside.onBar, 0.75);
    if (contrastOf(outside.main, outside.bar) < 3) { // a coloured bar
        colors_.main = outside.onBar;
        colors_.onMain = outside.bar;
        colors_.accent = outside.onBar;
        colors_.outline = colors_.fieldOutline = mixed(outside.bar, outside.onBar, 0.4);
        colors_.field = mixed(outside.bar, outside.onBar, 0.08);
    }
    return colors_;
}

void PageBar::adoptColors()
{
    setPalette(paletteOf(colors())); // for Qt's own parts: typed text, placeholders, cursors
}

bool PageBar::event(QEvent* event)
{
    // With a palette of its own the bar does not hear when the theme changes; what lies around it does.
    if (event->type() == QEvent::ParentAboutToChange && parentWidget())
        parentWidget()->removeEventFilter(this);
    if (event->type() == QEvent::ParentChange && parentWidget()) {
        parentWidget()->installEventFilter(this);
        adoptColors();
    }
    if (event->type() == QEvent::LayoutRequest)
        placeTitle();
    return QWidget::event(event);
}

bool PageBar::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::PaletteChange)
        adoptColors();
    return QWidget::eventFilter(watched, event);
}

void PageBar::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& outside = colorsOf(parentWidget());
    QPainter painter(this);
    painter.fillRect(rect(), outside.bar);
    painter.fillRect(0, height() - 1, width(), 1, outside.barLine);
}
