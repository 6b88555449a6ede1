/*
 * Turns the facts of a position into the rows of its summary and one hint on what comes next.
 * buildSpecificationSummary makes the profile, glass and hardware rows first, partly from the
 * server's commercial preview and partly from the local construction. stepHint then reads the
 * states of these three rows, so a state that is set in a row builder also decides the hint.
 * Extender and threshold rows are shown but have no say in it. For someone who only looks, the
 * hint and the notes are toned down at the end. summaryPlacement is independent of all this and
 * only works out where the summary fits.
 */
#include "specification/status/specification_summary.h"

#include "construction/edits/extender_choice.h"
#include "construction/edits/hardware_option_rows.h"
#include "construction/filling/glass_summary.h"
#include "construction/hardware/hardware_rules.h"
#include "construction/hardware/hardware_summary.h"
#include "construction/position_summary.h"
#include "construction/profiles/chosen_profiles.h"
#include "core/json.h"
#include "editing/opening_blockers.h"
#include "editing/position_status.h"
#include "editing/sashes.h"

using namespace Qt::StringLiterals;

namespace {

using Item = SpecificationSummaryItem;
using enum SpecificationSummaryItemState;

// The first line of a block is the value, the others follow it.
Item summaryRowFromBlock(Item row, const std::optional<SummaryBlock>& block)
{
    // Stays in place when there is no block; glassRow replaces it once more where sections differ.
    row.value = u"Не выбрано"_s;
    if (block) {
        row.title = block->title.isEmpty() ? row.title : block->title;
        // value(0) gives an empty string for a block without lines, where at(0) would need one to
        // be there.
        row.value = block->lines.value(0);
        row.details = block->lines.mid(1);
    }
    // Without a block there is only the short "nothing chosen" value, which fits on one line with
    // the title.
    row.isInline = !block;
    return row;
}

// The server's summary wins as a whole; only without it is one built here, and systemName is used
// only then.
Item profileRow(const PositionFacts& facts, const std::optional<PositionSummary>& server, const QString& systemName)
{
    const PositionSummary summary = server ? *server : buildPositionSummary(facts.construction(), {}, systemName);
    Item row{.key = u"constructor-spec-profile"_s,
        .title = summary.title,
        .value = summary.constructionLine,
        .opens = SpecStep::frame};
    // A failure is looked at before loading, so it shows as a warning even if both hold. Either
    // state ends stepHint early, before filling and hardware are considered.
    if (facts.production.elements.hasFailed()) {
        row.state = warning;
        row.note = u"Элементы системы не загрузились."_s;
    } else if (facts.production.elements.isLoading()) {
        row.state = checking;
        row.note = u"Подбираем разрешённые элементы системы."_s;
    }
    return row;
}

// This row is a warning whenever it is shown, as the reinforcement note holds for any extender. It
// isn't handed to stepHint, so the hint can still say that the position is ready. It opens no
// step.
Item extenderRow(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    // Null when there is no list to compare with; the widths below are then shown unmarked instead
    // of being called outdated.
    const ProfileElements* offered = facts.production.elementsOf(profileSystemIdOf(construction));
    Item row{.key = u"constructor-spec-additional-profiles"_s,
        .title = u"Расширительные профили"_s,
        .value = u"Монтажный габарит %1 × %2 мм"_s.arg(std::llround(overallWidthMm(construction)))
                     .arg(std::llround(overallHeightMm(construction))),
        .state = warning,
        .note = u"Армирование расширителей ещё требует производственной проверки."_s};
    const std::pair<AdditionalProfileSide, QString> sides[] = {{AdditionalProfileSide::top, u"Сверху"_s},
        {AdditionalProfileSide::right, u"Справа"_s}, {AdditionalProfileSide::bottom, u"Снизу"_s},
        {AdditionalProfileSide::left, u"Слева"_s}};
    for (const auto& [side, word] : sides) {
        QStringList widths;
        for (const AdditionalProfileItem& item : additionalProfilesOnSide(construction.additionalProfiles, side)) {
            // Widths are rounded to whole millimetres for display: items of 30 and 45.4 on top
            // give "Сверху: 30 мм + 45 мм".
            const QString width = u"%1 мм"_s.arg(std::llround(item.widthMmSnapshot));
            widths.append(!offered || isStillOffered(item, *offered) ? width : noLongerOffered(width));
        }
        // A side without extenders gets no line.
        if (!widths.isEmpty())
            row.details.append(word + u": "_s + widths.join(u" + "_s));
    }
    return row;
}

// The server's glass comes before the local one. The row keeps the state "selected" unless nothing
// is chosen (pending) or there is a bead message (warning).
Item glassRow(const PositionFacts& facts, const std::optional<PositionSummary>& server, const QString& beadMessage)
{
    const Construction& construction = facts.construction();
    Item row{.key = u"constructor-spec-glass"_s, .title = u"Остекление"_s, .opens = SpecStep::filling};
    // Counts as done, not as pending: a construction that takes no glass must not hold the hint
    // back at the filling step.
    if (!isGlassApplicable(construction)) {
        row.value = u"без стеклопакета"_s;
        return row;
    }
    const auto block = server && server->glass ? server->glass : glassUnitSummary(construction);
    row = summaryRowFromBlock(row, block);
    // No block can mean two things: nothing is chosen at all, or there is a choice that can't be
    // told as one unit. Only the first is pending, and it returns before the bead message is
    // looked at.
    if (!block && !hasFillingChoice(construction)) {
        row.state = pending;
        row.note = u"Выберите заполнение."_s;
        return row;
    }
    if (!block)
        row.value = u"разное по секциям"_s;
    if (!beadMessage.isEmpty()) {
        row.state = warning;
        row.note = beadMessage;
    }
    return row;
}

// Starts as the default frame threshold and changes only for an aluminium one.
Item thresholdRow(const FrameSectionModel& frame)
{
    Item row{.key = u"constructor-spec-threshold"_s,
        .title = u"Порог"_s,
        .value = u"Рамный (по умолчанию)"_s,
        .state = defaultValue,
        .opens = SpecStep::frame,
        .place = thresholdSectionKey,
        .isInline = true};
    if (frame.threshold.mode != DoorThresholdMode::aluminum)
        return row;
    // Height and readiness are judged apart: a threshold with a known height can still be a
    // warning, with the blocker as its note.
    row.value = frame.thresholdHeightMm ? u"Алюминиевый %1 мм"_s.arg(formatTrimmedNumber(*frame.thresholdHeightMm))
                                        : u"Алюминиевый · размер не подтверждён"_s;
    row.state = frame.isThresholdReady ? selected : warning;
    if (!frame.isThresholdReady)
        row.note = frame.thresholdBlocker.isEmpty() ? u"Производственный узел порога требует настройки."_s
                                                    : frame.thresholdBlocker;
    return row;
}

// What no door can do without, and is not chosen yet.
QStringList missingDoorParts(const Construction& door)
{
    using Slot = DoorHardwarePresentationSlot;
    // A slot alone isn't enough for locks and cylinders: a part counts only if its kind is in
    // these sets. They are in lower case, as the kind is trimmed and lowered before the lookup.
    static const QSet<QString> locks{
        u"roller_lock"_s, u"latch_lock"_s, u"multipoint_handle_drive"_s, u"multipoint_roller"_s, u"other_lock"_s};
    static const QSet<QString> cylinders{u"cylinder_key_key"_s, u"cylinder_key_thumbturn"_s};
    QSet<Slot> chosen;
    for (const DoorHardwareComponent& part : door.doorHardwareComponents) {
        const Slot slot = doorHardwareSlot(part.componentGroup, part.componentKind);
        const QString kind = part.componentKind.trimmed().toLower();
        const bool isFit = slot == Slot::lock ? locks.contains(kind)
            : slot == Slot::cylinder          ? cylinders.contains(kind)
                                              : true;
        // A part with neither name nor article is taken as not chosen; one of the two is enough.
        if (isFit && !(part.name.isEmpty() && part.article.isEmpty()))
            chosen.insert(slot);
    }
    QStringList missing;
    // The order here is the order of the words in the row. With only a handle and hinges chosen,
    // the result is "замок", "вставка замка".
    const std::pair<Slot, QString> required[] = {{Slot::handle, u"ручка"_s}, {Slot::lock, u"замок"_s},
        {Slot::hinge, u"петли"_s}, {Slot::cylinder, u"вставка замка"_s}};
    for (const auto& [slot, word] : required)
        if (!chosen.contains(slot))
            missing.append(word);
    return missing;
}

// The row comes in with its key and step set, and both are kept. Doors are judged by their parts
// alone: addKitState isn't called for them, and neither the selection mode nor the confirmation is
// looked at.
Item doorHardwareRow(Item row, const Construction& door)
{
    const QStringList missing = missingDoorParts(door);
    if (missing.isEmpty()) {
        // The state isn't touched here, so a complete door stays "selected" and a viewer keeps its
        // note too.
        row = summaryRowFromBlock(row, windowHardwareSummary(door));
        row.note =
            u"Выбранные строки сохраняются в позиции и используются в расчёте и производственной спецификации. Итоговый статус позиции проверяет сервер."_s;
        return row;
    }
    row.title = u"Дверная фурнитура"_s;
    row.value = u"Не выбрано: "_s + missing.join(u", "_s);
    row.state = warning;
    row.note = u"Выберите обязательные позиции: ручку, замок, петли и вставку замка — ключ-ключ или ключ-барашек."_s;
    row.isInline = true;
    return row;
}

// How the server's check of the kit stands. Who only looks has nothing checked. On the other steps the kit isn't asked
// for: one for sashes of another size says nothing about these.
void addKitState(Item& row, const PositionFacts& facts)
{
    if (facts.host.isViewOnly)
        return;
    const PreviewAnswer& kit = facts.answers.hardware;
    const QString status = textOf(kit.value, u"status");
    // On the hardware step, no answer and no error means that the answer is still to come. Showing
    // this as checking keeps the row from looking finished for the moment before loading begins.
    const bool isAwaited = facts.progress.step == SpecStep::hardware && kit.value.isEmpty() && kit.error.isEmpty();
    // Loading goes first, so an older error or answer doesn't show through while a new one is on
    // its way.
    if (kit.isLoading || isAwaited) {
        row.state = checking;
        row.note = u"Проверяем комплект по каталогу."_s;
    } else if (!kit.error.isEmpty()) {
        // Opening blockers, in the branch after this one, warn even without any answer. The status
        // counts only if the answer knows the sizes and is neither empty, "ready" nor
        // "not_applicable".
        row.state = warning;
        row.note = u"Не удалось проверить комплект."_s;
    } else if (!openingApplicabilityBlockers(facts).isEmpty()
        || (kit.knowsSizes() && !status.isEmpty() && status != "ready"_L1 && status != "not_applicable"_L1)) {
        row.state = warning;
        row.note = u"Комплект требует проверки."_s;
    }
}

// The cases go from the most decisive to the least: no opening sash, a door, hardware left out on
// purpose, not confirmed yet, and only then the kit itself. Moving one changes which reason is
// shown.
Item hardwareRow(const PositionFacts& facts, const std::optional<PositionSummary>& server)
{
    const Construction& construction = facts.construction();
    Item row{.key = u"constructor-spec-hardware"_s, .title = u"Фурнитура"_s, .opens = SpecStep::hardware};
    if (!hasOpeningLeaf(construction)) {
        row.value = u"не требуется"_s;
        row.note = u"В конструкции нет открывающихся створок."_s;
        return row;
    }
    if (isDoorConstruction(construction))
        return doorHardwareRow(row, construction);
    const HardwareSelectionMode mode = hardwareSelectionMode(facts);
    if (mode == HardwareSelectionMode::withoutHardware) {
        row.value = u"без фурнитуры"_s;
        row.note = u"Фурнитура исключена осознанно."_s;
        return row;
    }
    // A kit that was chosen but not confirmed is still pending, whatever the construction already
    // holds.
    if (!facts.progress.isHardwareConfirmed || mode == HardwareSelectionMode::deferSelection) {
        row.value = u"Ожидает выбора"_s;
        row.state = pending;
        row.note = u"Откройте вкладку фурнитуры и проверьте комплект."_s;
        row.isInline = true;
        return row;
    }
    const auto nameOfSystem = [&](const QString& code) {
        return hardwareSystemDisplayName(code, applicableHardwareSystems(facts.production.hardwareSystems.shown()));
    };
    const auto own = windowHardwareSummary(construction, {}, nameOfSystem);
    // The other way round than for glass: the local summary wins, and the server's fills in only
    // where there is none.
    row = summaryRowFromBlock(row, own ? own : server ? server->hardware : std::nullopt);
    addKitState(row, facts);
    return row;
}

// Has the same states as a row, so that the hint can be shown in the same manner.
struct Hint {
    SpecificationSummaryItemState state;
    QString text;
};

// Walks from the frame to the hardware and returns at the first thing that isn't done, so the
// order of the checks is the order of the work. A missing filling, for example, hides a hardware
// warning until it is chosen.
Hint stepHint(
    const PositionFacts& facts, const QString& status, const Item& profile, const Item& glass, const Item& hardware)
{
    const Hint needsCheck{warning, u"Позиция требует проверки"_s};
    const bool isExisting = facts.host.isExisting || facts.host.isViewOnly; // who only looks goes no further
    if (profile.state == checking)
        return {checking, u"Профильные элементы загружаются"_s};
    if (profile.state == warning)
        return needsCheck;
    // A new position is led to the next step even if nothing is wrong with the rows; an existing
    // one skips this and is judged by its rows alone.
    if (!facts.progress.isFillingReached && !isExisting)
        return {selected, u"Заполните каркас"_s};
    if (glass.state == pending)
        return {pending, u"Выберите заполнение"_s};
    if (glass.state == warning)
        return needsCheck;
    if (!facts.progress.isHardwareReached && !isExisting)
        return {pending, u"Перейдите к фурнитуре"_s};
    if (hardware.state == pending)
        return {pending, u"Заполните фурнитуру"_s};
    if (hardware.state == checking)
        return {checking, u"Проверяем фурнитуру"_s};
    // A hardware warning isn't covered up by a status that is loading. Otherwise the state is
    // "checking", and only the text depends on the last status: anything but "ready" keeps the
    // words of needsCheck.
    if (hardware.state != warning && facts.answers.status.isLoading)
        return {checking, status == "ready"_L1 ? u"Проверяем позицию"_s : needsCheck.text}; // no alarm: it is under way
    // An empty status is no objection: with all rows in order it leads to the "ready to save" hint
    // below.
    if (hardware.state == warning || (!status.isEmpty() && status != "ready"_L1))
        return needsCheck;
    return {selected, u"Позиция готова к сохранению"_s};
}

// Who may only look has nothing to do here.
Hint hintForViewer(const Hint& hint)
{
    // Only the two hints that ask for an action or speak of saving are reworded; checking and
    // warning pass unchanged.
    if (hint.state == pending)
        return {pending, u"Позиция заполнена не полностью"_s};
    return hint.state == selected ? Hint{selected, u"Позиция собрана"_s} : hint;
}

} // namespace

