/*
 * Tests the sizes written on a drawing. They must not depend on the scale, and for some
 * constructions they must equal fixed workshop values. Both tests use sizesPrintedAt, which draws
 * at a given scale and returns the sizes as a sorted list of strings.
 */
#include "recorded_drawing.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

#include <QRegularExpression>

#include <algorithm>

namespace printed_sizes_test {

using namespace Qt::StringLiterals;

namespace {

// Draws the construction, given by value so that it can be changed here, and keeps the texts that
// are sizes. The box of 9000 leaves room around the drawing at the scales used.
QStringList sizesPrintedAt(double scale, Construction construction)
{
    construction.doorHardwareComponents.clear(); // the numbers in their names are no sizes
    const RecordedDrawing drawing =
        recorded({.construction = construction, .showHandleDimension = true, .fixedScale = scale}, {9000, 9000});
    // Group 1 is the bare size: a label that ends in a colon and the unit are left out, so a
    // caption that is shortened on a small drawing still compares equal. The word before an
    // overall size stays.
    static const QRegularExpression size(u"^(?:.*: )?((Габарит )?\\d+( × \\d+)?)( мм)?$"_s);
    QStringList sizes;
    for (const RecordedText& text : drawing.texts)
        if (const auto match = size.match(text.text); match.hasMatch())
            sizes.append(match.captured(1));
    // std::ranges::includes needs both lists sorted in the same way. The order is that of strings,
    // so 2032 comes before 568.
    sizes.sort();
    return sizes;
}

} // namespace

// A small drawing has room for fewer numbers; those that it has are the same.
TEST(PrintedSizes, areTheSameAtEveryScale)
{
    // The largest scale has room for the most numbers and serves as the reference for all others.
    constexpr double large = 3;
    double scale = 0.05;
    int printed = 0;
    for (const auto& [name, construction] : sampleConstructions()) {
        const QStringList all = sizesPrintedAt(large, construction);
        for (int i = 0; i < 12; ++i) {
            const QStringList some = sizesPrintedAt(scale, construction);
            EXPECT_TRUE(std::ranges::includes(all, some))
                << qPrintable(name) << " at " << scale << ": " << qPrintable(some.join(u", "_s)) << "\ninstead of "
                << qPrintable(all.join(u", "_s));
            printed += int(some.size());
            // The scale carries on from one sample to the next and starts again at 0.05 once it
            // has passed 2. Twelve steps make it only about 11 percent larger.
            scale = scale > 2 ? 0.05 : scale * 1.0091; // every sample at others: hundreds in all
        }
    }
    // Empty lists are included in any other, so this makes sure that numbers were printed at all.
    EXPECT_GT(printed, 2000);
}

// The sizes of each case have to be written in string order. A size listed twice must also be
// printed twice, once for each half or cell; further sizes on the drawing are allowed.
TEST(PrintedSizes, areThoseOfTheWorkshop)
{
    const auto shaped = [](Construction construction, const OuterShape& shape) {
        construction.outerShape = shape;
        return construction;
    };
    const struct {
        const char* name;
        Construction construction;
        QStringList sizes;
    } cases[] = {
        {"fixed glass behind its beads", sampleConstruction(u"fixed"), {u"800 × 1300"_s}},
        {"a sash in a circle", sampleConstruction(u"circle-turn"), {u"816 × 816"_s}},
        {"the halves of a pair under an arch",
            shaped(window(1000, 1400, shtulpPair(u"A"_s, u"right"_s)), {.kind = OuterShapeKind::arch}),
            {u"348 × 1213"_s, u"348 × 1213"_s}},
        {"sashes beside each other under an arch", sampleConstruction(u"arch-sashes"),
            {u"639 × 1414"_s, u"639 × 1414"_s}},
        {"a grid under a slope", sampleConstruction(u"trapezoid-grid"),
            {u"390 × 240"_s, u"531 × 588"_s, u"531 × 588"_s, u"531 × 600"_s}},
        {"a grid under an arch", sampleConstruction(u"arch-grid"),
            {u"531 × 630"_s, u"531 × 630"_s, u"531 × 631"_s, u"531 × 631"_s}},
        {"a transom over a door on its threshold", sampleConstruction(u"door-transom"), {u"2032"_s, u"568"_s}},
    };
    for (const auto& [name, construction, sizes] : cases)
        for (const double scale : {0.4, 0.5123, 1.0, 1.7}) {
            const QStringList printed = sizesPrintedAt(scale, construction);
            EXPECT_TRUE(std::ranges::includes(printed, sizes))
                << name << " at " << scale << ": " << qPrintable(printed.join(u", "_s));
        }
}

} // namespace printed_sizes_test
