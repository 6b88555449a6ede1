#include "construction/profiles/finish_options.h"
#include "core/json.h"

#include <gtest/gtest.h>

namespace finish_options_test {

using namespace Qt::StringLiterals;

TEST(FinishOptions, readsColours)
{
    const std::pair<QJsonValue, std::optional<quint32>> cases[] = {
        {u"#A1B2C3"_s, 0xFFA1B2C3},
        {u" 80a1b2c3 "_s, 0x80A1B2C3},
        {16777215, 0x00FFFFFF},
        {4294967295.0, 0xFFFFFFFF},
        {u""_s, {}},
        {u"#"_s, {}},
        {u"дуб"_s, {}},
        {QJsonValue(), {}},
    };
    for (const auto& [value, color] : cases)
        EXPECT_EQ(parseSwatchColor(value), color) << qPrintable(textOf(value));
    EXPECT_EQ(parseLaminationColorOption({{u"swatch_hex"_s, u""_s}}).swatch, 0xFFDDDDDD);
}

TEST(FinishOptions, anEmptyOptionIsWhiteProfile)
{
    const ProfileFinishOption option = parseProfileFinishOption({});
    EXPECT_EQ(option.code, "base_white");
    EXPECT_EQ(option.label, u"Белый ПВХ"_s);
    EXPECT_FALSE(option.legacyLaminationColor);
    EXPECT_THROW(parseProfileFinishOption({{u"is_selectable"_s, u"да"_s}}), FormatError);
}

TEST(FinishOptions, anOldColourIsSoldForThreeSides)
{
    const LaminationColorOption oak{u"golden_oak"_s, u"Золотой дуб"_s, 0xFFB5651D};
    const QList<ProfileFinishOption> options = legacyFinishOptions(oak);
    ASSERT_EQ(options.size(), 3);
    EXPECT_EQ(options.first().label, u"Золотой дуб снаружи"_s);
    EXPECT_EQ(options.last().code, "legacy_golden_oak_both");
    EXPECT_EQ(options.last().legacyLaminationColor, LaminationColor::goldenOak);
    EXPECT_TRUE(isLegacyLaminationColorOption(oak));
    EXPECT_FALSE(isLegacyLaminationColorOption({.code = u"white"_s}));
}

TEST(FinishOptions, findsTheFilmOfAConstruction)
{
    QList<ProfileFinishOption> options{builtInProfileFinishOption()};
    options += legacyFinishOptions({u"anthracite"_s, u"Антрацит"_s});
    const auto find = [&options](LaminationColor color, LaminationType side) {
        const auto option = findLegacyFilmFinish(options, color, side);
        return option ? profileFinishFromOption(*option).code : QString();
    };
    EXPECT_EQ(find(LaminationColor::anthracite, LaminationType::inside), "legacy_anthracite_inside");
    EXPECT_EQ(find(LaminationColor::mahogany, LaminationType::inside), "");
    EXPECT_EQ(find(LaminationColor::white, LaminationType::both), "");
    EXPECT_EQ(find(LaminationColor::none, LaminationType::none), "");
    options[2].isSelectable = false;
    EXPECT_EQ(find(LaminationColor::anthracite, LaminationType::inside), "");
}

} // namespace finish_options_test
