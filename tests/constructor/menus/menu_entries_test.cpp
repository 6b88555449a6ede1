#include "constructor/menus/menu_entries.h"

#include "construction/edits/extenders.h"
#include "construction/edits/mirror.h"
#include "constructor/menus/cut_adjustment_dialog.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>

namespace menu_entries_test {

using namespace Qt::StringLiterals;

namespace {

PositionFacts factsOf(const Construction& construction)
{
    return {.draft = singlePositionDraft(construction)};
}

PositionFacts factsOf(QStringView sample)
{
    return factsOf(sampleConstruction(sample));
}

// The texts that can be chosen; a mark stands before the present state.
template <typename Menu> QStringList textsOf(const Menu& menu)
{
    QStringList texts;
    for (const auto& [key, row] : menu)
        if (row.kind == PopupRow::Kind::choice && row.isEnabled)
            texts.append((row.isCurrent ? u"✓"_s : QString()) + row.text);
    return texts;
}

template <typename Menu> QString oneLine(const Menu& menu)
{
    return textsOf(menu).join(u", "_s);
}

AreaTarget areaOf(const QString& leaf, int sash = 0)
{
    return {.leafId = leaf, .sash = sash, .cellPath = u"0"_s};
}

template <typename Value> const PopupRow* rowOf(const QList<MenuEntry<Value>>& menu, const Value& value)
{
    const auto found = std::ranges::find(menu, value, &MenuEntry<Value>::value);
    return found == menu.end() ? nullptr : &found->row;
}

} // namespace

TEST(MenuEntries, anAreaOffersWhatCanBeBuiltThere)
{
    const struct {
        QString sample, leaf;
        QString offered;
    } cases[] = {
        {u"fixed"_s, u"A"_s,
            u"Выбор заполнения, ─  Горизонтально, |  Вертикально, ✓Глухое, Поворотное, Откидное, Поворотно-откидное, Штульп"_s},
        {u"turn"_s, u"A"_s,
            u"Выбор заполнения, ─  Горизонтальный, |  Вертикальный, Глухое, ✓Поворотное, Откидное, Поворотно-откидное, "
            "Штульп, Петли справа, ✓Петли слева"_s},
        {u"triangle"_s, u"A"_s, u"Выбор заполнения"_s},
        {u"arch-with-legs"_s, u"A"_s, u"Выбор заполнения"_s},
        {u"arch-with-legs"_s, u"B"_s,
            u"Выбор заполнения, Глухое, Поворотное, Откидная фрамуга, ✓Поворотно-откидное, Штульповая пара, "
            "Петли справа, ✓Петли слева"_s},
    };
    for (const auto& [sample, leaf, offered] : cases)
        EXPECT_EQ(oneLine(areaMenuEntries(factsOf(sample), areaOf(leaf))), offered) << qPrintable(sample);

    Construction arch = sampleConstruction(u"arch-with-legs");
    arch.rootSection = fixedPane(u"A"_s);
    const AreaMenu whole = areaMenuEntries(factsOf(arch), areaOf(u"A"_s));
    EXPECT_EQ(rowOf(whole, AreaCommand::splitIntoColumns)->text, u"|  Вертикально (недоступно)"_s);
    EXPECT_TRUE(rowOf(whole, AreaCommand::splitIntoRows)->isEnabled);
}

TEST(MenuEntries, aDoorNeedsASashProfileOfItsOwn)
{
    PositionFacts facts = factsOf(u"fixed");
    const auto offersDoor = [&] { return rowOf(areaMenuEntries(facts, areaOf(u"A"_s)), AreaCommand::openOfficeDoor); };
    EXPECT_FALSE(offersDoor());
    facts.production.elements = {{{.id = u"S"_s,
                                     .role = ProfileSystemElementRole::sash,
                                     .name = u"Створка дверная"_s,
                                     .notes = u"[PROFILE_USAGE:door_sash_inward]"_s}},
        u"1"_s};
    EXPECT_TRUE(offersDoor());
    facts.production.elements.expect();
    EXPECT_FALSE(offersDoor());
}

TEST(MenuEntries, aShtulpHalfIsNamedByWhoLeads)
{
    const PositionFacts facts = factsOf(u"shtulp-left");
    EXPECT_EQ(oneLine(shtulpHalfMenuEntries(facts, areaOf(u"A"_s, 1))),
        u"Выбор заполнения, ─  Импост в створке, |  Импост в створке, ✓Ведущая слева, Ведущая справа, "
        "Преобразовать в глухое"_s);
    for (const auto& [sash, heading] : {std::pair(0, u"Ведущая створка"_s), {1, u"Ведомая створка"_s}})
        EXPECT_EQ(shtulpHalfMenuEntries(facts, areaOf(u"A"_s, sash))[3].row.text, heading);
}

TEST(MenuEntries, mullionsOfferWhatTheirSelectionAllows)
{
    const Construction window = sampleConstruction(u"three-parts");
    const DivisionKey mullion{.nodeId = window.rootSection.paneId};
    EXPECT_EQ(oneLine(sectionMullionMenuEntries(window, mullion, 1)),
        u"Равное по стёклам, Поставить по середине, Корректировка длины реза, Удалить деление"_s);
    EXPECT_TRUE(rowOf(sectionMullionMenuEntries(window, mullion, 2), u"equal_axis"_s));
    EXPECT_FALSE(rowOf(
        sectionMullionMenuEntries(sampleConstruction(u"trapezoid-divided"), mullion, 1), u"cut_length_adjustment"_s));
    EXPECT_EQ(oneLine(sashMullionMenuEntries(1, false)), u"Поставить по середине, Удалить"_s);
    EXPECT_EQ(oneLine(sashMullionMenuEntries(2, false)), u"Равное по стёклам, Удалить выделенные"_s);
    EXPECT_EQ(oneLine(sashMullionMenuEntries(2, true)), u"Равное по стёклам, Удалить"_s);
}

TEST(MenuEntries, aSideTakesExtendersOrAConnector)
{
    using enum AdditionalProfileSide;
    PositionFacts facts = factsOf(u"fixed");
    facts.draft.modules[0].construction.profileSnapshot = ProfileSnapshot{.id = u"s70"_s};
    facts.production.elements = {{}, productionKey(facts.production.productionId, u"s70"_s)};
    const auto offered = [&](AdditionalProfileSide side) { return oneLine(sideFrameMenuEntries(facts, side, true)); };
    const auto reason = [&](AdditionalProfileSide side, const QString& key) {
        return rowOf(sideFrameMenuEntries(facts, side, true), key)->detail;
    };
    EXPECT_EQ(offered(left), u"Соединитель и новое изделие, Дополнительный профиль"_s);
    EXPECT_EQ(offered(bottom), u"Дополнительный профиль"_s);
    EXPECT_EQ(oneLine(sideFrameMenuEntries(facts, left, false)), u"Дополнительный профиль"_s);
    PositionFacts changed = facts;
    changed.draft.modules[0].construction.profileSnapshot->id = u"another system"_s;
    EXPECT_EQ(
        rowOf(sideFrameMenuEntries(changed, left, true), u"add"_s)->detail, u"Профили этой системы ещё загружаются"_s);
    changed.draft.modules[0].construction.outerShape = trapezoidOuterShape(1400, 1400, 900);
    EXPECT_FALSE(rowOf(sideFrameMenuEntries(changed, top, true), u"connector"_s));

    Construction extended = withExtenders(
        facts.construction(), left, QList<AdditionalProfileItem>(mostExtendersPerSide, extender(left, 0, 40)));
    facts = factsOf(extended);
    EXPECT_EQ(offered(left), u"Управлять стеком"_s);
    EXPECT_EQ(reason(left, u"add"_s), u"Достигнут лимит: 5 профилей на стороне"_s);
    EXPECT_EQ(reason(left, u"connector"_s), u"Сначала удалите расширитель с этой стороны"_s);

    facts.draft.connections = {{.fromModuleIndex = 1, .toModuleIndex = 2, .side = u"right"_s}};
    EXPECT_EQ(offered(right), QString());
    EXPECT_EQ(reason(right, u"add"_s), u"Сторона занята межрамным соединителем"_s);
}

TEST(MenuEntries, aCorrectionIsAWholeNumberUpToFifty)
{
    EXPECT_EQ(cutAdjustmentFrom(u" 25 "_s), 25);
    EXPECT_EQ(cutAdjustmentFrom(u"+50"_s), 50);
    EXPECT_EQ(cutAdjustmentFrom(u"-50"_s), -50);
    for (const QString& text : {u"25.5"_s, u"51"_s, u""_s, u"ab"_s, u"−12"_s})
        EXPECT_FALSE(cutAdjustmentFrom(text)) << qPrintable(text);
}

} // namespace menu_entries_test
