#include "constructor/menus/menu_entries.h"

#include "construction/edits/divisions.h"
#include "construction/edits/extenders.h"
#include "construction/edits/module_edits.h"
#include "construction/geometry/pane_layout.h"
#include "construction/profiles/element_lists.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

class Entries {
public:
    void beginGroup(const QString& heading) // a line divides it from what stands before it
    {
        if (!menu_.isEmpty())
            menu_.append({{}, PopupRow::divider()});
        addHeading(heading);
    }
    void addHeading(const QString& text) { menu_.append({{}, PopupRow::heading(text)}); }
    void add(const QString& key, const PopupRow& row) { menu_.append({key, row}); }
    void add(const MenuEntry<QString>& entry) { menu_.append(entry); }
    void addChecked(const QString& key, const QString& text, bool isCurrent)
    {
        add(key, {.text = text, .isCurrent = isCurrent});
    }
    // What the construction leaves no room for is shown all the same: people look for it.
    void addSplit(const QString& key, const QString& text, bool isPossible)
    {
        add(key,
            {.text = isPossible ? text : text + u" (недоступно)"_s,
                .icon = key.endsWith(u'v') ? u"vertical_split"_s : u"horizontal_split"_s,
                .isEnabled = isPossible});
    }

    KeyedMenu take() { return std::move(menu_); }

private:
    KeyedMenu menu_;
};

bool isCurved(OuterShapeKind outline)
{
    return outline != OuterShapeKind::rect && outline != OuterShapeKind::trapezoid;
}

// A press on the profile of a sash whose glass is divided names none of its cells.
bool isOneGlass(const Construction& construction, const AreaTarget& area)
{
    const PaneLayout layout = layoutPanes(construction);
    const LeafArea* leaf = layout.leaf(area.leafId);
    if (!leaf || leaf->sashes.isEmpty())
        return leaf;
    return area.sash < leaf->sashes.size()
        && std::ranges::any_of(
            leaf->sashes[area.sash].cells, [&](const GlassCell& cell) { return cell.path == area.cellPath; });
}

void addFilling(Entries& entries, const Construction& construction, const AreaTarget& area)
{
    if (!isOneGlass(construction, area))
        return;
    entries.beginGroup(u"Заполнение"_s);
    entries.add(u"filling_selection"_s, {.text = u"Выбор заполнения"_s, .icon = u"layers"_s});
}

void addLeadingSash(Entries& entries, const SectionNode& leaf, const QString& prefix)
{
    entries.beginGroup(u"Ведущая створка"_s);
    entries.addChecked(prefix + u"left"_s, u"Ведущая слева"_s, leaf.shtulpLeadingSide == "left"_L1);
    entries.addChecked(prefix + u"right"_s, u"Ведущая справа"_s, leaf.shtulpLeadingSide == "right"_L1);
}

void addOpeningTypes(Entries& entries, const SectionNode& leaf, bool isArchSash, bool isDoorOffered)
{
    entries.beginGroup(u"Тип открывания"_s);
    entries.addHeading(u"Обычные окна"_s);
    entries.add(openingTypeMenuEntry(leaf, OpeningType::fixed, u"Глухое"_s));
    entries.add(openingTypeMenuEntry(leaf, OpeningType::turn, u"Поворотное"_s));
    entries.add(openingTypeMenuEntry(leaf, OpeningType::tilt, isArchSash ? u"Откидная фрамуга"_s : u"Откидное"_s));
    entries.add(openingTypeMenuEntry(leaf, OpeningType::turnTilt, u"Поворотно-откидное"_s));
    entries.add(openingTypeMenuEntry(leaf, OpeningType::shtulp, isArchSash ? u"Штульповая пара"_s : u"Штульп"_s));
    if (isDoorOffered) {
        entries.beginGroup(u"Двери"_s);
        entries.add(openingTypeMenuEntry(
            leaf, OpeningType::turn, u"Дверь офисная"_s, SectionProfileUsage::officeDoor, u"type_office_door"_s));
    }
    const OpeningTraits opening = traitsOf(leaf.openingType);
    if (opening.isHungAtSide && !opening.isPair()) {
        entries.beginGroup(u"Петли"_s);
        entries.addChecked(u"hinge_left"_s, u"Петли справа"_s, leaf.handleSide == "left"_L1);
        entries.addChecked(u"hinge_right"_s, u"Петли слева"_s, leaf.handleSide == "right"_L1);
    }
    if (opening.isPair())
        addLeadingSash(entries, leaf, u"shtulp_lead_"_s);
}

} // namespace

