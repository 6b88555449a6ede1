#include "construction/filling/glass_formula.h"

#include <gtest/gtest.h>

namespace glass_formula_test {

using namespace Qt::StringLiterals;

TEST(GlassFormula, readsThicknessesFromEveryStyleOfWriting)
{
    const struct {
        QString formula;
        QList<int> thicknesses;
    } cases[] = {
        {u"4-16-4"_s, {4}},
        {u"4-10-4-10-4"_s, {4}},
        {u"6-16-4"_s, {6, 4}},
        {u"4x16x4"_s, {4}},
        {u"4Х16х6"_s, {4, 6}},
        {u"4 / 16 / 4"_s, {4}},
        {u"4;16;4"_s, {4}},
        {u"4\u00a016\u00a06"_s, {4, 6}},
        {u"4,5-16-4"_s, {5, 4}},
        {u"5-Ar-16-5"_s, {5}},
        {u"5-16 аргон-5"_s, {5}},
        {u"5-16Ar-5"_s, {5}},
        {u"6-16-44.1"_s, {6, 4}},
        {u"6-16-4.4.1"_s, {6, 4}},
        {u"4 4.1-16-6"_s, {4, 6}},
        {u"12.5-16-4"_s, {1, 2, 4}},
        {u"и4-16-k6"_s, {4, 6}},
        {u"СИ4-16-4"_s, {4}},
        // Not a formula: it ends on a gap, holds a word, or nothing at all.
        {u"4-16"_s, {}},
        {u"4-16-4-16"_s, {}},
        {u"4-abc-4"_s, {}},
        {u"abc"_s, {}},
        {u"си"_s, {}},
        {u""_s, {}},
        {u"99999999999999999999-16-4"_s, {4}},
        {u"0-16-4"_s, {4}},
    };
    for (const auto& [formula, thicknesses] : cases)
        EXPECT_EQ(parseGlassFormula(formula), thicknesses) << qPrintable(formula);
}

TEST(GlassFormula, saysThicknessesInWords)
{
    EXPECT_EQ(glassThicknessPhrase(u"4-16-4"_s), u"стёкла толщиной 4 мм"_s);
    EXPECT_EQ(glassThicknessPhrase(u"4-10-6-10-8"_s), u"стёкла толщиной 4, 6 и 8 мм"_s);
    EXPECT_EQ(glassThicknessPhrase(u"сэндвич"_s), u"стёкла"_s);
}

TEST(GlassFormula, tellsTheKindFromTheName)
{
    const QString energy = u"Энергосберегающий"_s, multi = u"Мультифункциональный"_s, solar = u"Солнцезащитный"_s;
    const struct {
        QString name;
        QStringList kinds;
    } cases[] = {
        {u"4-16-4"_s, {u"Обычный"_s}},
        {u"4-16-4 i"_s, {energy}},
        {u"4i-16Ar-4"_s, {u"Обычный"_s}},
        {u"ЭНЕРГО 4-16-4"_s, {energy}},
        {u"Stopsol 6"_s, {energy, multi, solar}},
        {u"МФ 4-16-4"_s, {multi}},
        {u" - / - "_s, {}},
    };
    for (const auto& [name, kinds] : cases)
        EXPECT_EQ(classifyGlassKinds(name), kinds) << qPrintable(name);

    EXPECT_EQ(glassCharacteristics(u"4-16-4"_s, {u" Закаленное  стекло "_s, u"закаленное стекло"_s}),
        QStringList{u"Закаленное стекло"_s});
    EXPECT_EQ(glassCharacteristics(u"4-16-4 i"_s, {u" "_s}), QStringList{energy});
}

TEST(GlassFormula, describesTheUnitInOneSentence)
{
    const struct {
        QString formula;
        QString sentence;
    } cases[] = {
        {u"4-16-4"_s, u"обычные стёкла толщиной 4 мм"_s},
        {u"4i-16Ar-4"_s, u"энергосберегающий стеклопакет, стёкла толщиной 4 мм, с заполнением газом аргон"_s},
        // The Cyrillic letter is no word character, so nothing ends the mark before the dash.
        {u"4и-16Ar-4"_s, u"обычные стёкла толщиной 4 мм, с заполнением газом аргон"_s},
        {u"6 solar-16-4"_s, u"мультифункциональный солнцезащитный стеклопакет, стёкла"_s},
        {u"4-16-4 МФ"_s, u"мультифункциональный стеклопакет, стёкла"_s},
    };
    for (const auto& [formula, sentence] : cases)
        EXPECT_EQ(glassUnitDescription(formula, glassCharacteristics(formula, {})), sentence) << qPrintable(formula);
}

} // namespace glass_formula_test
