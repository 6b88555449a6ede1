/*
 * Runs the conversations around dimensions: two clicks that place one, the question for a new
 * value, and the menu over an existing one. The functions are coroutines that stop while a menu or
 * dialog is open, and the document may change meanwhile. So they copy what they need before they
 * wait, keep a dimension by its id, and look it up again in the edit. Changes reach the document
 * through applyUndoableEdit, while problems are told as notices.
 */
#include "glazing_bars/editor/dimension_menus.h"

#include "core/json.h"
#include "glazing_bars/editor/dimension_edits.h"
#include "ui/controls/menu.h"
#include "ui/dialogs/questions.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

using DimensionState = GlazingBarPositionEditorState;
using Direction = SprossMeasurementOrientation;

// The pane or bar on which a point was taken stays marked until the second one.
DimensionState::Selection selectionOf(const DimensionState& state, const GlazingBarMeasurementAnchor& anchor)
{
    DimensionState::Selection selection;
    if (!anchor.paneKey.isEmpty())
        selection.pane = PaneRef{anchor.itemId, anchor.paneKey};
    // barAtEnd expects a whole measurement, so the anchor is wrapped in a throwaway one whose
    // second end is never read.
    if (const auto bar = barAtEnd(state.scene(), state.document(), {.firstAnchor = anchor}, MeasurementEnd::first))
        selection.barId = *bar;
    return selection;
}

// Nobody remembers which point came first, so each says where it is.
Task<std::optional<MeasurementEnd>> askMovingEnd(QWidget& canvas, MeasuredPoints points, Direction direction)
{
    const bool isAcross = direction == Direction::horizontal;
    // Millimetres grow to the right and upwards, so the smaller coordinate is the left or the
    // bottom one. For a horizontal dimension with its first point at x 100 and the second at 400,
    // the first row says left and the second says right.
    const bool isFirstLower = isAcross ? points.first.x() < points.second.x() : points.first.y() < points.second.y();
    const QString lower = isAcross ? u"Слева"_s : u"Внизу"_s, upper = isAcross ? u"Справа"_s : u"Вверху"_s;
    const auto end = co_await choiceDialog(canvas,
        {.title = u"Какой шпрос передвинуть?"_s,
            .rows = {
                {.text = u"Шпрос у первой точки"_s, .detail = isFirstLower ? lower : upper, .icon = u"looks_one"_s},
                {.text = u"Шпрос у второй точки"_s, .detail = isFirstLower ? upper : lower, .icon = u"looks_two"_s}}});
    if (!end)
        co_return std::nullopt;
    // The answer is the index of the row, so the order of the rows above must stay first, then
    // second.
    co_return *end == 0 ? MeasurementEnd::first : MeasurementEnd::second;
}

void addMeasurement(DimensionState& state, Direction direction, const GlazingBarMeasurementAnchor& first,
    const GlazingBarMeasurementAnchor& second)
{
    // The dimension is tried out on a copy, so one that is refused leaves no trace in the state.
    // It is appended, which is why last() finds it.
    const BarDocument document = withNewMeasurement(state.document(), direction, first, second);
    const auto places = glazingBarSnapCandidates(state.scene(), document);
    const auto points = measuredPoints(document.measurements.last(), places);
    constexpr double least = 0.5; // mm: less would read 0
    if (!points || measurementValueMm(*points, direction) < least)
        return state.tellNotice(u"Получился нулевой размер. Выберите другую точку."_s);
    state.applyUndoableEdit({}, [&](const BarDocument&) { return BarEdit{document}; }); // a temporary one is no step
    // An empty Measuring forgets the first point but keeps the tool in hand for the next
    // dimension.
    state.setTool(DimensionState::Measuring{});
    state.select({.measurementId = document.measurements.last().id});
}

} // namespace

