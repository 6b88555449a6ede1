#include "ui/controls/icon_button.h"

#include "ui/overlays/hint.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

IconButton::IconButton(IconButtonOptions options, QWidget* parent)
    : Pressable(parent), options_(std::move(options)), spinner_(this)
{
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    setHint(options_.hint);
}

void IconButton::setIcon(const QString& icon)
{
    if (std::exchange(options_.icon, icon) != icon)
        update();
}

void IconButton::setHint(const QString& hint)
{
    options_.hint = hint;
    ::setHint(this, hint);
    setAccessibleName(hint);
}

void IconButton::setColor(QColor UiColors::*color)
{
    role_ = color;
    color_ = QColor();
    update();
}

void IconButton::setColor(const QColor& color)
{
    color_ = color;
    update();
}

void IconButton::setBusy(bool isBusy)
{
    spinner_.setActive(isBusy);
    update();
}

QSize IconButton::sizeHint() const
{
    return {options_.width ? options_.width : options_.size, options_.size};
}

void IconButton::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const bool isRound = options_.isRound || options_.kind == IconButtonKind::plain;
    const qreal radius = isRound ? options_.size / 2.0 : 8;
    const bool isFilled = options_.kind == IconButtonKind::filled;
    QColor filling, edge, ink = options_.kind == IconButtonKind::plain ? colors.secondaryText : colors.main;
    if (isFilled) {
        filling = colors.main;
        ink = colors.onMain;
    } else if (options_.kind == IconButtonKind::tonal) {
        filling = faded(colors.main, choiceShare);
    } else if (options_.kind == IconButtonKind::outlined) {
        edge = mixed(colors.outline, colors.text, 0.12);
    }
    if (color_.isValid())
        ink = color_;
    else if (role_)
        ink = colors.*role_;
    if (!isEnabled()) {
        ink = faded(colors.text, disabledShare);
        filling = filling.isValid() ? faded(colors.text, pressShare) : filling;
    }

    QPainter painter(this);
    drawBox(painter, rect(), radius, filling, edge);
    drawBox(painter, rect(), radius, stateLayer(ink, isFilled ? 2.5 : 1.5));
    const int size = options_.iconSize;
    const QRectF place((width() - size) / 2, (height() - size) / 2, size, size);
    if (spinner_.isShown())
        spinner_.draw(painter, place.adjusted(1, 1, -1, -1), ink);
    else
        drawIcon(painter, place, options_.icon, ink);
    if (showsFocus())
        drawFocusRing(painter, rect(), radius, colors);
}
