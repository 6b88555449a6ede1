#pragma once

#include "construction/construction.h"

// Small constructions to test with; panes have short ids.

inline SectionNode pane(const QString& id, OpeningType type = OpeningType::fixed)
{
    return initSectionNode({.paneId = id, .openingType = type});
}

inline SectionNode split(SplitDirection direction, const QList<double>& ratios, std::vector<SectionNode> children,
    const QString& id = QStringLiteral("split"))
{
    return initSectionNode(
        {.paneId = id, .splitDirection = direction, .splitRatios = ratios, .children = std::move(children)});
}

inline Construction windowOf(SectionNode root, double width = 1000, double height = 1000)
{
    return initConstruction({.width = width, .height = height, .rootSection = std::move(root)});
}
