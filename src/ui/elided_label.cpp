#include "ui/elided_label.h"

#include "ui/hint.h"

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
    lines_.width = naturalWidth_ = -1;
    setWordWrap(look.lines != 1); // gives the layout a height that depends on the width
    updateGeometry();
    update();
}

void ElidedLabel::setColor(QColor UiColors::* color)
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
    return linesFor(textWidth(width())).isCut;
}

int ElidedLabel::linePitch() const
{
    return look_.size + (look_.size < 14 ? 4 : 6);
}

int ElidedLabel::textWidth(int width) const
{
    const QMargins margins = contentsMargins();
    return std::max(0, width - margins.left() - margins.right());
}

QString ElidedLabel::plainText() const
{
    QString text = this->text();
    return text.replace(u'\n', look_.lines == 1 ? QChar(u' ') : QChar(QChar::LineSeparator));
}

int ElidedLabel::naturalWidth() const
{
    if (naturalWidth_ < 0 || measuredText_ != text()) {
        measuredText_ = text();
        qreal widest = 0;
        for (const QString& line : plainText().split(QChar(QChar::LineSeparator)))
            widest = std::max(widest, QFontMetricsF(font()).horizontalAdvance(line));
        naturalWidth_ = int(std::ceil(widest));
    }
    return naturalWidth_;
}

const ElidedLabel::Lines& ElidedLabel::linesFor(int width) const
{
    if (lines_.width != width || lines_.text != text())
        breakLines(width);
    return lines_;
}

void ElidedLabel::breakLines(int width) const
{
    const auto layOut = [&](const QString& text) {
        lines_.layout.setText(text);
        lines_.layout.setFont(font());
        QTextOption option;
        option.setWrapMode(look_.lines == 1 ? QTextOption::NoWrap : QTextOption::WrapAtWordBoundaryOrAnywhere);
        lines_.layout.setTextOption(option);
        lines_.layout.setCacheEnabled(true);
        lines_.layout.beginLayout();
        lines_.count = 0;
        for (QTextLine line = lines_.layout.createLine(); line.isValid(); line = lines_.layout.createLine()) {
            line.setLineWidth(std::max(width, 1));
            const qreal rest = std::max(0.0, width - line.naturalTextWidth());
            const qreal x = look_.alignment & Qt::AlignRight ? rest : look_.alignment & Qt::AlignHCenter ? rest / 2 : 0;
            const qreal slack = linePitch() - line.height();
            line.setPosition({x, std::round(lines_.count * linePitch() + slack / 2)});
            ++lines_.count;
        }
        lines_.layout.endLayout();
    };

    const QString whole = plainText();
    lines_.width = width;
    lines_.text = text();
    layOut(whole);
    const int most = look_.lines;
    lines_.isCut = most && (lines_.count > most || (most == 1 && naturalWidth() > width));
    if (!lines_.isCut)
        return;
    const int start = lines_.layout.lineAt(most - 1).textStart();
    QString rest = whole.mid(start);
    rest.replace(QChar(QChar::LineSeparator), u' ');
    QString end = QFontMetricsF(font()).elidedText(rest, Qt::ElideRight, width);
    if (end == rest) // the last line fits, but others follow it
        end += u'…';
    layOut(start ? whole.left(start) + QChar(QChar::LineSeparator) + end : end);
}

int ElidedLabel::heightForWidth(int width) const
{
    const QMargins margins = contentsMargins();
    const int count = look_.lines == 1 ? 1 : std::max(1, linesFor(textWidth(width)).count);
    return count * linePitch() + margins.top() + margins.bottom();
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
        linePitch() + margins.top() + margins.bottom()};
}

bool ElidedLabel::event(QEvent* event)
{
    if (event->type() == QEvent::FontChange)
        lines_.width = naturalWidth_ = -1;
    if (event->type() == QEvent::ToolTip && hintOf(this).isEmpty() && isCut()) {
        showHint(this, rect(), text());
        return true;
    }
    return QLabel::event(event);
}

void ElidedLabel::paintEvent(QPaintEvent* /*event*/)
{
    const QRect place = contentsRect();
    const Lines& lines = linesFor(place.width());
    const UiColors& colors = colorsOf(this);
    const QColor ink = color_.isValid() ? color_ : colors.*look_.color;
    QPainter painter(this);
    painter.setPen(isEnabled() ? ink : mixed(colors.surface, ink, 0.38));
    const int height = std::min(lines.count, look_.lines ? look_.lines : lines.count) * linePitch();
    const int top = look_.alignment & Qt::AlignTop ? 0 : std::max(0, (place.height() - height) / 2);
    lines.layout.draw(&painter, place.topLeft() + QPointF(0, top));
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
