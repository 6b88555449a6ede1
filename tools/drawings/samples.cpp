/*
 * Builds a fixed list of named window constructions, from a single pane to arches, a circle and a
 * frame with additional profiles. Small helpers compose a tree of sections from leaves and splits,
 * another wraps the tree in a sized construction, and a last one replaces the outer shape. Nodes
 * and constructions pass through their init functions, so the helpers set just the fields that
 * matter to a sample.
 */
#include "samples.h"

using namespace Qt::StringLiterals;

namespace {

SectionNode leaf(OpeningType type, const QString& hingeSide = u"left"_s)
{
    return initSectionNode({.openingType = type, .hingeSide = hingeSide});
}

// There is one ratio fewer than there are children: {0.33, 0.67} goes with three panes and {0.5}
// with two. The ratios are therefore places of the dividers along the section, not shares of the
// panes.
SectionNode split(SplitDirection direction, const QList<double>& ratios, std::vector<SectionNode> children)
{
    return initSectionNode({.splitDirection = direction, .splitRatios = ratios, .children = std::move(children)});
}

// The section tree has to be in place before initConstruction runs, since that call receives the
// finished object. The same glass formula is used for all samples made here.
Construction window(double width, double height, SectionNode root)
{
    Construction made;
    made.width = width;
    made.height = height;
    made.glassSnapshot = GlassSnapshot{.formula = u"4М1-16-4М1"_s};
    made.rootSection = std::move(root);
    return initConstruction(made);
}

// Works on a copy that has already been through initConstruction; the shape is put in afterwards
// and the construction is not initialised again.
Construction shaped(Construction construction, OuterShape shape)
{
    construction.outerShape = std::move(shape);
    return construction;
}

SectionNode twoSashes()
{
    return split(
        SplitDirection::vertical, {0.5}, {leaf(OpeningType::turnTilt, u"right"_s), leaf(OpeningType::turn, u"left"_s)});
}

} // namespace

QList<Sample> sampleConstructions()
{
    constexpr auto upright = SplitDirection::vertical;
    constexpr auto level = SplitDirection::horizontal;
    const QJsonObject legs{{u"subtype"_s, u"semicircular_with_legs"_s}};

    // Here the sash itself is divided, not the pane: the node stays a leaf without children and
    // carries an inner direction and ratio. Because these are set after leaf() has initialised it,
    // the node goes through initSectionNode once more when it is put into the list.
    SectionNode divided = leaf(OpeningType::turnTilt);
    divided.innerSplitDirection = u"horizontal"_s;
    divided.innerSplitRatios = {0.6};
    SectionNode shtulp = leaf(OpeningType::shtulp);

    Construction extended = window(1300, 1400, twoSashes());
    extended.lamination = LaminationColor::goldenOak;
    extended.laminationType = LaminationType::both;
    // All four sides get a profile 60 mm wide, so that each corner is a meeting of two profiles.
    for (const auto side : {AdditionalProfileSide::top, AdditionalProfileSide::right, AdditionalProfileSide::bottom,
             AdditionalProfileSide::left})
        extended.additionalProfiles.items.append({.side = side, .elementId = u"e"_s, .widthMmSnapshot = 60});
    // The two upper corners are joined in opposite ways, which shows both policies in one drawing.
    // The lower corners keep their default policy.
    extended.additionalProfiles.cornerJoints.topLeft = AdditionalProfileCornerJointPolicy::horizontalExtends;
    extended.additionalProfiles.cornerJoints.topRight = AdditionalProfileCornerJointPolicy::verticalExtends;

    return {
        {u"fixed"_s, window(900, 1200, leaf(OpeningType::fixed))},
        {u"turn-tilt"_s, window(900, 1400, leaf(OpeningType::turnTilt))},
        {u"fixed-and-sash"_s,
            window(1500, 1400, split(upright, {0.5}, {leaf(OpeningType::fixed), leaf(OpeningType::turnTilt)}))},
        {u"transom"_s,
            window(2100, 1600,
                split(level, {0.3},
                    {leaf(OpeningType::fixed),
                        split(upright, {0.33, 0.67},
                            {leaf(OpeningType::turn, u"right"_s), leaf(OpeningType::fixed),
                                leaf(OpeningType::turnTilt)})}))},
        {u"four-panes"_s,
            window(1800, 1800,
                split(upright, {0.5},
                    {split(level, {0.4}, {leaf(OpeningType::fixed), leaf(OpeningType::fixed)}),
                        split(level, {0.6}, {leaf(OpeningType::tilt), leaf(OpeningType::fixed)})}))},
        {u"divided-sash"_s, window(900, 2100, initSectionNode(divided))},
        {u"shtulp"_s, window(1400, 1400, shtulp)},
        {u"trapezoid-fixed"_s,
            shaped(window(1300, 1400, leaf(OpeningType::fixed)), {.kind = OuterShapeKind::trapezoid})},
        {u"trapezoid"_s, shaped(window(1600, 1400, twoSashes()), {.kind = OuterShapeKind::trapezoid})},
        {u"trapezoid-panes"_s,
            shaped(window(1600, 1400, split(upright, {0.5}, {leaf(OpeningType::fixed), leaf(OpeningType::turn)})),
                {.kind = OuterShapeKind::trapezoid})},
        {u"triangle"_s, shaped(window(1600, 1200, leaf(OpeningType::fixed)), {.kind = OuterShapeKind::triangle})},
        {u"arch"_s, shaped(window(1300, 1600, leaf(OpeningType::fixed)), {.kind = OuterShapeKind::arch})},
        {u"arch-two-panes"_s,
            shaped(window(1600, 1600, split(upright, {0.5}, {leaf(OpeningType::fixed), leaf(OpeningType::fixed)})),
                {.kind = OuterShapeKind::arch})},
        {u"arch-with-legs"_s,
            shaped(window(1000, 2000, split(level, {0.4}, {leaf(OpeningType::fixed), leaf(OpeningType::turnTilt)})),
                {.schemaVersion = 2, .kind = OuterShapeKind::arch, .arch = legs})},
        {u"circle"_s, shaped(window(1000, 1000, leaf(OpeningType::fixed)), circleOuterShape(1000))},
        {u"extenders"_s, extended},
    };
}
