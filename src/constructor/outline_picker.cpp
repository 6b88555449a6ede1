#include "constructor/outline_picker.h"

#include "construction/edits/frame_edits.h"
#include "construction/edits/mirror.h"
#include "construction/edits/module_edits.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

QString outerShapeLabel(const OuterShape& outline)
{
    switch (outline.kind) {
    case OuterShapeKind::rect:
        return u"Нестандартное изделие"_s;
    case OuterShapeKind::trapezoid:
        return u"Трапециевидное окно"_s;
    case OuterShapeKind::triangle:
        return u"Треугольное окно"_s;
    case OuterShapeKind::circle:
        return u"Круглое окно"_s;
    case OuterShapeKind::arch:
        break;
    }
    if (isArchWithLegs(outline))
        return u"Арка с ногами"_s;
    if (isCircularSegmentArch(outline))
        return u"Сегментная арка"_s;
    return outline.schemaVersion == 1 ? u"Арочное окно (старый формат)"_s : u"Арочное окно (неподдерживаемая схема)"_s;
}

static OuterShape startingTrapezoid(const Construction& construction)
{
    const double height = construction.height > 0 ? construction.height : 1;
    const OuterShape& current = construction.outerShape;
    if (current.kind != OuterShapeKind::trapezoid)
        return trapezoidOuterShape(height);
    const double left = std::max(trapezoidLeftHeight(current, height), 0.0);
    const double right = std::max(trapezoidRightHeight(current, height), 0.0);
    const double taller = std::max(left, right);
    return trapezoidOuterShape(taller > 0 ? taller : height, left, right);
}

// What such an outline starts with: the parameters of the present one where it is of the same kind.
static OuterShape startingOutline(OuterShapeKind kind, const Construction& construction)
{
    const OuterShape& current = construction.outerShape;
    switch (kind) {
    case OuterShapeKind::trapezoid:
        return startingTrapezoid(withSizeBeforeCircle(construction));
    case OuterShapeKind::triangle:
        return triangleOuterShape(current.kind == kind ? triangleApexRatio(current) : 0.5);
    case OuterShapeKind::circle: {
        const double smaller = std::min(construction.width, construction.height);
        return circleOuterShape(current.kind == kind ? circleDiameterMm(current, smaller) : smaller);
    }
    case OuterShapeKind::arch:
        return {.schemaVersion = 2, .kind = kind, .arch = {{u"subtype"_s, u"semicircular_with_legs"_s}}};
    case OuterShapeKind::rect:
        break;
    }
    return {};
}

static Task<std::optional<OuterShapeKind>> showOuterShapeKindDialog(Dialogs& dialogs, PositionDraft draft)
{
    using enum OuterShapeKind;
    const auto row = [&draft](OuterShapeKind kind, const QString& icon, const QString& title, const QString& detail) {
        const bool isCurrent = draft.construction().outerShape.kind == kind;
        const bool isPossible = isCurrent || suitsConnectors(draft, startingOutline(kind, draft.construction()));
        return PopupRow{.text = title,
            .detail = isPossible ? detail : u"Соединителю нужна прямая сторона"_s,
            .icon = icon,
            .isCurrent = isCurrent,
            .isEnabled = isPossible};
    };
    const auto chosen = co_await dialogs.choose({.title = u"Форма изделия"_s,
        .rows = {
            row(rect, u"crop_square"_s, u"Прямоугольное окно"_s, u"Стандартная форма по умолчанию"_s),
            row(trapezoid, u"network_cell"_s, u"Трапециевидное окно"_s, u"Одна сторона выше другой, верх под скос"_s),
            row(arch, u"looks"_s, u"Арочное окно"_s, u"Арка с ногами; сегментная — позже"_s),
            row(triangle, u"change_history"_s, u"Треугольное окно"_s, u"Глухой треугольник с настраиваемой вершиной"_s),
            row(circle, u"radio_button_unchecked"_s, u"Круглое окно"_s, u"Глухое окно с единым диаметром"_s),
        }});
    if (!chosen)
        co_return std::nullopt;
    co_return std::array{rect, trapezoid, arch, triangle, circle}[std::size_t(*chosen)];
}

static Task<std::optional<ArchSubtype>> showArchSubtypeDialog(Dialogs& dialogs, OuterShape current)
{
    const bool isOldArch = current.kind == OuterShapeKind::arch && current.schemaVersion == 1;
    const auto chosen = co_await dialogs.choose({.title = u"Вид арочного окна"_s,
        .text = isOldArch ? u"Открыта арка старого формата. Выбор нового вида явно заменит её точной производственной "
                            u"геометрией."_s
                          : QString(),
        .rows =
            {
                {.text = u"Арка с ногами"_s,
                    .detail = u"Точная полуокружность: радиус и подъём равны половине ширины"_s,
                    .key = u"arch-subtype-semicircular-with-legs"_s,
                    .isCurrent = isArchWithLegs(current)},
                {.text = u"Сегментная арка"_s,
                    .detail = u"Будет доступна после отдельной производственной реализации"_s,
                    .key = u"arch-subtype-circular-segment"_s,
                    .isEnabled = false},
            },
        .width = 480});
    if (!chosen)
        co_return std::nullopt;
    co_return *chosen == 0 ? ArchSubtype::semicircularWithLegs : ArchSubtype::circularSegment;
}

Task<std::optional<OuterShape>> pickOuterShape(Dialogs& dialogs, PositionDraft draft)
{
    const Construction construction = draft.construction();
    const auto kind = co_await showOuterShapeKindDialog(dialogs, std::move(draft));
    if (!kind)
        co_return std::nullopt;
    if (kind == OuterShapeKind::arch
        && co_await showArchSubtypeDialog(dialogs, construction.outerShape) != ArchSubtype::semicircularWithLegs)
        co_return std::nullopt;
    co_return startingOutline(*kind, construction);
}
