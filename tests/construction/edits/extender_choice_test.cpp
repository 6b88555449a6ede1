#include "construction/edits/extender_choice.h"

#include <gtest/gtest.h>

namespace extender_choice_test {

using namespace Qt::StringLiterals;
using enum AdditionalProfileFinishMode;

namespace {

ProfileCatalogElement expander(std::optional<int> widthMm, std::optional<double> price)
{
    return {.id = u"X"_s,
        .systemId = u"system"_s,
        .role = ProfileSystemElementRole::additional,
        .name = u"Расширитель"_s,
        .article = u"S-570. 20"_s,
        .widthMm = widthMm,
        .appliesToRole = ProfileSystemElementRole::frame,
        .additionalType = u" Expander"_s,
        .pricePerMeter = price,
        .pricePerMeterColored = price};
}

ProfileCatalogElement steel(const QString& id, int place)
{
    return {.id = id, .role = ProfileSystemElementRole::reinforcement, .article = id, .sortOrder = place};
}

Construction coated()
{
    return {.profileFinish =
                ProfileFinish{.finishType = ProfileFinishType::acrylicCoating, .supplierArticlePattern = u"*-GD"_s}};
}

} // namespace

TEST(ExtenderChoice, saysWhyAProfileCannotBeHad)
{
    ProfileCatalogElement disabled = expander(60, 100);
    disabled.isEnabledForProduction = false;
    const struct {
        ProfileCatalogElement element;
        AdditionalProfileFinishMode mode;
        Construction window;
        QString note;
        bool isUsable;
    } cases[] = {
        {expander(60, 1234.5), white, {}, u"1234,50 ₽/м"_s, true},
        {expander(60, 1200), matchingFrame, coated(), u"1200 ₽/м"_s, true},
        {expander(60, 1200), matchingFrame, {}, u"Нет точного совместимого DECOR-артикула и цены"_s, false},
        {expander(40, 1200), matchingFrame, coated(), u"Нет точного совместимого DECOR-артикула и цены"_s, false},
        {expander(120, {}), white, {}, u"Актуальная цена 120 мм не подтверждена"_s, false},
        {expander(60, 0), white, {}, u"Актуальная цена не подтверждена"_s, false},
        {expander({}, 100), white, {}, u"Ширина не нормализована"_s, false},
        {disabled, white, {}, u"Не включён для этого производства"_s, false},
    };
    for (const auto& [element, mode, window, note, isUsable] : cases) {
        EXPECT_EQ(expanderNote(element, mode, window), note);
        EXPECT_EQ(isExpanderUsable(element, mode, window), isUsable) << qPrintable(note);
        EXPECT_EQ(extenderFrom({.elementId = u"X"_s, .mode = mode}, {element}, window).has_value(), isUsable);
    }
    EXPECT_FALSE(offersExtenderColorChoice({}));
    EXPECT_TRUE(offersExtenderColorChoice(coated()));
    const AdditionalProfileItem colored{.elementId = u"X"_s, .finishMode = matchingFrame};
    EXPECT_EQ(choiceOf(colored, coated()).mode, matchingFrame);
    EXPECT_TRUE(extenderFrom(choiceOf(colored, {}), {expander(60, 100)}, {})) << "its frame has become white";
}

TEST(ExtenderChoice, aReinforcementIsOneThatFits)
{
    ProfileCatalogElement profile = expander(60, 100);
    profile.reinforcementElementIds = {u"a"_s, u"b"_s};
    const ProfileElements elements{profile, steel(u"a"_s, 1), steel(u"b"_s, 2), steel(u"c"_s, 3)};
    EXPECT_EQ(pickReinforcement(profile, reinforcementOptionsFor(profile, elements)), QString()) << "two, no default";
    ExtenderChoice choice{.elementId = u"X"_s, .isReinforced = true};
    EXPECT_FALSE(extenderFrom(choice, elements, {})) << "which one?";
    choice.reinforcementId = u"c"_s;
    EXPECT_FALSE(extenderFrom(choice, elements, {})) << "another profile's";
    choice.reinforcementId = u"b"_s;
    ASSERT_TRUE(extenderFrom(choice, elements, {}));
    EXPECT_EQ(extenderFrom(choice, elements, {})->reinforcementArticleSnapshot, u"b"_s);
    profile.defaultReinforcementElementId = u"b"_s;
    EXPECT_EQ(reinforcementOptionsFor(profile, elements).first().id, u"b"_s);
    EXPECT_EQ(pickReinforcement(profile, reinforcementOptionsFor(profile, elements)), u"b"_s);
}

} // namespace extender_choice_test
