#pragma once

#include "construction/construction.h"

// The pieces that the samples are put together from.

SectionNode fixedPane(const QString& id);
SectionNode sash(const QString& id, OpeningType type, const QString& handleSide = QStringLiteral("right"));
SectionNode shtulpPair(const QString& id, const QString& leadingSide, double ratio = 0.5);
SectionNode doorLeaf(const QString& id, const QString& handleSide = QStringLiteral("right"));

// Their own ids are made of those of their parts.
SectionNode columns(const QList<double>& cuts, std::vector<SectionNode> parts);
SectionNode rows(const QList<double>& cuts, std::vector<SectionNode> parts);

GlassSnapshot doubleGlazing(); // 32 mm
GlassSnapshot discontinuedGlazing(); // no catalog has it any longer
GlassSnapshot sandwichPanel();

// A construction with profiles and filling chosen, as most saved ones are.
Construction window(double width, double height, const SectionNode& root);
Construction officeDoor(double width, double height, const SectionNode& root, bool opensOutward = false);

AdditionalProfileItem extender(AdditionalProfileSide side, int sequence, double widthMm);
DoorHardwareComponent doorComponent(
    const QString& group, const QString& kind, const QString& name, double quantity = 1);

// A pane of the glazing-bar layout: bars at these distances from its left and bottom edge, in mm.
QJsonObject barsOfPane(
    double widthMm, double heightMm, const QList<double>& verticals, const QList<double>& horizontals);
