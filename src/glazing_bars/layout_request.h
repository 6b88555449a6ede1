#pragma once

#include "glazing_bars/layout_plan.h"

// The wanted layout of all ticked positions, as the server is asked for it.
struct LayoutRequest {
    QJsonObject body;
    std::optional<int> revision = {}; // of the order; not sent, but another order is another request

    bool operator==(const LayoutRequest&) const = default;
};

// Nothing: there is no bar, or nothing is ticked, or no bar is wanted. `placed`: the bars of the plan as the server has
// placed them; they stay while one is added to a single pane elsewhere.
std::optional<LayoutRequest> buildLayoutPreviewRequest(
    const OrderBars& order, const LayoutPlan& plan, const BarAxes& placed = {});
