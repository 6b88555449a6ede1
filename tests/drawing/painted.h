#pragma once

#include "drawing/construction_painter.h"

#include <QImage>
#include <QPainter>

#include <cmath>

// A drawing as it was painted, to be asked for single points. Its points are given in mm from the construction's outer
// top-left corner.
class Painted {
public:
    explicit Painted(ConstructionDrawing drawing, QSize size = {600, 600}, double density = 1)
        : image_(size * density, QImage::Format_ARGB32_Premultiplied)
    {
        drawing.colors.panelColor = panel;
        image_.setDevicePixelRatio(density);
        image_.fill(background);
        const ConstructionPainter drawn(std::move(drawing));
        QPainter painter(&image_);
        drawn.paint(painter, size);
        layout = drawn.layout(size);
    }

    QColor at(double xMm, double yMm) const
    {
        const QPointF place = layout.placeOf({xMm, yMm}) * image_.devicePixelRatio();
        return image_.pixelColor(int(std::floor(place.x())), int(std::floor(place.y())));
    }
    const QImage& image() const { return image_; }

    static inline const QColor background{0x10, 0x20, 0x30};
    static inline const QColor panel{0x47, 0x41, 0x37};

    DrawingLayout layout;

private:
    QImage image_;
};
