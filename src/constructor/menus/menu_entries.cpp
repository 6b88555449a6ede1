/*
 * Decides which entries the canvas menus show, which of them are enabled and which are marked as
 * current. Area menus carry an AreaCommand; the mullion and frame menus carry a string key that
 * the code opening the menu compares with literals, so a key renamed here has to be renamed there
 * too. Whether a split is possible is found by trying it with applyAreaMenuAction and comparing
 * the outcome with the present construction. The private helpers add whole groups to an Entries
 * collector, which keeps the order of the calls.
 */
#include "constructor/menus/menu_entries.h"

#include "construction/edits/divisions.h"
#include "construction/edits/extenders.h"
#include "construction/edits/module_edits.h"
#include "construction/geometry/pane_layout.h"
#include "construction/opening_words.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/element_lists.h"
#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Collects the rows of one menu in the order of the calls. Value is what the menu gives back for a
// pick: a command for areas, a string key for mullions and the frame.
template <typename Value> class Entries {
public:
    void beginGroup(const QString& heading) // a line divides it from what stands before it
    {
        // The first group gets no divider, so it doesn't matter which groups were left out before
        // it: without the filling group, the menu simply starts with the next heading.
        if (!menu_.isEmpty())
            menu_.append({{}, PopupRow::divider()});
        addHeading(heading);
    }
    void addHeading(const QString& text) { menu_.append({{}, PopupRow::heading(text)}); }
    void add(const Value& value, const PopupRow& row) { menu_.append({value, row}); }
    void add(const MenuEntry<Value>& entry) { menu_.append(entry); }
    void addChecked(const Value& value, const QString& text, bool isCurrent)
    {
        add(value, {.text = text, .isCurrent = isCurrent});
    }

    // Moves the list out, so it has to be the last call on the collector.
    QList<MenuEntry<Value>> take() { return std::move(menu_); }

private:
    QList<MenuEntry<Value>> menu_;
};
using AreaEntries = Entries<AreaCommand>;

// What the construction leaves no room for is shown all the same: people look for it.
void addSplit(AreaEntries& entries, AreaCommand command, const QString& text, bool isPossible)
{
    // Both column commands are named because splitting a section and dividing a sash share this
    // function and its icons.
    const bool isColumns = command == AreaCommand::splitIntoColumns || command == AreaCommand::divideSashIntoColumns;
    entries.add(command,
        {.text = isPossible ? text : text + u" (недоступно)"_s,
            .icon = isColumns ? u"vertical_split"_s : u"horizontal_split"_s,
            .isEnabled = isPossible});
}

// Whatever is neither a rectangle nor a trapezoid counts as curved, so a new kind of outline will
// do so too unless it is added here.
bool isCurved(OuterShapeKind outline)
{
    return outline != OuterShapeKind::rect && outline != OuterShapeKind::trapezoid;
}

// A press on the profile of a sash whose glass is divided names none of its cells.
bool isOneGlass(const Construction& construction, const AreaTarget& area)
{
    const PaneLayout layout = layoutPanes(construction);
    const LeafArea* leaf = layout.leaf(area.leafId);
    // The pointer itself is the answer: null, for a leaf that the layout doesn't have, gives
    // false, and a leaf without sashes gives true, being one glass as a whole.
    if (!leaf || leaf->sashes.isEmpty())
        return leaf;
    // The index is compared with the size before it is used. In a sash with two cells, a path that
    // names neither of them gives false.
    return area.sash < leaf->sashes.size()
        && std::ranges::any_of(
            leaf->sashes[area.sash].cells, [&](const GlassCell& cell) { return cell.path == area.cellPath; });
}

void addFilling(AreaEntries& entries, const Construction& construction, const AreaTarget& area)
{
    // Leaves out the heading together with the entry, so no empty group remains.
    if (!isOneGlass(construction, area))
        return;
    entries.beginGroup(u"Заполнение"_s);
    entries.add(AreaCommand::chooseFilling, {.text = u"Выбор заполнения"_s, .icon = u"layers"_s});
}

