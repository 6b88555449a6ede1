/*
 * Paints a card with a picture, a ring or an icon with words. New content only stores bytes and
 * asks for a paint; the paint event starts the decoding, because the size is known there, and the
 * end of a decoding asks for the next paint. The circle comes to rest when pixels_ equals the room
 * in device pixels. So a new size or screen scale needs no handler of its own.
 */
#include "ui/display/picture_box.h"

#include "core/busy.h"
#include "ui/display/pictures.h"
#include "ui/display/text_lines.h"
#include "ui/theme/colors.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

PictureBox::PictureBox(PictureBoxOptions options, QWidget* parent)
    : Card({.padding = 0, .radius = options.radius}, parent), options_(options), spinner_(this)
{
    setMinimumSize(64, 64);
}

void PictureBox::set(const PictureBoxContent& content)
{
    if (content == content_)
        return;
    // A change of words or loading state alone keeps the decoded picture. The invalid size in
    // pixels_ equals no real room, which makes the next paint decode the new bytes.
    if (content.picture != content_.picture) {
        bytes_ = bytesOfDataUrl(content.picture);
        key_ = pictureKey(bytes_);
        picture_ = {};
        pixels_ = {};
    }
    content_ = content;
    // A decoding of the previous picture may still be running, and the ring goes on for it.
    spinner_.setActive(content.isLoading || isDecoding_);
    setAccessibleName(hasPicture() ? QString() : content.title);
    update();
}

// One at a time: the paint that follows sees whether the size still fits.
Task<> PictureBox::decode(QSize room)
{
    const QSize pixels = room * devicePixelRatioF();
    if (isDecoding_ || pixels == pixels_ || room.isEmpty())
        co_return;
    isDecoding_ = true;
    spinner_.setActive(true);
    const BusyGuard decoding(this, [this] {
        isDecoding_ = false;
        spinner_.setActive(content_.isLoading);
        update();
    });
    // The content can change during the wait. A result whose key is no longer current is dropped,
    // and the update() above leads to a paint that starts on the new bytes.
    const QString key = key_;
    const QPixmap picture = co_await decodePicture(bytes_, key, room, devicePixelRatioF());
    if (key != key_)
        co_return;
    picture_ = picture;
    // This is the size asked for before the wait, not the present one: if the widget was resized
    // meanwhile, the next paint finds a difference and decodes again.
    pixels_ = pixels;
    if (picture.isNull()) {
        // Without bytes hasPicture() is false, so the words take the place of the picture and no
        // paint tries to decode it again.
        bytes_.clear();
        emit unreadable();
    }
}

void PictureBox::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    const QSize room = size() - QSize(2 * options_.padding, 2 * options_.padding);
    if (hasPicture() && !content_.isLoading)
        decode(room);
    QPainter painter(this);
    const bool hasSheet = hasPicture() && !content_.isLoading;
    drawBox(painter, rect(), options_.radius, hasSheet ? pictureSheet(colors) : colors.page, colors.outline);
    if (spinner_.isActive() && picture_.isNull()) {
        QRectF ring(0, 0, 20, 20);
        ring.moveCenter(QRectF(rect()).center());
        spinner_.draw(painter, ring, colors.accent);
    } else if (hasSheet) {
        drawPicture(painter, room);
    } else {
        drawWords(painter);
    }
    if (isClickable())
        drawBox(painter, rect(), options_.radius, stateLayer(Qt::black));
    if (showsFocus())
        drawFocusRing(painter, rect(), options_.radius, colors);
}

void PictureBox::drawPicture(QPainter& painter, QSize room) const
{
    // A picture made for this very room is drawn pixel for pixel. One made for another room is
    // stretched into this one, with its proportions.
    const bool isExact = room * devicePixelRatioF() == pixels_;
    const QSizeF size = picture_.deviceIndependentSize();
    QRectF place({}, isExact ? size : size.scaled(room, Qt::KeepAspectRatio));
    place.moveCenter(QRectF(rect()).center());
    if (isExact)
        return painter.drawPixmap(place.topLeft(), picture_);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(place, picture_, picture_.rect());
}

void PictureBox::drawWords(QPainter& painter) const
{
    constexpr int gap = 8, side = 10;
    const UiColors& colors = colorsOf(this);
    const int width = this->width() - 2 * side;
    TextLines title, text;
    const bool isAlone = content_.text.isEmpty();
    title.layOut(content_.title, textFont(options_.textSize, isAlone ? Weight::normal : Weight::medium), width, 4,
        Qt::AlignHCenter);
    text.layOut(content_.text, textFont(options_.textSize), width, 4, Qt::AlignHCenter);
    // Each height includes the gap above its text, so 0 means both no room and nothing to draw.
    const int titleHeight = content_.title.isEmpty() ? 0 : gap + title.height();
    const int textHeight = isAlone ? 0 : gap / 2 + text.height();
    // Centres icon and words as one block. In a height of 120 with an icon of 18 and a title 14
    // high, the block is 18 + 22 = 40, the icon starts at 40 and the title at 66.
    qreal top = std::round((height() - options_.iconSize - titleHeight - textHeight) / 2.0);
    const qreal left = (this->width() - options_.iconSize) / 2.0;
    drawIcon(painter, QRectF(left, top, options_.iconSize, options_.iconSize), content_.icon, colors.secondaryText);
    top += options_.iconSize;
    painter.setPen(colors.secondaryText);
    if (titleHeight)
        title.draw(painter, QPointF(side, top + gap));
    if (textHeight)
        text.draw(painter, QPointF(side, top + titleHeight + gap / 2));
}
