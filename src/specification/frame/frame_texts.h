#pragma once

#include "construction/geometry/outer_shape.h"

// What the step "Каркас" says about the outline and the threshold.

double archLegHeightMm(const OuterShape& arch, double widthMm, double heightMm);
bool archHasLegs(const OuterShape& arch, double widthMm, double heightMm);

struct ArchShapeSummary {
    QString title;
    QString text;
    QString key; // the element's fixed name
    bool isBuildable = false;
};
ArchShapeSummary archShapeSummary(const OuterShape& arch, double widthMm, double heightMm, bool areArchRulesLoaded);

// "Высота 20 мм — из производственного узла"
QString productionNodeHeightNote(std::optional<double> heightMm, bool isNodeReady, const QString& blocker);
