#pragma once

#include "drawing/glazing_bars/decorative_bars.h"
#include "glazing_bars/layout_result.h"

// Neighbouring panes of one target whose level bars nearly meet. Nobody moves them unasked: the member is told.
struct HorizontalMismatch {
    QString targetKey;
    QHash<QString, BarSelection> bars; // by item
    double differenceMm = 0; // the largest one
};

// `drawn` are the `decorativeBars` on show, `answer` the server's layout. For ticked targets, in the order's order.
QList<HorizontalMismatch> findHorizontalMismatches(const OrderBars& order, const LayoutPlan& plan,
    const QHash<QString, QJsonObject>& drawn, const LayoutResult& answer);
