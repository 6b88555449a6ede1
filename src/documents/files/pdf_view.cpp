#include "documents/files/pdf_view.h"

#include "core/busy.h"
#include "documents/files/pdf_file.h"
#include "ui/theme/colors.h"

#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>
#include <QtConcurrentRun>

#include <array>
#include <cmath>

// A desk under the pages, so that white paper has an edge.
static QColor deskColor(const QWidget* view)
{
    const UiColors& colors = colorsOf(view);
    return mixed(colors.page, colors.text, 0.12);
}

static constexpr int pageGap = 16; // around the pages and between them
static constexpr std::array zoomSteps{0.25, 0.5, 0.75, 1.0, 1.25, 1.5, 2.0, 3.0};
static constexpr double largestFit = 1.25; // on a wide screen a whole width would show ten lines

PdfView::PdfView(const QByteArray& pdf, QWidget* parent)
    : QAbstractScrollArea(parent), file_(std::make_unique<PdfFile>(pdf))
{
    setFrameShape(QFrame::NoFrame);
    setFocusPolicy(Qt::StrongFocus);
    placePages();
}

PdfView::~PdfView()
{
    drawing_.waitForFinished(); // it reads the document
}

bool PdfView::isReadable() const
{
    return file_->isReadable();
}

bool PdfView::canZoomIn() const
{
    return zoom_ < zoomSteps.back();
}

bool PdfView::canZoomOut() const
{
    return zoom_ > zoomSteps.front();
}

void PdfView::placePages()
{
    const double pixelsPerPoint = zoom_ * 96 / 72;
    double width = 0, bottom = pageGap;
    places_ = {};
    for (const QSizeF& size : file_->pageSizes()) {
        places_ << QRectF({0, bottom}, size * pixelsPerPoint);
        width = std::max(width, places_.last().width());
        bottom += places_.last().height() + pageGap;
    }
    const double wholeWidth = std::max<double>(width + 2 * pageGap, viewport()->width());
    for (QRectF& place : places_)
        place.moveLeft((wholeWidth - place.width()) / 2);
    const QSize sight = viewport()->size();
    horizontalScrollBar()->setRange(0, int(std::ceil(wholeWidth)) - sight.width());
    horizontalScrollBar()->setPageStep(sight.width());
    verticalScrollBar()->setRange(0, std::max(0, int(std::ceil(bottom)) - sight.height()));
    verticalScrollBar()->setPageStep(sight.height());
    for (QScrollBar* bar : {horizontalScrollBar(), verticalScrollBar()})
        bar->setSingleStep(40);
    viewport()->update();
}

void PdfView::setZoom(double zoom, QPoint fixed)
{
    if (places_.isEmpty() || zoom == zoom_)
        return;
    int page = 0;
    while (page + 1 < places_.size() && pagePlace(page + 1).top() <= fixed.y())
        ++page;
    const QPointF onPage = (fixed - pagePlace(page).topLeft()) / zoom_;
    zoom_ = zoom;
    placePages();
    const QPointF moved = pagePlace(page).topLeft() + onPage * zoom_ - fixed;
    horizontalScrollBar()->setValue(horizontalScrollBar()->value() + qRound(moved.x()));
    verticalScrollBar()->setValue(verticalScrollBar()->value() + qRound(moved.y()));
    emit zoomChanged();
}

void PdfView::zoomByStep(int direction, QPoint fixed)
{
    constexpr double difference = 0.01; // the present zoom may be one that fits the width
    fitsWidth_ = false;
    if (direction > 0) {
        const auto next = std::ranges::upper_bound(zoomSteps, zoom_ + difference);
        setZoom(next == zoomSteps.end() ? zoomSteps.back() : *next, fixed);
    } else {
        const auto next = std::ranges::lower_bound(zoomSteps, zoom_ - difference);
        setZoom(next == zoomSteps.begin() ? zoomSteps.front() : *std::prev(next), fixed);
    }
}

