#include "orders/page/order_page_area.h"

#include "ui/layouts.h"

#include <QApplication>
#include <QEvent>
#include <QScrollBar>
#include <QVBoxLayout>

OrderPageArea::OrderPageArea(QWidget* head, QWidget* positions, QWidget* foot, QWidget* parent)
    : QScrollArea(parent), head_(head), positions_(positions), foot_(foot)
{
    setFrameShape(NoFrame);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    setFocusPolicy(Qt::NoFocus);
    auto* canvas = new QWidget;
    QVBoxLayout* column = columnIn(canvas, 0);
    column->addWidget(head_);
    column->addWidget(positions_, 1);
    column->addWidget(foot_);
    canvas->installEventFilter(this);
    setWidget(canvas);
    canvas->setAutoFillBackground(false);
    viewport()->setAutoFillBackground(false); // the page behind it gives the colour
    connect(qApp, &QApplication::focusChanged, this, [this](QWidget*, QWidget* now) {
        if (isLow_ && now && widget()->isAncestorOf(now))
            ensureWidgetVisible(now, 0, 8);
    });
}

OrderPageArea::~OrderPageArea()
{
    disconnect(qApp, nullptr, this, nullptr); // the focus leaves its parts while they go
}

void OrderPageArea::showPositions()
{
    verticalScrollBar()->setValue(positions_->y());
}

void OrderPageArea::resizeEvent(QResizeEvent* event)
{
    QScrollArea::resizeEvent(event);
    arrange();
}

bool OrderPageArea::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == widget() && event->type() == QEvent::LayoutRequest) // one of the parts has another height now
        arrange();
    return QScrollArea::eventFilter(watched, event);
}

void OrderPageArea::arrange()
{
    constexpr int leastRoom = 280; // the heads and one and a half positions
    const QSize page = viewport()->size();
    const auto heightOf = [&page](const QWidget* part) {
        return part->isHidden()         ? 0
            : part->hasHeightForWidth() ? part->heightForWidth(page.width())
                                        : part->sizeHint().height();
    };
    const int above = heightOf(head_), below = heightOf(foot_);
    const int room = page.height() - above - below;
    isLow_ = room < std::min(leastRoom, page.height());
    positions_->setMinimumHeight(isLow_ ? page.height() : 0);
    widget()->resize(page.width(), isLow_ ? above + page.height() + below : page.height());
}
