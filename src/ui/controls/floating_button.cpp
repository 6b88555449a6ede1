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

static constexpr int boxHeight = 52, padding = 18, pictogram = 22, gap = 10, toEdge = 20;
static constexpr int shadow = 12; // around the box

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
    const int width = isLong_ ? text + pictogram + gap + 2 * padding : boxHeight;
    return {width + 2 * shadow, boxHeight + 2 * shadow};
}

void FloatingButton::place()
{
    const QSize size = sizeHint(), page = parentWidget()->size();
    setGeometry(
        {QPoint(page.width() - toEdge + shadow - size.width(), page.height() - toEdge + shadow - size.height()), size});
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
    const QRect box = rect().adjusted(shadow, shadow, -shadow, -shadow);
    constexpr int radius = 16;
    QPainter painter(this);
    drawShadow(painter, box, radius, shadow, 3, 0.25);
    drawBox(painter, box, radius, colors.main);
    drawBox(painter, box, radius, stateLayer(colors.onMain, 2.5));
    const int left = box.left() + (isLong_ ? padding : (boxHeight - pictogram) / 2);
    drawIcon(painter, QRectF(left, box.center().y() + 1 - pictogram / 2, pictogram, pictogram), icon_, colors.onMain);
    painter.setPen(colors.onMain);
    if (isLong_)
        drawLine(painter, QRectF(box).adjusted(padding + pictogram + gap, 0, -padding, 0), text());
    if (showsFocus())
        drawFocusRing(painter, box, radius, colors);
}
