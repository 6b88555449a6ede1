#pragma once

#include <QColor>
#include <QLineF>
#include <QPainter>
#include <QRectF>

class QPainterPath;

struct TextStyle {
    double size = 12; // drawing units
    int weight = 500;
    QColor color;
};

// A QPainter that draws technical drawings. Level and upright edges lie on whole device pixels, whatever the scale and
// the screen's density: lines are sharp, areas that share an edge neither overlap nor leave a gap. Everything else is
// smoothed. Positions are in the painter's own units, and its transformation may change in between.
class Canvas {
public:
    // `strokeFactor` thins all strokes of a small drawing. A stroke below one device pixel pales instead.
    explicit Canvas(QPainter& painter, double strokeFactor = 1);

    QPainter& painter() const { return painter_; }

    void fill(const QRectF& rect, const QColor& color) const;
    void fill(const QPolygonF& polygon, const QColor& color) const;
    void fill(const QPainterPath& path, const QColor& color) const;
    void fillRing(const QRectF& outer, const QRectF& inner, const QColor& color) const;

    void line(const QLineF& line, const QColor& color, double width, Qt::PenCapStyle cap = Qt::FlatCap) const;
    void line(QPointF from, QPointF to, const QColor& color, double width, Qt::PenCapStyle cap = Qt::FlatCap) const
    {
        this->line(QLineF(from, to), color, width, cap);
    }
    void lines(const QList<QLineF>& lines, const QColor& color, double width) const;
    void outline(const QRectF& rect, const QColor& color, double width) const;
    void outline(const QPolygonF& polygon, const QColor& color, double width) const;
    void outline(const QPainterPath& path, const QColor& color, double width) const;

    // One line of text. Its measured form is kept, so that measuring and drawing the same text again costs nothing.
    static QSizeF textSize(const QString& text, const TextStyle& style);
    static QString elided(
        const QString& text, const TextStyle& style, double maxWidth, const QString& end = QStringLiteral("…"));
    void text(QPointF topLeft, const QString& text, const TextStyle& style) const;
    void centeredText(QPointF center, const QString& text, const TextStyle& style) const;
    void upwardText(QPointF center, const QString& text, const TextStyle& style) const; // turned to the left

    // The nearest edges between device pixels, for shapes that are made by hand.
    QRectF snapped(const QRectF& rect) const;

private:
    struct Stroke {
        double width;
        QColor color;
    };
    Stroke stroke(const QColor& color, double width) const;

    QPainter& painter_;
    double strokeFactor_;
};
