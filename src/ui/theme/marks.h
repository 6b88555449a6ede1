#pragma once

#include <QRectF>
#include <Qt>

class QPainter;
struct UiColors;

// The marks of what is switched on or chosen, for controls and for painted rows.

constexpr int switchWidth = 40, switchHeight = 24, tickSize = 20;

// `position` runs from 0, off, to 1, on.
void drawSwitch(QPainter& painter, const QRectF& place, qreal position, const UiColors& colors, bool isEnabled = true);
void drawTick(
    QPainter& painter, const QRectF& place, Qt::CheckState state, const UiColors& colors, bool isEnabled = true);
void drawRadio(QPainter& painter, const QRectF& place, bool isChosen, const UiColors& colors, bool isEnabled = true);