MenuEntry<QString> openingTypeMenuEntry(
    const SectionNode& leaf, OpeningType type, const QString& label, SectionProfileUsage usage, const QString& key)
{
    PopupRow row{.text = label, .isCurrent = leaf.openingType == type && leaf.profileUsage == usage, .isRadio = true};
    return {key.isEmpty() ? u"type_"_s + nameOf(type) : key, row};
}

bool officeDoorAvailable(const ProductionData& production)
{
    const auto& elements = production.elements;
    return !elements.isLoading && elements.error.isEmpty()
        && std::ranges::any_of(
            elements.value, [](const ProfileCatalogElement& element) { return isDoorSashElement(element); });
}

KeyedMenu areaMenuEntries(const PositionFacts& facts, const AreaTarget& area)
{
    const Construction& construction = facts.construction();
    const SectionNode* leaf = findNode(construction.rootSection, area.leafId);
    if (!leaf)
        return {};
    const NonstandardProductionRules& rules = facts.production.rules.value.nonstandard;
    const auto isPossible = [&](const QString& key) {
        return applyAreaMenuAction(facts.draft, area, key, rules) != construction;
    };
    const SectionNode* archSash = archLowerSash(construction);
    const bool isArchSash = archSash && archSash->paneId == leaf->paneId;
    const bool isStraight = !isCurved(construction.outerShape.kind);

    Entries entries;
    addFilling(entries, construction, area);
    if (!isOpeningLeaf(*leaf)) {
        const bool isRow = isPossible(u"split_h"_s), isColumn = isPossible(u"split_v"_s);
        if (isStraight || isRow || isColumn) {
            entries.beginGroup(u"Разделить секцию"_s);
            entries.addSplit(u"split_h"_s, u"─  Горизонтально"_s, isRow);
            entries.addSplit(u"split_v"_s, u"|  Вертикально"_s, isColumn);
        }
    } else if (isStraight && leaf->openingType != OpeningType::shtulp) {
        entries.beginGroup(u"Импост в створке"_s);
        entries.addSplit(u"inner_split_h"_s, u"─  Горизонтальный"_s, isPossible(u"inner_split_h"_s));
        entries.addSplit(u"inner_split_v"_s, u"|  Вертикальный"_s, isPossible(u"inner_split_v"_s));
    }
    if (isStraight || isArchSash)
        addOpeningTypes(entries, *leaf, isArchSash, !isArchSash && officeDoorAvailable(facts.production));
    return entries.take();
}

KeyedMenu shtulpHalfMenuEntries(const PositionFacts& facts, const AreaTarget& area)
{
    const Construction& construction = facts.construction();
    const SectionNode* leaf = findNode(construction.rootSection, area.leafId);
    if (!leaf)
        return {};
    const bool isLeading = (leaf->shtulpLeadingSide == "left"_L1) == (area.sash == 0);
    const SectionNode* archSash = archLowerSash(construction);

    Entries entries;
    addFilling(entries, construction, area);
    entries.beginGroup(isLeading ? u"Ведущая створка"_s : u"Ведомая створка"_s);
    if (!archSash || archSash->paneId != leaf->paneId)
        for (const auto& [key, text] :
            {std::pair(u"inner_h"_s, u"─  Импост в створке"_s), std::pair(u"inner_v"_s, u"|  Импост в створке"_s)})
            entries.addSplit(key, text, applyAreaMenuAction(facts.draft, area, key) != construction);
    addLeadingSash(entries, *leaf, u"lead_"_s);
    entries.beginGroup(u"Тип секции"_s);
    entries.add(u"to_fixed"_s, {.text = u"Преобразовать в глухое"_s, .icon = u"crop_square"_s});
    return entries.take();
}