// Used by the menu of the whole leaf and by that of a shtulp half. If shtulpLeadingSide is neither
// "left" nor "right", neither entry is checked.
void addLeadingSash(AreaEntries& entries, const SectionNode& leaf)
{
    entries.beginGroup(u"Ведущая створка"_s);
    entries.addChecked(AreaCommand::leadLeft, u"Ведущая слева"_s, leaf.shtulpLeadingSide == "left"_L1);
    entries.addChecked(AreaCommand::leadRight, u"Ведущая справа"_s, leaf.shtulpLeadingSide == "right"_L1);
}

void addOpeningTypes(AreaEntries& entries, const SectionNode& leaf, bool isArchSash, bool isDoorOffered)
{
    entries.beginGroup(u"Тип открывания"_s);
    entries.addHeading(u"Обычные окна"_s);
    for (const OpeningType type : allOpeningTypes()) {
        // Only the tilt and shtulp types have names of their own in the sash of an arch; the
        // others use the general window word with a capital.
        const QString name = isArchSash && type == OpeningType::tilt ? u"Откидная фрамуга"_s
            : isArchSash && type == OpeningType::shtulp              ? u"Штульповая пара"_s
                                                                     : capitalized(wordsOf(type).window.toString());
        entries.add(openingTypeMenuEntry(leaf, type, name));
    }
    if (isDoorOffered) {
        entries.beginGroup(u"Двери"_s);
        // The door is a turn sash with another profile usage, not an opening type of its own,
        // which is why it is added apart from the loop.
        entries.add(openingTypeMenuEntry(leaf, OpeningType::turn, u"Дверь офисная"_s, SectionProfileUsage::officeDoor));
    }
    const OpeningTraits opening = traitsOf(leaf.openingType);
    // Hinges sit opposite the handle, so label and command are crossed on purpose: handleLeft
    // reads "Петли справа" and is checked when handleSide is "left". A pair gets the choice of the
    // leading sash instead.
    if (opening.isHungAtSide && !opening.isPair()) {
        entries.beginGroup(u"Петли"_s);
        entries.addChecked(AreaCommand::handleLeft, u"Петли справа"_s, leaf.handleSide == "left"_L1);
        entries.addChecked(AreaCommand::handleRight, u"Петли слева"_s, leaf.handleSide == "right"_L1);
    }
    if (opening.isPair())
        addLeadingSash(entries, leaf);
}

} // namespace

MenuEntry<AreaCommand> openingTypeMenuEntry(
    const SectionNode& leaf, OpeningType type, const QString& label, SectionProfileUsage usage)
{
    // Type and usage both have to match. A turn leaf with the officeDoor usage therefore marks the
    // door entry, and a turn leaf with another usage does not.
    PopupRow row{.text = label, .isCurrent = leaf.openingType == type && leaf.profileUsage == usage, .isRadio = true};
    // The usage is looked at before the type: an office door has its own command, whatever type
    // was passed.
    return {usage == SectionProfileUsage::officeDoor ? AreaCommand::openOfficeDoor : commandFor(type), row};
}

bool officeDoorAvailable(const ProductionData& production)
{
    // Null as long as there is no list of elements; the answer is then no, just as for a list
    // without a door sash.
    const auto* elements = production.elements.get();
    return elements && std::ranges::any_of(*elements, [](const ProfileCatalogElement& element) {
        return isDoorSashElement(element);
    });
}

