#include "ui/display/elided_label.h"

#include "ui/overlays/hint.h"
#include "ui/theme/painting.h"

#include <QEvent>
#include <QPainter>

#include <cmath>

ElidedLabel::ElidedLabel(const QString& text, const TextLook& look, QWidget* parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
    setLook(look);
    setText(text);
}

void ElidedLabel::setLook(const TextLook& look)
{
    look_ = look;
    setFont(textFont(look.size, look.weight));
    brokenWidth_ = naturalWidth_ = -1;
    setWordWrap(look.lines != 1); // gives the layout a height that depends on the width
    updateGeometry();
    update();
}

void ElidedLabel::setColor(QColor UiColors::*color)
{
    color_ = QColor();
    look_.color = color;
    update();
}

void ElidedLabel::setColor(const QColor& color)
{
    color_ = color;
    update();
}

bool ElidedLabel::isCut() const
{
    return linesFor(textWidth(width())).isCut();
}

int ElidedLabel::textWidth(int width) const
{
    const QMargins margins = contentsMargins();
    return std::max(0, width - margins.left() - margins.right());
}

int ElidedLabel::naturalWidth() const
{
    if (naturalWidth_ < 0 || measuredText_ != text()) {
        measuredText_ = text();
        naturalWidth_ = int(std::ceil(linesFor(QWIDGETSIZE_MAX).width()));
    }
    return naturalWidth_;
}

const TextLines& ElidedLabel::linesFor(int width) const
{
    // Wherever the whole text fits, the lines made for measuring it serve: shaping texts is what costs most.
    constexpr int whole = QWIDGETSIZE_MAX;
    if (width < whole && look_.alignment & Qt::AlignLeft && width >= naturalWidth())
        width = whole;
    if (brokenWidth_ != width || brokenText_ != text()) {
        brokenWidth_ = width;
        brokenText_ = text();
        lines_.layOut(brokenText_, font(), width, look_.lines, look_.alignment);
    }
    return lines_;
}

int ElidedLabel::heightForWidth(int width) const
{
    const QMargins margins = contentsMargins();
    const int text = look_.lines == 1 ? linePitch(look_.size) : linesFor(textWidth(width)).height();
    return text + margins.top() + margins.bottom();
}

QSize ElidedLabel::sizeHint() const
{
    constexpr int comfortable = 480; // a text that may wrap does not ask for more
    const QMargins margins = contentsMargins();
    const int text = look_.lines == 1 ? naturalWidth() : std::min(naturalWidth(), comfortable);
    const int width = text + margins.left() + margins.right();
    return {width, heightForWidth(width)};
}

QSize ElidedLabel::minimumSizeHint() const
{
    constexpr int least = 24;
    const QMargins margins = contentsMargins();
    return {std::min(naturalWidth(), least) + margins.left() + margins.right(),
        linePitch(look_.size) + margins.top() + margins.bottom()};
}

bool ElidedLabel::event(QEvent* event)
{
    if (event->type() == QEvent::FontChange)
        brokenWidth_ = naturalWidth_ = -1;
    if (event->type() == QEvent::ToolTip && hintOf(this).isEmpty() && isCut()) {
        showHint(this, rect(), text());
        return true;
    }
    return QLabel::event(event);
}

QPointF ElidedLabel::textPlace() const
{
    const QRect place = contentsRect();
    const int rest = std::max(0, place.height() - linesFor(place.width()).height());
    return place.topLeft() + QPointF(0, look_.alignment & Qt::AlignTop ? 0 : rest / 2);
}

qsizetype ElidedLabel::letterAt(const QPointF& point) const
{
    return linesFor(contentsRect().width()).letterAt(point - textPlace());
}

void ElidedLabel::choose(TextRange letters)
{
    chosen_ = letters;
    update();
}

void ElidedLabel::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QColor ink = color_.isValid() ? legible(color_, colors) : colors.*look_.color;
    QPainter painter(this);
    painter.setPen(isEnabled() ? ink : mixed(colors.surface, ink, 0.38));
    linesFor(contentsRect().width()).draw(painter, textPlace(), chosen_, faded(colors.main, 0.3));
}

ElidedLabel* headingLabel(const QString& text)
{
    return new ElidedLabel(text, {.size = 16, .weight = Weight::bold});
}

ElidedLabel* paragraphLabel(const QString& text)
{
    return new ElidedLabel(text, {.lines = 0});
}

ElidedLabel* noteLabel(const QString& text)
{
    return new ElidedLabel(text, {.size = 12, .color = &UiColors::secondaryText, .lines = 0});
}