SpecificationSummary buildSpecificationSummary(
    const PositionFacts& facts, const FrameSectionModel& frame, const FillingSectionModel& filling)
{
    const Construction& construction = facts.construction();
    const QJsonObject status = effectivePositionStatus(facts);
    const auto server = readCommercialPreview(status.value("commercial_preview"_L1));
    const Item profile = profileRow(facts, server, frame.system ? frame.system->name : QString());
    Item glass = glassRow(facts, server, filling.beadMessage);
    Item hardware = hardwareRow(facts, server);
    // Depends on the states and not on the notes, so the notes can be cleared afterwards.
    Hint hint = stepHint(facts, textOf(status, u"status"), profile, glass, hardware);
    if (facts.host.isViewOnly) {
        hint = hintForViewer(hint);
        if (glass.state == pending)
            glass.note.clear(); // what to choose, as below
        // For a viewer addKitState returns at once, so what is cleared here is the note of a
        // pending row or of a door with missing parts. Both tell what to choose.
        if (hardware.state != selected)
            hardware.note.clear();
    }

    SpecificationSummary summary{.items = {profile}, .hintState = hint.state, .hint = hint.text};
    if (!construction.additionalProfiles.items.isEmpty())
        summary.items.append(extenderRow(facts));
    // A new position shows this row only once the filling step has been reached, an existing one
    // from the start. The hardware row below follows the same rule with its own step.
    if (facts.progress.isFillingReached || facts.host.isExisting)
        summary.items.append(glass);
    if (isDoorConstruction(construction))
        summary.items.append(thresholdRow(frame));
    if (facts.progress.isHardwareReached || facts.host.isExisting)
        summary.items.append(hardware);
    return summary;
}

// Tries beside the canvas, then below it, then gives up. An assembly of two or more modules and a
// preview that is switched off get the default, hidden.
SummaryPlacement summaryPlacement(const PositionFacts& facts, QSize area, bool hasProfileStrip)
{
    const ConstructorViewSettings& view = facts.host.viewSettings;
    const bool isLargeAssembly = facts.draft.isAssembly && facts.draft.modules.size() > 1;
    if (isLargeAssembly || !view.showPositionPreview)
        return {};
    // 204 + 48 = 252 with the profile strip shown, otherwise 48.
    const int top = (view.showSelectedProfiles && hasProfileStrip ? 204 : 0) + 48;
    // At least 180 must remain under that top edge, so the area has to be 432 high with the strip
    // and 228 without. An area of 900 × 500 with the strip leaves 248: beside.
    if (area.width() >= 852 && area.height() - top >= 180)
        return {SummaryPlace::beside, top};
    // Below takes at least 520 × 640: 800 × 700 goes below, while 900 × 400 with the strip leaves
    // only 148 beside and is too low for below, so it is hidden.
    return {area.height() < 640 || area.width() < 520 ? SummaryPlace::hidden : SummaryPlace::below};
}
