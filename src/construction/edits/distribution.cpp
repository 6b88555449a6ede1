#include "construction/edits/distribution.h"

QList<DivisionKey> rootDivisions(const Construction& construction)
{
    const SectionNode& root = construction.rootSection;
    QList<DivisionKey> divisions;
    if (root.splitDirection)
        for (int i = 0; i < int(root.splitRatios.size()); ++i)
            divisions.append({.nodeId = root.paneId, .index = i});
    return divisions;
}

Construction distributeEqualAxis(Construction construction, const QList<DivisionKey>& /*divisions*/)
{
    return construction;
}

Construction distributeEqualGlass(Construction construction, const QList<DivisionKey>& /*divisions*/)
{
    return construction;
}