void PdfView::fitWidth()
{
    fitsWidth_ = true;
    double widest = 1;
    for (const QSizeF& size : file_->pageSizes())
        widest = std::max(widest, size.width() * 96 / 72);
    const double fitting = (viewport()->width() - 2 * pageGap) / widest;
    setZoom(std::clamp(fitting, zoomSteps.front(), largestFit), {viewport()->width() / 2, 0});
}

QRectF PdfView::pagePlace(int page) const
{
    return places_[page].translated(-horizontalScrollBar()->value(), -verticalScrollBar()->value());
}

QSize PdfView::pixelsOf(int page) const
{
    return PdfFile::affordable(places_[page].size() * devicePixelRatioF());
}

// First what is in sight.
std::optional<int> PdfView::nextToDraw() const
{
    const QRectF sight = viewport()->rect();
    for (const double around : {0.0, 0.5})
        for (int page = 0; page < places_.size(); ++page)
            if (pagePlace(page).intersects(sight.adjusted(0, -around * sight.height(), 0, around * sight.height()))
                && pictures_.value(page).wanted != pixelsOf(page))
                return page;
    return std::nullopt;
}

// One at a time, so that a quick turn of the wheel leaves no queue of pages that nobody looks at any more.
Task<> PdfView::drawPages()
{
    if (isDrawing_)
        co_return;
    isDrawing_ = true;
    const BusyGuard drawing(this, [this] { isDrawing_ = false; });
    while (const std::optional<int> page = nextToDraw()) {
        const QSize pixels = pixelsOf(*page);
        drawing_ = QtConcurrent::run(&PdfFile::picture, file_.get(), *page, pixels);
        const QImage image = co_await drawing_;
        pictures_[*page] = {pixels, image};
        const QRectF surroundings =
            QRectF(viewport()->rect()).adjusted(0, -viewport()->height(), 0, viewport()->height());
        pictures_.removeIf([&](auto picture) { return !pagePlace(picture.key()).intersects(surroundings); });
        viewport()->update();
    }
}

void PdfView::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(viewport());
    painter.fillRect(viewport()->rect(), deskColor(this));
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (int page = 0; page < places_.size(); ++page) {
        const QRectF place = pagePlace(page);
        if (!place.intersects(viewport()->rect()))
            continue;
        const Picture picture = pictures_.value(page);
        if (picture.image.isNull()) {
            painter.fillRect(place, Qt::white);
            continue;
        }
        // On whole pixels of the screen: half of one more would blur every letter.
        const QSizeF ownSize = QSizeF(picture.image.size()) / devicePixelRatioF();
        const bool isExact = std::abs(ownSize.width() - place.width()) < 1;
        const QTransform toScreen = painter.deviceTransform();
        const QPointF corner = toScreen.inverted().map(QPointF(toScreen.map(place.topLeft()).toPoint()));
        painter.drawImage(QRectF(corner, isExact ? ownSize : place.size()), picture.image);
    }
    drawPages();
}

void PdfView::resizeEvent(QResizeEvent* /*event*/)
{
    placePages();
    if (fitsWidth_)
        fitWidth();
}

void PdfView::scrollContentsBy(int /*dx*/, int /*dy*/)
{
    viewport()->update();
}

bool PdfView::event(QEvent* event)
{
    if (event->type() == QEvent::Paint)
        QPainter(this).fillRect(rect(), deskColor(this)); // behind the scroll bars
    return QAbstractScrollArea::event(event);
}

void PdfView::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Home)
        verticalScrollBar()->triggerAction(QScrollBar::SliderToMinimum);
    else if (event->key() == Qt::Key_End)
        verticalScrollBar()->triggerAction(QScrollBar::SliderToMaximum);
    else
        QAbstractScrollArea::keyPressEvent(event);
}

void PdfView::wheelEvent(QWheelEvent* event)
{
    if (!event->modifiers().testFlag(Qt::ControlModifier))
        return QAbstractScrollArea::wheelEvent(event);
    const int turn = event->angleDelta().y();
    turned_ = turn * turned_ < 0 ? turn : turned_ + turn;
    if (std::abs(turned_) >= QWheelEvent::DefaultDeltasPerStep)
        zoomByStep(std::exchange(turned_, 0) > 0 ? 1 : -1, event->position().toPoint());
    event->accept();
}
