#include "construction/hardware/opening_leaves.h"

#include <algorithm>

OpeningLeaves::OpeningLeaves(const SectionNode& root)
{
    collect(root);
}

void OpeningLeaves::collect(const SectionNode& node)
{
    if (isOpeningLeaf(node))
        types_.append(node.openingType);
    for (const SectionNode& child : node.children)
        collect(child);
}

bool OpeningLeaves::hasAnyOf(std::initializer_list<OpeningType> types) const
{
    return std::ranges::any_of(types, [this](OpeningType type) { return has(type); });
}

bool OpeningLeaves::areAll(std::initializer_list<OpeningType> types) const
{
    return hasAny()
        && std::ranges::all_of(types_, [&](OpeningType type) { return std::ranges::find(types, type) != types.end(); });
}