// The first point lives in the tool, not in this coroutine, so two separate calls make one
// dimension. A call with no usable first point stores its hit and ends; the next one measures from
// there.
Task<> placeMeasurePoint(
    QWidget& canvas, GlazingBarPositionEditorState& state, std::optional<GlazingBarSnapHit> hit, QPoint at)
{
    if (!hit)
        co_return state.tellNotice(u"Точка привязки не найдена. Подведите указатель к раме, световому проёму, шпросу "
                                   u"или линии выравнивания."_s);
    const auto* measuring = state.toolAs<DimensionState::Measuring>();
    const auto places = glazingBarSnapCandidates(state.scene(), state.document());
    // The tool keeps an anchor and not a position, so it is resolved again on each call. The
    // result points into the local places, which must stay alive as long as it is used.
    const GlazingBarSnapCandidate* first =
        measuring && measuring->firstPoint ? resolveAnchor(*measuring->firstPoint, places) : nullptr;
    if (!first) { // the tool has just been taken, or the bar of its first point was undone
        state.setTool(DimensionState::Measuring{hit->anchorWithFraction()});
        co_return state.select(selectionOf(state, hit->candidate.anchor));
    }
    // Copied because measuring points into the state's tool, which can be replaced while the menu
    // below is open.
    const GlazingBarMeasurementAnchor firstPoint = *measuring->firstPoint;
    // Horizontal needs isAcross on both places, and without it the dimension is vertical. Only
    // when both places also have isUpright are both directions possible, and then the member is
    // asked.
    const bool isAcross = first->isAcross && hit->candidate.isAcross;
    auto direction = std::optional(isAcross ? Direction::horizontal : Direction::vertical);
    if (isAcross && first->isUpright && hit->candidate.isUpright) {
        QList<MenuEntry<Direction>> entries{
            {Direction::horizontal, {.text = u"По горизонтали"_s, .icon = u"swap_horiz"_s}},
            {Direction::vertical, {.text = u"По вертикали"_s, .icon = u"swap_vert"_s}}};
        direction = co_await showMenuAt<Direction>(canvas, at, std::move(entries));
    }
    // A menu closed without a choice adds nothing, and the first point stays in the tool.
    if (direction)
        addMeasurement(state, *direction, firstPoint, hit->anchorWithFraction());
}

// The id is taken by value, so that the coroutine keeps its own string over the waits. The canvas
// and the state are references and have to outlive the dialogs.
Task<> editMeasurementValue(QWidget& canvas, GlazingBarPositionEditorState& state, QString measurementId)
{
    const GlazingBarMeasurement* found = measurementWithId(state.document(), measurementId);
    const auto points =
        found ? measuredPoints(*found, glazingBarSnapCandidates(state.scene(), state.document())) : std::nullopt;
    if (!points)
        co_return state.tellNotice(u"Размер больше не связан с текущей геометрией. Удалите его и поставьте заново."_s);
    // A copy, since the pointer leads into the state's document and may not survive the dialogs.
    const GlazingBarMeasurement measurement = *found;
    const double value = measurementValueMm(*points, measurement.orientation);
    const SprossMeasurementGeometryControl control = measurementGeometryControl(measurement);
    if (control == SprossMeasurementGeometryControl::readOnly)
        co_return co_await infoDialog(canvas, u"Пользовательский размер"_s,
            formatWholeMm(value)
                + u" мм\n\nОбе точки закреплены на неподвижной геометрии. Этот размер можно только переместить, "
                  u"закрепить или удалить."_s);

    // With a single bar this already is the answer, as just one end can move. With two bars it is
    // only a start, which the question below replaces.
    std::optional<MeasurementEnd> moving =
        canMoveEnd(measurement, MeasurementEnd::first) ? MeasurementEnd::first : MeasurementEnd::second;
    if (control == SprossMeasurementGeometryControl::chooseBarToMove)
        moving = co_await askMovingEnd(canvas, *points, measurement.orientation);
    if (!moving)
        co_return;
    // Checked before the prompt, so that nobody types a number that has no bar to move.
    // setMeasurementValue checks again, as the bar can vanish while the prompt is open.
    if (!barAtEnd(state.scene(), state.document(), measurement, *moving))
        co_return state.tellNotice(u"Связанный шпрос больше не найден."_s);
    const auto text = co_await promptDialog(canvas,
        {.title = u"Изменить пользовательский размер"_s,
            .help = measurement.editScope == Scope::wholeLinkedLine
                ? u"Передвинется вся связанная линия шпроса."_s
                : u"Передвинется шпрос только в этом стеклопакете."_s,
            .value = formatWholeMm(value),
            .suffix = u"мм"_s,
            .isWholeNumber = true,
            .confirmText = u"Изменить"_s,
            .fieldKey = u"spross-user-measurement-input"_s,
            .confirmKey = u"spross-user-measurement-save"_s});
    if (!text)
        co_return;
    // Text that isn't a number becomes 0 and gets the same notice as a value that isn't positive.
    // Rounding comes first, so 0.4 is refused too, while 250.5 becomes 251.
    const double wanted = std::round(parseNumericText(QStringView(*text)).value_or(0));
    if (wanted <= 0)
        co_return state.tellNotice(u"Введите положительный размер в миллиметрах."_s);
    // The field offers whole millimetres, but the real value may have a fraction. Confirming 300
    // for a real 300.3 differs by 0.3 and must not move the bar or leave an undo step.
    if (std::abs(wanted - value) < 0.5)
        co_return;
    state.applyUndoableEdit(u"изменение пользовательского размера"_s, [&](const BarDocument& document) {
        return setMeasurementValue(state.scene(), document, measurementId, *moving, wanted);
    });
}

