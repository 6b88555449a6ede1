#pragma once

#include "core/task.h"
#include "ui/display/spinner.h"

#include <QImage>
#include <QPixmap>
#include <QTimer>
#include <QWidget>

// A picture to be looked at closely. The wheel, + and - zoom, the mouse and the arrow keys move it; 0 and a double
// click show the whole again. It is drawn on another thread: while it is zoomed the last drawing is stretched.
class PictureViewer : public QWidget {
    Q_OBJECT

public:
    explicit PictureViewer(const QString& url, QWidget* parent = nullptr); // a data URL

    double zoom() const { return zoom_; } // 1: the whole fits

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    struct Sight {
        QRectF part; // of the picture, in shares of the whole
        QSize pixels;

        bool operator==(const Sight&) const = default;
    };

    QSizeF room() const;
    QRectF place() const; // of the whole picture
    QRectF placeOf(const QRectF& part) const;
    Sight sight() const;
    void drawPicture(QPainter& painter) const;
    void lookAt(double zoom, QPointF middle);
    void zoomBy(double factor, QPointF fixed); // the point of the widget that stays where it is
    void moveBy(QPointF distance);
    Task<> drawSharply();

    QByteArray bytes_;
    QPixmap whole_;
    Sight sharp_; // what was drawn last, as sharp as the screen is
    QImage sharpImage_;
    bool isDrawing_ = false;
    Spinner spinner_;
    QTimer rest_; // runs out when nothing has moved for a moment
    double zoom_ = 1;
    QPointF middle_{0.5, 0.5}; // the point of the picture in the middle of the widget
    QPointF grip_; // where the mouse holds it
};