AreaMenu areaMenuEntries(const PositionFacts& facts, const AreaTarget& area)
{
    const Construction& construction = facts.construction();
    const SectionNode* leaf = findNode(construction.rootSection, area.leafId);
    if (!leaf)
        return {};
    const NonstandardProductionRules& rules = facts.production.rules.shown().nonstandard;
    // Tries the command on the draft and stores the outcome nowhere; an outcome equal to the
    // present construction counts as not possible. Each call is a whole edit and a comparison, so
    // a result needed twice is better kept, as isRow and isColumn are.
    const auto isPossible = [&](AreaCommand command) {
        return applyAreaMenuAction(facts.draft, area, command, rules) != construction;
    };
    // An arch has at most one such sash; comparing the pane ids tells whether this leaf is it.
    const SectionNode* archSash = archLowerSash(construction);
    const bool isArchSash = archSash && archSash->paneId == leaf->paneId;
    const bool isStraight = !isCurved(construction.outerShape.kind);

    AreaEntries entries;
    addFilling(entries, construction, area);
    // A leaf that doesn't open can be split into sections, while an opening one can get an impost
    // in its sash.
    if (!isOpeningLeaf(*leaf)) {
        const bool isRow = isPossible(AreaCommand::splitIntoRows), isColumn = isPossible(AreaCommand::splitIntoColumns);
        // On a straight outline the group always appears, with an impossible split disabled. On a
        // curved one it appears only if at least one of the splits works.
        if (isStraight || isRow || isColumn) {
            entries.beginGroup(u"Разделить секцию"_s);
            addSplit(entries, AreaCommand::splitIntoRows, u"─  Горизонтально"_s, isRow);
            addSplit(entries, AreaCommand::splitIntoColumns, u"|  Вертикально"_s, isColumn);
        }
    } else if (isStraight && leaf->openingType != OpeningType::shtulp && leaf->openingType != OpeningType::unknown) {
        // A shtulp pair gets no impost entries here, as they belong to the menu of its halves.
        entries.beginGroup(u"Импост в створке"_s);
        addSplit(entries, AreaCommand::divideSashIntoRows, u"─  Горизонтальный"_s,
            isPossible(AreaCommand::divideSashIntoRows));
        addSplit(entries, AreaCommand::divideSashIntoColumns, u"|  Вертикальный"_s,
            isPossible(AreaCommand::divideSashIntoColumns));
    }
    // Under a curved outline only the lower sash of an arch can change its opening type, and that
    // sash is never offered the office door.
    if (isStraight || isArchSash)
        addOpeningTypes(entries, *leaf, isArchSash, !isArchSash && officeDoorAvailable(facts.production));
    return entries.take();
}

AreaMenu shtulpHalfMenuEntries(const PositionFacts& facts, const AreaTarget& area)
{
    const Construction& construction = facts.construction();
    const SectionNode* leaf = findNode(construction.rootSection, area.leafId);
    if (!leaf)
        return {};
    // Sash 0 is the left half. A half leads when the side and the half agree: "left" with sash 0
    // is true == true, and "right" with sash 1 is false == false, so both lead; "left" with sash 1
    // follows.
    const bool isLeading = (leaf->shtulpLeadingSide == "left"_L1) == (area.sash == 0);
    const SectionNode* archSash = archLowerSash(construction);

    AreaEntries entries;
    addFilling(entries, construction, area);
    entries.beginGroup(isLeading ? u"Ведущая створка"_s : u"Ведомая створка"_s);
    // The sash of an arch gets no impost entries. For other pairs each division is tried as in
    // areaMenuEntries, and an impossible one is shown disabled.
    if (!archSash || archSash->paneId != leaf->paneId)
        for (const auto& [command, text] : {std::pair(AreaCommand::divideSashIntoRows, u"─  Импост в створке"_s),
                 std::pair(AreaCommand::divideSashIntoColumns, u"|  Импост в створке"_s)})
            addSplit(entries, command, text, applyAreaMenuAction(facts.draft, area, command) != construction);
    addLeadingSash(entries, *leaf);
    entries.beginGroup(u"Тип секции"_s);
    entries.add(AreaCommand::pairToFixed, {.text = u"Преобразовать в глухое"_s, .icon = u"crop_square"_s});
    return entries.take();
}

