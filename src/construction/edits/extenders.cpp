#include "construction/edits/extenders.h"

#include "construction/edits/mirror.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Side = AdditionalProfileSide;
using Corner = AdditionalProfileCorner;

AdditionalProfileCornerJointPolicy CornerJoints::*jointAt(Corner corner)
{
    switch (corner) {
    case Corner::topLeft:
        return &CornerJoints::topLeft;
    case Corner::topRight:
        return &CornerJoints::topRight;
    case Corner::bottomLeft:
        return &CornerJoints::bottomLeft;
    case Corner::bottomRight:
        break;
    }
    return &CornerJoints::bottomRight;
}

struct CornerOfSide {
    Corner corner;
    Side neighbour;
};

std::array<CornerOfSide, 2> cornersOf(Side side)
{
    switch (side) {
    case Side::top:
        return {{{Corner::topLeft, Side::left}, {Corner::topRight, Side::right}}};
    case Side::right:
        return {{{Corner::topRight, Side::top}, {Corner::bottomRight, Side::bottom}}};
    case Side::bottom:
        return {{{Corner::bottomLeft, Side::left}, {Corner::bottomRight, Side::right}}};
    case Side::left:
        break;
    }
    return {{{Corner::topLeft, Side::top}, {Corner::bottomLeft, Side::bottom}}};
}

bool hasExtenders(const Construction& construction, Side side)
{
    return !additionalProfilesOnSide(construction.additionalProfiles, side).isEmpty();
}

} // namespace

QString sideName(AdditionalProfileSide side)
{
    switch (side) {
    case Side::top:
        return u"Сверху"_s;
    case Side::right:
        return u"Справа"_s;
    case Side::bottom:
        return u"Снизу"_s;
    case Side::left:
        break;
    }
    return u"Слева"_s;
}

QString cornerName(AdditionalProfileCorner corner)
{
    switch (corner) {
    case Corner::topLeft:
        return u"Верхний левый"_s;
    case Corner::topRight:
        return u"Верхний правый"_s;
    case Corner::bottomLeft:
        return u"Нижний левый"_s;
    case Corner::bottomRight:
        break;
    }
    return u"Нижний правый"_s;
}

Construction withExtenders(
    Construction construction, AdditionalProfileSide side, const QList<AdditionalProfileItem>& stack)
{
    replaceSideAdditionalProfiles(construction.additionalProfiles, side, stack);
    return construction;
}

bool sameExtenderStack(const QList<AdditionalProfileItem>& before, const QList<AdditionalProfileItem>& after)
{
    return std::ranges::equal(before, after, [](const AdditionalProfileItem& a, const AdditionalProfileItem& b) {
        return a.elementId == b.elementId && a.finishMode == b.finishMode && a.useReinforcement == b.useReinforcement
            && a.reinforcementElementId == b.reinforcementElementId;
    });
}

AdditionalProfileCornerJointPolicy cornerJoint(const Construction& construction, AdditionalProfileCorner corner)
{
    return construction.additionalProfiles.cornerJoints.*jointAt(corner);
}

Construction withCornerJoint(
    Construction construction, AdditionalProfileCorner corner, AdditionalProfileCornerJointPolicy policy)
{
    construction.additionalProfiles.cornerJoints.*jointAt(corner) = policy;
    return construction;
}

QList<AdditionalProfileCorner> joinedCorners(const Construction& construction, AdditionalProfileSide side)
{
    QList<AdditionalProfileCorner> corners;
    if (hasExtenders(construction, side))
        for (const auto& [corner, neighbour] : cornersOf(side))
            if (hasExtenders(construction, neighbour))
                corners.append(corner);
    return corners;
}
