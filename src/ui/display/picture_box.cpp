#include "ui/display/picture_box.h"

#include "ui/display/pictures.h"
#include "ui/display/text_lines.h"
#include "ui/theme/colors.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QCryptographicHash>
#include <QPainter>

PictureBox::PictureBox(PictureBoxOptions options, QWidget* parent) : QWidget(parent), options_(options), spinner_(this)
{
    setMinimumSize(64, 64);
}

void PictureBox::set(const PictureBoxContent& content)
{
    if (content == content_)
        return;
    if (content.picture != content_.picture) {
        bytes_ = bytesOfDataUrl(content.picture);
        key_ = QString::fromLatin1(QCryptographicHash::hash(bytes_, QCryptographicHash::Sha1).toHex());
    }
    content_ = content;
    spinner_.setActive(content.isLoading);
    setAccessibleName(content.title);
    update();
}

void PictureBox::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    const int inset = options_.padding;
    const QSize room = size() - QSize(2 * inset, 2 * inset);
    const QPixmap picture =
        content_.isLoading ? QPixmap() : decodedPicture(bytes_, key_, room, false, devicePixelRatioF());
    // Sections are drawn in dark lines: they need a light sheet.
    const QColor sheet = colors.isDark ? QColor(0xD0, 0xC8, 0xBC) : QColor(Qt::white);
    drawBox(painter, rect(), options_.radius, picture.isNull() ? colors.page : sheet, colors.outline);
    if (content_.isLoading) {
        QRectF ring(0, 0, 20, 20);
        ring.moveCenter(QRectF(rect()).center());
        spinner_.draw(painter, ring, colors.accent);
    } else if (picture.isNull()) {
        drawWords(painter);
    } else {
        QRectF place({}, picture.deviceIndependentSize());
        place.moveCenter(QRectF(rect()).center());
        painter.drawPixmap(place.topLeft(), picture);
    }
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
    const int titleHeight = content_.title.isEmpty() ? 0 : gap + title.height();
    const int textHeight = isAlone ? 0 : gap / 2 + text.height();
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