// `selected` is the size of the whole selection, while `mullion` is the clicked division, which
// alone decides whether aligning is enabled.
KeyedMenu sectionMullionMenuEntries(const Construction& construction, const DivisionKey& mullion, qsizetype selected)
{
    Entries<QString> entries;
    entries.add(u"equal_glass"_s, {.text = u"Равное по стёклам"_s, .icon = u"view_column"_s});
    // Equal spacing by axis needs at least two divisions, but equal glass is offered even for one.
    if (selected > 1) {
        entries.add(u"equal_axis"_s, {.text = u"Равное по оси"_s, .icon = u"linear_scale"_s});
        entries.add({}, PopupRow::divider());
    }
    entries.add(u"align"_s,
        {.text = u"Выровнять по оси"_s,
            .icon = u"align_horizontal_center"_s,
            .isEnabled = hasMullionToAlignWith(construction, mullion)});
    entries.add(u"center"_s, {.text = u"Поставить по середине"_s, .icon = u"vertical_align_center"_s});
    // The cut length can be corrected only under a rectangular outline; for others the entry is
    // left out, not disabled.
    if (construction.outerShape.kind == OuterShapeKind::rect)
        entries.add(u"cut_length_adjustment"_s, {.text = u"Корректировка длины реза"_s, .icon = u"straighten"_s});
    entries.add({}, PopupRow::divider());
    entries.add(u"remove_impost"_s, {.text = u"Удалить деление"_s, .icon = u"delete"_s, .isDestructive = true});
    return entries.take();
}

KeyedMenu sashMullionMenuEntries(qsizetype selected, bool isInShtulpHalf)
{
    Entries<QString> entries;
    // The two exclude each other: several imposts are spread evenly, a single one is centred.
    if (selected > 1)
        entries.add(u"equal"_s, {.text = u"Равное по стёклам"_s, .icon = u"horizontal_distribute"_s});
    else
        entries.add(u"center"_s, {.text = u"Поставить по середине"_s, .icon = u"vertical_align_center"_s});
    entries.add({}, PopupRow::divider());
    // The plural label appears only where openImpostMenu deletes the whole selection. With three
    // selected in a shtulp half it still reads "Удалить".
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

    Entries<QString> entries;
    entries.addHeading(u"Рама • "_s + sideName(side));
    // A joint is offered on a straight side other than the bottom that has no module yet.
    // Extenders on that side don't hide the entry, they disable it, and its detail says that they
    // have to go first.
    if (canStartAssembly && !isCurved(construction.outerShape.kind) && hasStraightSide(construction, side)
        && side != AdditionalProfileSide::bottom && !isJoined) {
        entries.add(u"connector"_s,
            {.text = u"Соединитель и новое изделие"_s,
                .detail = count > 0 ? u"Сначала удалите расширитель с этой стороны"_s
                                    : u"Создать сборную позицию через эту сторону"_s,
                .icon = u"device_hub"_s,
                .isEnabled = count == 0});
        entries.add({}, PopupRow::divider());
    }
    const auto& elements = facts.production.elements; // right after a change of system still those of the other one
    // Asked for the system of this construction, so a list that belongs to another system doesn't
    // count as known.
    const bool areElementsKnown = facts.production.elementsOf(profileSystemIdOf(construction));
    // The first reason that applies is the one shown: a side that is both joined and full reports
    // the connector. An empty reason is what enables the entry below. The 5 in the text is written
    // out, so it has to be kept in step with mostExtendersPerSide.
    const QString reason = isJoined ? u"Сторона занята межрамным соединителем"_s
        : isFull                    ? u"Достигнут лимит: 5 профилей на стороне"_s
        : areElementsKnown          ? QString()
        : !elements.hasFailed()     ? u"Профили этой системы ещё загружаются"_s
                                    : u"Профили этой системы не загрузились"_s;
    entries.add(u"add"_s,
        {.text = count > 0 ? u"Добавить ещё один дополнительный профиль"_s : u"Дополнительный профиль"_s,
            .detail = reason,
            .icon = u"add"_s,
            .isEnabled = reason.isEmpty()});
    // Depends on the count alone, so an existing stack can still be managed when adding is
    // disabled because the side is full, joined or without its list of profiles.
    if (count > 0)
        entries.add(u"manage"_s, {.text = u"Управлять стеком"_s, .icon = u"layers"_s});
    return entries.take();
}
