#include "specification/filling/all_glass_units_dialog.h"
#include "specification/filling/area_filling_dialog.h"
#include "specification/filling/filling_groups.h"
#include "specification/filling/filling_picker.h"
#include "specification/filling/filling_section_model.h"
#include "specification/filling/glass_unit_filters.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/controls/button.h"
#include "ui/display/icon_view.h"

#include <gtest/gtest.h>

namespace fillings_test {

using namespace Qt::StringLiterals;

namespace {

OfferedFilling unit(const QString& id, const QStringList& tags = {}, int uses = 0, const QString& supplier = {})
{
    return OfferedFilling({.id = id,
        .name = id,
        .formula = id,
        .thicknessMm = 24,
        .featureTags = tags,
        .supplierName = supplier,
        .orderUsageCount = uses});
}

OfferedFilling other(const QString& id, const QString& code, const QString& type = {})
{
    return OfferedFilling({.id = id, .name = id, .fillingTypeName = type, .fillingTypeSystemCode = code});
}

QStringList titlesOf(const QList<FillingGroup>& groups, const OfferedFillings& fillings)
{
    QStringList lines;
    for (const FillingGroup& group : groups) {
        QStringList ids;
        for (const int at : group.items)
            ids.append(fillings[at].item.id);
        lines.append(group.title + u": "_s + ids.join(u' '));
    }
    return lines;
}

} // namespace

TEST(FillingGroups, glassUnitsStandUnderEachOfTheirFeaturesAndTheRestByKind)
{
    const OfferedFillings fillings{other(u"panel"_s, u"sandwich_panel"_s), other(u"own"_s, u"x"_s, u"Бумага"_s),
        other(u"nameless"_s, u"x"_s), other(u"pane"_s, u"single_glass"_s), unit(u"plain"_s),
        unit(u"both"_s, {u"энергосберегающий"_s, u"Мультифункциональный"_s}), unit(u"hard"_s, {u" закаленное "_s})};
    EXPECT_EQ(titlesOf(groupFillings(fillings, compareFillingsByLabel(fillings)), fillings),
        (QStringList{u"Теплосберегающие: both"_s, u"Мультифункциональные: both"_s, u"Ударостойкие стекла: hard"_s,
            u"Другие стеклопакеты: plain"_s, u"Одиночные стекла: pane"_s, u"Сэндвич-панели: panel"_s, u"Бумага: own"_s,
            u"Другие заполнения: nameless"_s}));
}

TEST(FillingGroups, theMenuShowsWhatWasTakenLastThenWhatIsOrderedMost)
{
    const QStringList warm{u"Энергосберегающий"_s};
    const OfferedFillings fillings{unit(u"a"_s, warm, 1), unit(u"b"_s, warm, 100), unit(u"c"_s, warm, 50),
        unit(u"d"_s, warm), unit(u"e"_s, warm, 1)};
    EXPECT_EQ(titlesOf(groupFillings(fillings, compareFillingsForMenu(fillings, {u"d"_s}), 3), fillings),
        (QStringList{u"Теплосберегающие: d b c"_s, u"Другие стеклопакеты: a e"_s}));
}

TEST(FillingBeads, oneThatIsSavedIsNotCalledMissing)
{
    PositionFacts facts{.draft = singlePositionDraft({.glassSnapshot = GlassSnapshot{.id = u"g"_s, .thicknessMm = 52},
                            .profileSnapshot = ProfileSnapshot{.id = u"s"_s}})};
    facts.production.elements = {
        {{.id = u"b24"_s, .role = ProfileSystemElementRole::glazingBead, .glassUnitThicknessesMm = {24}}},
        productionKey({}, u"s"_s)};
    EXPECT_TRUE(fillingBeadMessage(facts).contains(u"52 мм"_s));
    facts.draft.modules[0].construction.profileSnapshot->glazingBeadElementsByThickness = {{52, {.id = u"b52"_s}}};
    EXPECT_TRUE(fillingBeadMessage(facts).isEmpty());
}

// What a member could choose and would lose again at once is not offered.
TEST(OfferedFillings, areThoseThatAGlazingBeadHolds)
{
    PositionFacts facts{.draft = singlePositionDraft({.profileSnapshot = ProfileSnapshot{.id = u"s"_s}})};
    facts.production.catalogs.glassTypes = {
        {.id = u"thin"_s, .thicknessMm = 24}, {.id = u"thick"_s, .thicknessMm = 40}};
    const auto offeredWith = [&facts](const QList<ProfileCatalogElement>& elements) {
        facts.production.elements = {elements, productionKey({}, u"s"_s)};
        QStringList ids;
        for (const ConstructorCatalogItem& filling : offeredFillingChoices(facts))
            ids.append(filling.id);
        return ids;
    };
    const ProfileCatalogElement bead{.role = ProfileSystemElementRole::glazingBead, .glassUnitThicknessesMm = {24}};
    const ProfileCatalogElement unmeasured{.role = ProfileSystemElementRole::glazingBead};
    EXPECT_EQ(offeredWith({bead}), QStringList(u"thin"_s));
    EXPECT_TRUE(offeredWith({unmeasured}).isEmpty());
    EXPECT_EQ(offeredWith({}).size(), 2) << "nothing is known of its beads";
}

TEST(FillingMenu, theChosenFillingIsAlwaysInIt)
{
    FillingSectionModel model{.mode = GlassSelectionMode::selectNow, .chosenId = u"e"_s};
    for (const QString& id : {u"a"_s, u"b"_s, u"c"_s, u"d"_s, u"e"_s})
        model.offered.append(unit(id));
    FillingMenu menu = buildFillingMenuEntries(model, {}, colorsOf(nullptr));
    EXPECT_TRUE(menu.entries.first().noFilling);
    EXPECT_EQ(menu.entries.last().id, u"e"_s);
    EXPECT_TRUE(menu.rows.last().isCurrent);
    EXPECT_EQ(menu.rows.size(), menu.entries.size());

    model.isMixed = true;
    menu = buildFillingMenuEntries(model, {}, colorsOf(nullptr));
    EXPECT_TRUE(std::ranges::none_of(menu.rows, &PopupRow::isCurrent));
}

TEST(FillingMenu, aFillingCorrectedSinceItWasChosenIsNotTheChosenOne)
{
    const GlassSnapshot chosen{.id = u"g"_s, .formula = u"4М1-10-4И"_s, .thicknessMm = 18};
    const PositionFacts facts{.draft = singlePositionDraft({.glassSnapshot = chosen})};
    const auto model = [&facts](const QString& formula, int thicknessMm) {
        return fillingSectionModel(
            facts, {OfferedFilling({.id = u"g"_s, .name = formula, .formula = formula, .thicknessMm = thicknessMm})});
    };
    EXPECT_EQ(model(u"4М1-10-4И"_s, 18).currentId(), u"g"_s);
    for (const FillingSectionModel& changed : {model(u"4М1-16-4И"_s, 18), model(u"4М1-10-4И"_s, 24)}) {
        EXPECT_EQ(changed.formerLabel, u"4М1-10-4И (18 мм) — изменён в справочнике"_s);
        const FillingMenu menu = buildFillingMenuEntries(changed, {}, colorsOf(nullptr));
        EXPECT_TRUE(std::ranges::none_of(menu.rows, &PopupRow::isCurrent)) << "it can be taken instead";
    }
}

TEST(AreaFillingDialog, aFillingCorrectedSinceItWasChosenIsNotMarked)
{
    const GlassSnapshot own{.id = u"4-16-4"_s, .formula = u"4-16-4"_s, .thicknessMm = 24};
    for (const bool isCorrected : {false, true}) {
        OfferedFilling offered = unit(own.id);
        if (isCorrected)
            offered.item.formula = u"4-10-4"_s;
        auto* page = new QWidget;
        const TestWindow window(page);
        auto* dialog = new AreaFillingDialog({.own = own, .offered = {offered}});
        const auto chosen = openDialog(*page, dialog);
        ASSERT_TRUE(shows(window, own.id));
        const auto icons = dialog->findChildren<IconView*>(); // of the common filling, and the mark
        EXPECT_EQ(icons.size(), isCorrected ? 1 : 2);
    }
}

TEST(FillingPicker, allGlassUnitsOpenOnlyWhenThereAreSome)
{
    FillingPicker picker(nullptr);
    const QList<Button*> buttons = picker.findChildren<Button*>();
    ASSERT_EQ(buttons.size(), 1);
    picker.show(FillingSectionModel());
    EXPECT_FALSE(buttons[0]->isEnabled());
    picker.show({.offered = {unit(u"a"_s)}});
    EXPECT_TRUE(buttons[0]->isEnabled());
}

TEST(GlassUnitFilters, aFormulaTellsTheThicknessesOfItsPanes)
{
    for (const auto& [formula, panes] : {std::pair(u"4-16Ar-4"_s, std::set{4}), {u"6-12-4-10-5"_s, {4, 5, 6, 10, 12}},
             {u"4,0-14-4.5"_s, {4}}, {u"44.1/99999999999999"_s, {}}, {u"4М1-"_s, {4}}})
        EXPECT_EQ(paneThicknessesOfFormula({.formula = formula}), panes) << formula.toStdString();
}

TEST(GlassUnitFilters, thicknessesWidenAndFeaturesNarrow)
{
    const GlassUnits units({unit(u"4-16Ar-4"_s, {u"Триплекс"_s}, 0, u"Б"_s),
                               unit(u"6-10-6"_s, {u"триплекс"_s, u"закаленное"_s}, 0, u"А"_s),
                               unit(u"5-14-5"_s, {u"Триплекс"_s}), other(u"4"_s, u"single_glass"_s)},
        {});
    const auto found = [&units](const GlassUnitFilters& filters) {
        QStringList ids;
        for (const int at : units.filteredGlassUnits(filters))
            ids.append(units.all()[at].item.id);
        return ids.join(u' ');
    };
    EXPECT_EQ(found({}), u"5-14-5 6-10-6 4-16Ar-4"_s); // by supplier, those without one first
    EXPECT_EQ(found({.paneThicknesses = {4, 6}}), u"6-10-6 4-16Ar-4"_s);
    EXPECT_EQ(found({.paneThicknesses = {4, 6}, .features = FillingFeature::triplex | FillingFeature::tempered}),
        u"6-10-6"_s);
    EXPECT_EQ(found({.search = u" aR "_s}), u"4-16Ar-4"_s);
    for (const QString& typed : {u"4M1-"_s, u"4М1-"_s, u"4m"_s}) // Latin and Cyrillic
        EXPECT_EQ(GlassUnits({unit(u"4М1-16-4М1"_s), unit(u"4M1-10-4M1"_s), unit(u"4-16-4"_s)}, {})
                      .filteredGlassUnits({.search = typed})
                      .size(),
            2)
            << typed.toStdString();
    EXPECT_EQ(found({.supplier = u"А"_s}), u"6-10-6"_s);
    EXPECT_EQ(found({.glassUnitThicknesses = {32}}), QString());
}

TEST(AllGlassUnits, escapeAsksNothingAboutWhatWasLookedFor)
{
    auto* page = new QWidget;
    const TestWindow window(page);
    const auto chosen = openDialog(*page, new AllGlassUnitsDialog({unit(u"4-16-4"_s)}, {}, {}));
    type(window, u"Поиск"_s, u"32"_s);
    press(window, Qt::Key_Escape);
    EXPECT_TRUE(waitFor([&] { return chosen.isFinished(); }));
}

} // namespace fillings_test
