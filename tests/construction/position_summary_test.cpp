#include "construction/position_summary.h"

#include "construction/filling/glass_summary.h"
#include "construction/hardware/hardware_summary.h"
#include "construction_samples.h"
#include "samples/sample_constructions.h"

#include <gtest/gtest.h>
#include <QJsonArray>

namespace position_summary_test {

using namespace Qt::StringLiterals;
using enum OpeningType;
using enum SplitDirection;

TEST(PositionSummary, readsTheServersSummary)
{
    const QJsonObject block{{u"title"_s, u" Остекление "_s}, {u"lines"_s, QJsonArray{u" 4-16-4 "_s, u" "_s, 24}}};
    QJsonObject json{{u"title"_s, u"Окно"_s}, {u"construction_line"_s, u" Глухое "_s}, {u"glass"_s, block},
        {u"hardware"_s, QJsonObject{{u"title"_s, u" "_s}, {u"lines"_s, QJsonArray{u" "_s}}}}};
    const PositionSummary expected{
        u"Окно"_s, u"Глухое"_s, SummaryBlock{u"Остекление"_s, {u"4-16-4"_s, u"24"_s}}, std::nullopt};
    EXPECT_EQ(readCommercialPreview(json), expected);

    json["constructionLine"_L1] = json.take("construction_line"_L1);
    EXPECT_EQ(readCommercialPreview(json), expected);
    json["construction_line"_L1] = u" "_s;
    EXPECT_EQ(readCommercialPreview(json), std::nullopt);
    EXPECT_EQ(readCommercialPreview(u"Окно"_s), std::nullopt);
}

TEST(PositionSummary, saysHowAConstructionOpens)
{
    const auto row = [](const QList<OpeningType>& types) {
        std::vector<SectionNode> leaves;
        for (OpeningType type : types)
            leaves.push_back(pane(u"P"_s, type));
        return split(vertical, QList<double>(types.size() - 1, 0.5), leaves);
    };
    const std::pair<SectionNode, QString> cases[] = {
        {pane(u"P"_s), u"Глухое"_s},
        {row({fixed, fixed, fixed}), u"Глухое, три секции"_s},
        {row(QList<OpeningType>(7, fixed)), u"Глухое, 7 секций"_s},
        {row({fixed, tilt}), u"Одностворчатое"_s},
        {pane(u"P"_s, shtulp), u"Двустворчатое"_s},
        {row({turn, shtulp}), u"Трёхстворчатое"_s},
        {row({turnTilt, turnTilt, shtulp}), u"С фрамугой"_s},
        {split(horizontal, {0.3}, {pane(u"T"_s, tilt), pane(u"B"_s)}), u"С фрамугой"_s},
    };
    for (const auto& [root, word] : cases)
        EXPECT_EQ(openingSummaryWord(root), word);
}

TEST(PositionSummary, isMadeOfTheConstructionWhenTheServerHasNone)
{
    Construction construction = windowOf(pane(u"P"_s, turnTilt), 1299.6, 1400);
    construction.lamination = LaminationColor::anthracite;
    construction.laminationType = LaminationType::outside;
    construction.profileSnapshot = ProfileSnapshot{.label = u"Система 70"_s};
    construction.glassSnapshot =
        GlassSnapshot{.formula = u"4-16-4"_s, .thicknessMm = 24, .featureTags = {u"Энергосберегающий"_s}};
    construction.hardwareSelection =
        HardwareSelection{.systemCode = u"futuruss-v1"_s, .handleMode = HardwareHandleMode::kys, .antiBurglary = true};
    EXPECT_EQ(buildPositionSummary(construction),
        (PositionSummary{u"Окно Система 70, антрацит, снаружи"_s, u"Одностворчатое 1300×1400 мм"_s,
            SummaryBlock{u"Остекление (24 мм)"_s,
                {u"энергосберегающий стеклопакет, стёкла толщиной 4 мм"_s, u"4-16-4"_s,
                    u"Характеристики: Энергосберегающий"_s}},
            SummaryBlock{u"Оконная фурнитура Futuruss"_s, {u"поворотно-откидное"_s, u"система: антивзлом"_s}}}));

    construction.lamination = LaminationColor::white;
    construction.laminationType = LaminationType::none;
    EXPECT_EQ(buildPositionSummary(construction, {}, u"Другая"_s).title, u"Окно Другая"_s);
}

TEST(GlassSummary, followsTheChoiceInTheEditor)
{
    Construction construction = windowOf(pane(u"P"_s));
    EXPECT_EQ(glassUnitSummary(construction), std::nullopt);
    EXPECT_EQ(glassUnitSummary(construction, GlassSnapshot{.label = u" "_s}), std::nullopt);
    const auto glass =
        effectiveGlassSnapshot(construction, ConstructorCatalogItem{.name = u"Сэндвич"_s, .thicknessMm = 24});
    EXPECT_EQ(glassUnitSummary(construction, glass)->lines.value(1), u"Сэндвич"_s);

    const ConstructorCatalogItem panel{.name = u"Панель 24"_s,
        .thicknessMm = 24,
        .fillingTypeName = u"Сэндвич-панель"_s,
        .fillingTypeSystemCode = u"sandwich_panel"_s,
        .fillingColorMode = u"one_sided"_s,
        .fillingColorName = u"Золотой дуб"_s};
    EXPECT_EQ(glassUnitSummary(construction, effectiveGlassSnapshot(construction, panel)),
        (SummaryBlock{u"Заполнение (24 мм)"_s, {u"Сэндвич-панель"_s, u"Панель 24"_s, u"Цвет: 1 ст. Золотой дуб"_s}}));

    construction.glassApplicability = ConfigApplicability::notApplicable;
    EXPECT_EQ(glassUnitSummary(construction, glass), (SummaryBlock{u"Остекление"_s, {u"без стеклопакета"_s}}));
    EXPECT_EQ(effectiveGlassSnapshot(construction, ConstructorCatalogItem()), std::nullopt);
}

TEST(HardwareSummary, namesOptionsOnceAndOnlyTheStrongerOfTwo)
{
    Construction construction = windowOf(split(vertical, {0.5},
        {pane(u"A"_s, turnTilt), split(vertical, {0.5}, {pane(u"B"_s, turnTilt), pane(u"C"_s, shtulp)})}));
    EXPECT_EQ(windowHardwareSummary(construction), std::nullopt);
    construction.hardwareSelection = HardwareSelection{.systemCode = u"maco-multi-matic-v1"_s,
        .microvent = true,
        .macoOptions = {u"multi_vent"_s, u"multi_power_microvent"_s, u"multi_power"_s},
        .shtulpPassiveStrategy = HardwareShtulpPassiveStrategy::twoEspagnolette};
    EXPECT_EQ(windowHardwareSummary(construction)->lines,
        (QStringList{u"поворотно-откидное, штульп"_s, u"система: стандарт"_s, u"микровентиляция"_s,
            u"MULTI POWER + микропроветривание"_s, u"Multi-Vent"_s, u"привод: вариационная высота ручки"_s,
            u"пассивная створка: 2 шпингалета"_s}));
    EXPECT_EQ(windowHardwareSummary(construction, {}, [](const QString&) { return u"Своя"_s; })->title,
        u"Оконная фурнитура Своя"_s);
    EXPECT_EQ(windowHardwareSummary(construction, HardwareSelection{.systemCode = u"new-LINE-XL"_s})->title,
        u"Оконная фурнитура New Line XL"_s);

    construction.hardwareApplicability = ConfigApplicability::notApplicable;
    EXPECT_EQ(windowHardwareSummary(construction), std::nullopt);
    EXPECT_EQ(windowHardwareSummary(sampleConstruction(u"patio-slider"))->lines.first(), u"раздвижное (Patio)"_s);
}

TEST(HardwareSummary, listsTheComponentsOfADoor)
{
    Construction door =
        windowOf(initSectionNode({.openingType = turn, .profileUsage = SectionProfileUsage::officeDoor}));
    EXPECT_EQ(windowHardwareSummary(door), (SummaryBlock{u"Дверная фурнитура"_s, {u"не выбрана"_s}}));
    door.doorHardwareComponents = {{.componentKind = u"surface_hinge"_s, .manufacturer = u"X"_s},
        {.componentGroup = u"hinge"_s, .manufacturer = u"x"_s, .supplierName = u"Склад"_s}, {.name = u"Порог"_s}};
    EXPECT_EQ(windowHardwareSummary(door), (SummaryBlock{u"Дверная фурнитура X"_s, {u"Петля, Порог"_s, u"Склад"_s}}));
    door.doorHardwareComponents[1].manufacturer = u"Y"_s;
    EXPECT_EQ(windowHardwareSummary(door)->lines.value(1), u"X, Y"_s);
}

TEST(HardwareSummary, systemsHaveTheNameThatTheProductionGivesThem)
{
    const QList<QJsonObject> systems{
        {{u"hardware_system"_s, QJsonObject{{u"brand"_s, u" A "_s}, {u"series"_s, u"1"_s}}}}};
    EXPECT_EQ(hardwareSystemDisplayName(u"accado-v1"_s, systems), u"A 1"_s);
    EXPECT_EQ(hardwareSystemDisplayName(u"roto-nx-pvc-v1"_s, systems), u"Roto NX"_s);
    EXPECT_EQ(hardwareSystemDisplayName(u"new-v1"_s, systems), u"new-v1"_s);
}

TEST(PositionSummary, namesAColourWithItsSide)
{
    Construction construction;
    EXPECT_EQ(colorWords(construction), u"белый"_s);
    construction.profileFinish = ProfileFinish{.label = u"Антрацит снаружи"_s, .side = LaminationType::outside};
    EXPECT_EQ(colorWords(construction), u"Антрацит, снаружи"_s);
    construction.profileFinish->side = LaminationType::both;
    EXPECT_EQ(colorWords(construction), u"Антрацит, две стороны"_s);
}

} // namespace position_summary_test
