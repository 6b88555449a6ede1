#pragma once

#include "core/task.h"

#include <QAbstractScrollArea>
#include <QFuture>
#include <QImage>

class PdfFile;

// The pages of a PDF one below the other. They are drawn on another thread, as sharp as the screen is, and only those
// in sight and next to it: a large page takes 100 MB. While a page is being drawn its last picture shows, only less
// sharp.
class PdfView : public QAbstractScrollArea {
    Q_OBJECT

public:
    explicit PdfView(const QByteArray& pdf, QWidget* parent = nullptr);
    ~PdfView() override;

    bool isReadable() const; // false: shows nothing
    double zoom() const { return zoom_; } // 1: as large as on paper
    bool canZoomIn() const;
    bool canZoomOut() const;
    void zoomIn() { zoomByStep(1, viewport()->rect().center()); }
    void zoomOut() { zoomByStep(-1, viewport()->rect().center()); }
    void fitWidth(); // and keep it so when the window changes

signals:
    void zoomChanged();

protected:
    bool event(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void scrollContentsBy(int dx, int dy) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    struct Picture {
        QSize wanted; // what it was drawn for; the drawing itself may have failed
        QImage image;
    };

    void zoomByStep(int direction, QPoint fixed);
    void setZoom(double zoom, QPoint fixed); // the point of the viewport that stays where it is
    void placePages();
    QRectF pagePlace(int page) const; // in the viewport
    QSize pixelsOf(int page) const;
    std::optional<int> nextToDraw() const;
    Task<> drawPages();

    std::unique_ptr<PdfFile> file_;
    QList<QRectF> places_; // of the pages, from the upper left corner of the first one's margin
    QHash<int, Picture> pictures_;
    QFuture<QImage> drawing_;
    double zoom_ = 1;
    int turned_ = 0; // since the last step: a touchpad tells of a turn in many small parts
    bool fitsWidth_ = true;
    bool isDrawing_ = false;
};
