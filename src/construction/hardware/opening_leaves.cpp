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

bool OpeningLeaves::hasKnown() const
{
    return std::ranges::any_of(types_, [](OpeningType type) { return type != OpeningType::unknown; });
}

bool OpeningLeaves::opensByTurning() const
{
    return std::ranges::any_of(types_, [](OpeningType type) { return traitsOf(type).isHungAtSide; });
}

bool OpeningLeaves::hasTurnTiltOrShtulp() const
{
    return std::ranges::any_of(types_, [](OpeningType type) {
        const OpeningTraits opening = traitsOf(type);
        return opening.isHungAtSide && opening.isTilting;
    });
}

bool OpeningLeaves::areAll(std::initializer_list<OpeningType> types) const
{
    return hasAny()
        && std::ranges::all_of(types_, [&](OpeningType type) { return std::ranges::find(types, type) != types.end(); });
}
