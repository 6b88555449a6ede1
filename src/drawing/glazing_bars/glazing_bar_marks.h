#pragma once

#include <QColor>
#include <QSizeF>
#include <QString>

class QPainter;

// Small drawings of the screen that lays out the glazing bars of a whole order.

// The dashed guides across the sketch of the positions. Heights are measured from its top.
struct GuideLinesPainter {
    double bottomGuideY = 0;
    double topGuideY = 0;
    QColor bottomGuideColor;
    QColor topGuideColor;

    void paint(QPainter& painter, QSizeF box) const;
    bool shouldRepaint(const GuideLinesPainter& shown) const { return !(*this == shown); }
    bool operator==(const GuideLinesPainter&) const = default;
};

// The distance of a position from a guide: a short upright dimension without text.
struct GuideDistanceMarkPainter {
    QColor color;
    double firstY = 0; // either may be the upper one
    double secondY = 0;

    void paint(QPainter& painter, QSizeF box) const;
    bool shouldRepaint(const GuideDistanceMarkPainter& shown) const { return !(*this == shown); }
    bool operator==(const GuideDistanceMarkPainter&) const = default;
};

struct GlazingBarLayoutTemplate {
    QString key;
    QString label;
    int verticalCount = 0;
    int horizontalCount = 0;

    bool operator==(const GlazingBarLayoutTemplate&) const = default;
};

// A small window with the bars of a template.
struct GlazingBarTemplatePictogram {
    GlazingBarLayoutTemplate layout;
    QColor glassColor;
    QColor frameColor;
    QColor barColor;
    bool isSelected = false;

    void paint(QPainter& painter, QSizeF box) const;
    bool shouldRepaint(const GlazingBarTemplatePictogram& shown) const { return !(*this == shown); }
    bool operator==(const GlazingBarTemplatePictogram&) const = default;
};
