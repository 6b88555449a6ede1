#pragma once

#include "construction/construction.h"

// The extender profiles around a frame: a stack on each side, and the joints where two stacks meet at a corner.

inline constexpr int mostExtendersPerSide = 5;

enum class AdditionalProfileCorner { topLeft, topRight, bottomLeft, bottomRight };

QString sideName(AdditionalProfileSide side); // "Сверху"
QString cornerName(AdditionalProfileCorner corner); // "Верхний левый"

// The stack from the frame outwards, in place of the one that is there.
Construction withExtenders(
    Construction construction, AdditionalProfileSide side, const QList<AdditionalProfileItem>& stack);

// Whether two stacks hold the same profiles in the same colours, with the same reinforcement.
bool sameExtenderStack(const QList<AdditionalProfileItem>& before, const QList<AdditionalProfileItem>& after);

AdditionalProfileCornerJointPolicy cornerJoint(const Construction& construction, AdditionalProfileCorner corner);
Construction withCornerJoint(
    Construction construction, AdditionalProfileCorner corner, AdditionalProfileCornerJointPolicy policy);

// Where the stack of a side meets another one, in the order in which people are asked how.
QList<AdditionalProfileCorner> joinedCorners(const Construction& construction, AdditionalProfileSide side);