Task<> showMeasurementMenu(QWidget& canvas, GlazingBarPositionEditorState& state, QString measurementId, QPoint at)
{
    enum class Action { edit, move, pin, scope, remove };
    const GlazingBarMeasurement* measurement = measurementWithId(state.document(), measurementId);
    if (!measurement)
        co_return;
    state.select({.measurementId = measurementId});
    // These are read before the menu opens, as the pointer must not be used after the wait.
    const bool isPinned = measurement->pinned, isWhole = measurement->editScope == Scope::wholeLinkedLine;
    const bool canEdit = canEditMeasurementValue(*measurement);
    QList<MenuEntry<Action>> entries;
    // Value and scope are about moving a bar, so a dimension with nothing to move offers neither.
    if (canEdit)
        entries.append({Action::edit, {.text = u"Изменить значение"_s, .icon = u"edit"_s}});
    entries.append({Action::move, {.text = u"Переместить размерную линию"_s, .icon = u"open_with"_s}});
    entries.append(
        {Action::pin, {.text = isPinned ? u"Сделать временным"_s : u"Закрепить размер"_s, .icon = u"push_pin"_s}});
    if (canEdit)
        entries.append({Action::scope,
            {.text = isWhole ? u"Изменять только этот стеклопакет"_s : u"Изменять всю связанную линию"_s,
                .icon = isWhole ? u"call_split"_s : u"linear_scale"_s}});
    entries.append({{}, PopupRow::divider()});
    entries.append({Action::remove, {.text = u"Удалить размер"_s, .icon = u"delete_outline"_s}});
    const auto action = co_await showMenuAt<Action>(canvas, at, std::move(entries));
    if (!action)
        co_return;

    // The dimension is found by its id inside the edit, so one that vanished while the menu was
    // open is left alone.
    const auto replace = [&](const QString& label, const std::function<void(GlazingBarMeasurement&)>& change) {
        state.applyUndoableEdit(
            label, [&](const BarDocument& document) { return replaceMeasurement(document, measurementId, change); });
    };
    switch (*action) {
    case Action::edit:
        co_return co_await editMeasurementValue(canvas, state, measurementId);
    // This only tells how to do it; the drag itself belongs to the canvas.
    case Action::move:
        co_return state.tellNotice(u"Перетащите плашку размера мышью в нужное место."_s);
    // Sets the opposite of what the menu showed instead of flipping the current value, so the
    // result matches the text that was chosen.
    case Action::pin:
        co_return replace(isPinned ? u"размер сделан временным"_s : u"размер закреплён"_s,
            [=](GlazingBarMeasurement& one) { one.pinned = !isPinned; });
    case Action::scope:
        co_return replace(u"изменение области размера"_s,
            [=](GlazingBarMeasurement& one) { one.editScope = isWhole ? Scope::singlePane : Scope::wholeLinkedLine; });
    case Action::remove:
        state.applyUndoableEdit(u"удаление закреплённого размера"_s,
            [&](const BarDocument& document) { return deleteMeasurement(document, measurementId); });
        // The selection still names the deleted dimension, so it is cleared.
        state.select({});
    }
}