KeyedMenu sectionMullionMenuEntries(const Construction& construction, const DivisionKey& mullion, qsizetype selected)
{
    Entries entries;
    entries.add(u"equal_glass"_s, {.text = u"Равное по стёклам"_s, .icon = u"view_column"_s});
    if (selected > 1) {
        entries.add(u"equal_axis"_s, {.text = u"Равное по оси"_s, .icon = u"linear_scale"_s});
        entries.add({}, PopupRow::divider());
    }
    entries.add(u"align"_s,
        {.text = u"Выровнять по оси"_s,
            .icon = u"align_horizontal_center"_s,
            .isEnabled = hasMullionToAlignWith(construction, mullion)});
    entries.add(u"center"_s, {.text = u"Поставить по середине"_s, .icon = u"vertical_align_center"_s});
    if (construction.outerShape.kind == OuterShapeKind::rect)
        entries.add(u"cut_length_adjustment"_s, {.text = u"Корректировка длины реза"_s, .icon = u"straighten"_s});
    entries.add({}, PopupRow::divider());
    entries.add(u"remove_impost"_s, {.text = u"Удалить деление"_s, .icon = u"delete"_s, .isDestructive = true});
    return entries.take();
}

KeyedMenu sashMullionMenuEntries(qsizetype selected, bool isInShtulpHalf)
{
    Entries entries;
    if (selected > 1)
        entries.add(u"equal"_s, {.text = u"Равное по стёклам"_s, .icon = u"horizontal_distribute"_s});
    else
        entries.add(u"center"_s, {.text = u"Поставить по середине"_s, .icon = u"vertical_align_center"_s});
    entries.add({}, PopupRow::divider());
    entries.add(u"delete"_s,
        {.text = selected > 1 && !isInShtulpHalf ? u"Удалить выделенные"_s : u"Удалить"_s,
            .icon = u"delete"_s,
            .isDestructive = true});
    return entries.take();
}

KeyedMenu sideFrameMenuEntries(const PositionFacts& facts, AdditionalProfileSide side, bool canStartAssembly)
{
    const Construction& construction = facts.construction();
    const qsizetype count = additionalProfilesOnSide(construction.additionalProfiles, side).size();
    const bool isJoined = occupiedModuleSides(facts.draft).contains(side);
    const bool isFull = count >= mostExtendersPerSide;

    Entries entries;
    entries.addHeading(u"Рама • "_s + sideName(side));
    if (canStartAssembly && !isCurved(construction.outerShape.kind) && side != AdditionalProfileSide::bottom
        && !isJoined) {
        entries.add(u"connector"_s,
            {.text = u"Соединитель и новое изделие"_s,
                .detail = count > 0 ? u"Сначала удалите расширитель с этой стороны"_s
                                    : u"Создать сборную позицию через эту сторону"_s,
                .icon = u"device_hub"_s,
                .isEnabled = count == 0});
        entries.add({}, PopupRow::divider());
    }
    const QString reason = isJoined ? u"Сторона занята межрамным соединителем"_s
        : isFull                    ? u"Достигнут лимит: 5 профилей на стороне"_s
                                    : QString();
    entries.add(u"add"_s,
        {.text = count > 0 ? u"Добавить ещё один дополнительный профиль"_s : u"Дополнительный профиль"_s,
            .detail = reason,
            .icon = u"add"_s,
            .isEnabled = reason.isEmpty()});
    if (count > 0)
        entries.add(u"manage"_s, {.text = u"Управлять стеком"_s, .icon = u"layers"_s});
    return entries.take();
}
