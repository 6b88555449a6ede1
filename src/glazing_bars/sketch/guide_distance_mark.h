#pragma once

#include "glazing_bars/sketch/guides.h"
#include "ui/pressable.h"

// How far a target is from one of the guides, beside it in the sketch. A press asks for another distance.
class GuideDistanceMark : public Pressable {
    Q_OBJECT

public:
    static constexpr int width = 72;

    explicit GuideDistanceMark(GuideSide side, QWidget* parent);

    // The two heights count in the drawing area, which begins at `areaTop` of the card.
    void show(double distanceMm, double firstY, double secondY, QRect area, int left);
    using QWidget::show;

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void drawLabel(QPainter& painter, const QColor& color) const;
    QPixmap labelPicture(const QColor& color) const;

    GuideSide side_;
    GuideDistanceBox box_;
    QString label_;
};
