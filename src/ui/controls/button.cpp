/*
 * Draws a button with text, icons and a busy state, in the colours of its kind. setBusy() starts
 * the spinner, which blocks presses through takesPresses(); the spinner's shownChanged then swaps
 * the text by way of showText(). look() picks the colours and paintEvent() puts box, state layer,
 * content and focus ring on top of each other. Size and drawing share widthFor(), so the room
 * asked for and the room used agree.
 */
#include "ui/controls/button.h"

#include "ui/dialogs/toast.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QFontMetricsF>
#include <QPainter>

#include <cmath>

static constexpr int pictogram = 18, gap = 8;

static int paddingOf(ButtonKind kind)
{
    return kind == ButtonKind::text || kind == ButtonKind::destructiveText ? 12 : 16;
}

Button::Button(ButtonOptions options, QWidget* parent) : Pressable(parent), options_(std::move(options)), spinner_(this)
{
    setFont(textFont(options_.height < 36 ? 13 : 14, Weight::medium));
    setSizePolicy(options_.isWide ? QSizePolicy::Expanding : QSizePolicy::Fixed, QSizePolicy::Fixed);
    // Busy and shown are two states of the spinner: presses stop as soon as it is active, while
    // text and ring follow isShown().
    connect(&spinner_, &Spinner::shownChanged, this, &Button::showText);
    connect(this, &Button::clicked, this, [this] { letFailuresGo(*this); });
    showText();
}

void Button::setText(const QString& text)
{
    options_.text = text;
    showText();
}

void Button::setIcon(const QString& icon)
{
    if (std::exchange(options_.icon, icon) == icon)
        return;
    updateGeometry();
    update();
}

void Button::setKind(ButtonKind kind)
{
    if (std::exchange(options_.kind, kind) == kind)
        return;
    // Padding depends on the kind, so the width may change along with the colours.
    updateGeometry();
    update();
}

void Button::setBusy(bool isBusy)
{
    if (isBusy == this->isBusy())
        return;
    spinner_.setActive(isBusy);
    setCursor(isBusy ? Qt::ArrowCursor : Qt::PointingHandCursor);
    update();
}

void Button::showText()
{
    // options_.text keeps the resting text while the base class holds the one on show, so the
    // resting text comes back when the spinner goes.
    const bool isOther = spinner_.isShown() && !options_.busyText.isEmpty();
    Pressable::setText(isOther ? options_.busyText : options_.text);
    updateGeometry();
}

// Rounds the text up to whole pixels so that it is not cut. A tonal button with a leading icon and
// a text of 70.2 needs 71 + 26 + 32 = 129.
int Button::widthFor(const QString& text, bool hasIcon) const
{
    const int icons = (hasIcon ? pictogram + gap : 0) + (options_.iconAfter.isEmpty() ? 0 : pictogram + gap);
    return int(std::ceil(QFontMetricsF(font()).horizontalAdvance(text))) + icons + 2 * paddingOf(options_.kind);
}

QSize Button::sizeHint() const
{
    // Wide enough for both texts, so that nothing moves when the work begins.
    const int resting = widthFor(options_.text, !options_.icon.isEmpty());
    // Reckons with an icon even if the button has none, because the ring stands before the busy
    // text.
    const int busy = options_.busyText.isEmpty() ? 0 : widthFor(options_.busyText, true);
    return {std::max(resting, busy), options_.height};
}

struct Button::Look {
    QColor filling, edge, text;
};

Button::Look Button::look() const
{
    const UiColors& colors = colorsOf(this);
    Look look;
    switch (options_.kind) {
    case ButtonKind::filled:
        look = {colors.main, {}, colors.onMain};
        break;
    case ButtonKind::tonal:
        look = {faded(colors.main, choiceShare), {}, colors.main};
        break;
    case ButtonKind::outlined:
        look = {{}, mixed(colors.outline, colors.text, 0.12), colors.main};
        break;
    case ButtonKind::text:
        look = {{}, {}, colors.main};
        break;
    case ButtonKind::destructive:
        look = {colors.error, {}, colors.onError};
        break;
    case ButtonKind::destructiveText:
        look = {{}, {}, colors.error};
        break;
    }
    // Overrides the colours of the kind. Kinds without a filling stay without one, and a button
    // that is both busy and disabled gets the busy text colour.
    if (!isEnabled() || isBusy()) {
        look.text = faded(colors.text, isBusy() ? 0.6 : disabledShare);
        if (look.filling.isValid())
            look.filling = faded(colors.text, choiceShare / 1.5);
    }
    return look;
}

void Button::paintEvent(QPaintEvent* /*event*/)
{
    constexpr int radius = 8;
    const Look look = this->look();
    const bool isFilled = options_.kind == ButtonKind::filled || options_.kind == ButtonKind::destructive;
    QPainter painter(this);
    drawBox(painter, rect(), radius, look.filling, look.edge);
    drawBox(painter, rect(), radius, stateLayer(look.text, isFilled ? 2.5 : 1));
    // With neither an icon nor a busy text, the ring takes the place of the text in the middle.
    // Otherwise drawContent() puts it where the leading icon stands.
    if (spinner_.isShown() && options_.icon.isEmpty() && options_.busyText.isEmpty())
        drawRing(painter, (width() - pictogram) / 2.0, look.text);
    else
        drawContent(painter, look.text);
    if (showsFocus())
        drawFocusRing(painter, rect(), radius, colorsOf(this));
}

void Button::drawRing(QPainter& painter, qreal left, const QColor& color)
{
    const QRectF place(std::round(left), (height() - pictogram) / 2.0, pictogram, pictogram);
    spinner_.draw(painter, place.adjusted(1, 1, -1, -1), color);
}

void Button::drawContent(QPainter& painter, const QColor& color)
{
    const bool hasIcon = spinner_.isShown() || !options_.icon.isEmpty();
    const QFontMetricsF metrics(font());
    // The width for an empty text is what padding and icons take up; the text has to manage with
    // the rest.
    const int aroundText = widthFor({}, hasIcon);
    const qreal textWidth = std::min(metrics.horizontalAdvance(text()), qreal(width() - aroundText));
    const int iconTop = (height() - pictogram) / 2;
    // Centres icons and text as one group: at a width of 200, with 58 around a text of 70, the
    // icon starts at 52 and the text at 78, which leaves 52 free at the right as well.
    qreal x = std::round((width() - aroundText - textWidth) / 2 + paddingOf(options_.kind));
    if (hasIcon) {
        if (spinner_.isShown())
            drawRing(painter, x, color);
        else
            drawIcon(painter, QRectF(x, iconTop, pictogram, pictogram), options_.icon, color);
        x += pictogram + gap;
    }
    painter.setPen(color);
    drawLine(painter, QRectF(x, 0, textWidth, height()), text());
    if (!options_.iconAfter.isEmpty())
        drawIcon(
            painter, QRectF(std::round(x + textWidth + gap), iconTop, pictogram, pictogram), options_.iconAfter, color);
}
