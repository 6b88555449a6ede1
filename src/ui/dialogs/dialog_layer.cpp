#include "ui/dialogs/dialog_layer.h"

#include "ui/theme/animate.h"
#include "ui/theme/painting.h"
#include "ui/theme/shadow.h"

#include <QPainter>

static constexpr int edge = 24; // stays free around a centred dialog
static constexpr qreal dimming = 0.38;

DialogLayer::DialogLayer(QWidget& opener, Dialog* dialog, DialogShape shape)
    : OverlayLayer(opener, dialog, Kind::modal), dialog_(dialog), shape_(shape)
{
    connect(dialog, &Dialog::heightChanged, this, [this] {
        if (isOpen())
            place();
    });
}

QRect DialogLayer::restingPlace()
{
    const int wanted = dialog_->options().width;
    switch (shape_) {
    case DialogShape::wholeWindow:
        return rect();
    case DialogShape::leftSheet:
        return {0, 0, std::min(wanted, width()), height()};
    case DialogShape::rightSheet: {
        const int width = std::min(wanted, this->width());
        return {this->width() - width, 0, width, height()};
    }
    case DialogShape::bottomSheet: {
        const int most = height() * dialog_->options().sheetShare / 100;
        const int height = dialog_->options().isTall ? most : std::min(most, dialog_->heightFor(width()));
        return {0, this->height() - height, width(), height};
    }
    case DialogShape::centred:
        break;
    }
    return centredPlace();
}

QRect DialogLayer::centredPlace()
{
    if (const int share = dialog_->options().windowShare) {
        constexpr QSize enough(960, 560); // a small window gives all that it has: what is drawn here has to be read
        const QSize size = (this->size() * share / 100).expandedTo(enough).boundedTo(this->size() - QSize(16, 16));
        return {QPoint((width() - size.width()) / 2, (height() - size.height()) / 2), size};
    }
    const int width = std::min(dialog_->options().width, this->width() - 2 * edge);
    const int most = height() - 2 * edge;
    const int tallest = dialog_->options().mostHeight ? std::min(most, dialog_->options().mostHeight) : most;
    const int bodyShare = dialog_->options().bodyShare;
    const int mostBody = bodyShare ? this->height() * bodyShare / 100 : most;
    const int height = dialog_->options().isTall ? tallest : std::min(tallest, dialog_->heightFor(width, mostBody));
    QRect place((this->width() - width) / 2, (this->height() - height) / 2, width, height);
    // A line more or less, as an error, must not move what is being filled in.
    constexpr int littleMore = 100;
    const QRect asBefore(place.left(), centred_.top(), width, height);
    if (std::exchange(centredIn_, size()) == size() && std::abs(centred_.height() - height) < littleMore
        && asBefore.bottom() < this->height() - edge)
        place = asBefore;
    return centred_ = place;
}

void DialogLayer::place()
{
    QRect place = restingPlace();
    if (shape_ == DialogShape::rightSheet)
        place.translate(qRound(place.width() * (1 - shown_)), 0);
    else if (shape_ == DialogShape::leftSheet)
        place.translate(-qRound(place.width() * (1 - shown_)), 0);
    else if (shape_ == DialogShape::bottomSheet)
        place.translate(0, qRound(place.height() * (1 - shown_)));
    dialog_->setGeometry(place);
    update();
}

void DialogLayer::showEvent(QShowEvent* event)
{
    OverlayLayer::showEvent(event);
    const bool isSheet = shape_ != DialogShape::centred && shape_ != DialogShape::wholeWindow;
    animate(this, isSheet ? 180 : 120, [this](qreal share) {
        shown_ = share;
        place();
    });
}

void DialogLayer::paintBehind(QPainter& painter)
{
    painter.fillRect(rect(), faded(Qt::black, dimming * shown_));
    const QRectF box = dialog_->geometry();
    const QColor surface = colors().surface;
    if (shape_ == DialogShape::wholeWindow)
        return painter.fillRect(box, surface);
    drawShadow(painter, box, 12, 40, 12, 0.3);
    if (shape_ == DialogShape::centred)
        return drawBox(painter, box, 12, surface, colors().isDark ? colors().outline : QColor());
    painter.fillRect(box, surface);
}

void DialogLayer::dismiss()
{
    if (dialog_->mayClose())
        dialog_->leave();
}

void DialogLayer::pressedOutside()
{
    if (dialog_->options().closesOutside && !dialog_->hasUnsavedWork())
        dismiss();
}
