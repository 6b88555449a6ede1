#include "ui/controls/floating_button.h"

#include "ui/overlays/hint.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"
#include "ui/theme/shadow.h"

#include <QEvent>
#include <QPainter>

#include <cmath>

static constexpr int boxHeight = 52, sidePadding = 18, pictogramSize = 22, textGap = 10, toEdge = 20;
static constexpr int shadowWidth = 12; // around the box

FloatingButton::FloatingButton(QWidget* page, const QString& icon, const QString& text) : Pressable(page), icon_(icon)
{
    setFont(textFont(15, Weight::medium));
    setText(text);
    page->installEventFilter(this);
    place();
}

void FloatingButton::setLong(bool isLong)
{
    isLong_ = isLong;
    setHint(this, isLong ? QString() : text());
    place();
    update();
}

QSize FloatingButton::sizeHint() const
{
    const int text = int(std::ceil(QFontMetricsF(font()).horizontalAdvance(this->text())));
    const int width = isLong_ ? text + pictogramSize + textGap + 2 * sidePadding : boxHeight;
    return {width + 2 * shadowWidth, boxHeight + 2 * shadowWidth};
}

void FloatingButton::place()
{
    const QSize size = sizeHint(), page = parentWidget()->size();
    setGeometry({QPoint(page.width() - toEdge + shadowWidth - size.width(),
                     page.height() - toEdge + shadowWidth - size.height()),
        size});
    raise();
}

bool FloatingButton::eventFilter(QObject* /*page*/, QEvent* event)
{
    if (event->type() == QEvent::Resize || event->type() == QEvent::ChildAdded)
        place(); // and above what was added
    return false;
}

void FloatingButton::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QRect box = rect().adjusted(shadowWidth, shadowWidth, -shadowWidth, -shadowWidth);
    constexpr int radius = 16;
    QPainter painter(this);
    const QColor ink = isEnabled() ? colors.onMain : faded(colors.text, disabledShare);
    if (isEnabled())
        drawShadow(painter, box, radius, shadowWidth, 3, 0.25);
    drawBox(painter, box, radius, isEnabled() ? colors.main : mixed(colors.surface, colors.text, choiceShare));
    drawBox(painter, box, radius, stateLayer(colors.onMain, 2.5));
    const int left = box.left() + (isLong_ ? sidePadding : (boxHeight - pictogramSize) / 2);
    drawIcon(painter, QRectF(left, box.center().y() + 1 - pictogramSize / 2, pictogramSize, pictogramSize), icon_, ink);
    painter.setPen(ink);
    if (isLong_)
        drawLine(painter, QRectF(box).adjusted(sidePadding + pictogramSize + textGap, 0, -sidePadding, 0), text());
    if (showsFocus())
        drawFocusRing(painter, box, radius, colors);
}
