#pragma once

#include "glazing_bars/layout_plan.h"

// The wanted layout of all ticked positions, as the server is asked for it.
struct LayoutRequest {
    QJsonObject body;
    std::optional<int> revision = {}; // of the order; not sent, but another order is another request

    bool operator==(const LayoutRequest&) const = default;
};

// Nothing: there is no bar, or nothing is ticked, or no bar is wanted.
std::optional<LayoutRequest> buildLayoutPreviewRequest(const OrderBars& order, const LayoutPlan& plan);
