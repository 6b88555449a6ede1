/*
 * Turns a filling into one row of the catalog table: texts, hints, the activity toggle and the
 * buttons. It only describes the cells and handles no clicks; the buttons carry names from
 * FillingAction by which they can be told apart. The columns and the cells are two separate lists
 * that match by position.
 */
#include "catalogs/fillings/filling_row.h"

#include "catalogs/fillings/filling_record.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

// A glass unit shows its characteristics, any other filling its type and, if it has one, its
// colour, as in "МДФ · 1 ст. Золотой дуб".
static TableCell traitsCell(const QJsonObject& filling)
{
    TableCell cell{.lines = 4};
    if (isGlassUnitRecord(filling)) {
        const QStringList tags = glassFeatureTags(filling);
        // Without tags the cell reads "Обычный", and the hint tells that this was not actually
        // entered.
        cell.text = tags.isEmpty() ? u"Обычный"_s : tags.join(u", "_s);
        cell.hint = tags.isEmpty() ? u"Признаки не указаны"_s : tags.join(u'\n');
        return cell;
    }
    cell.text = glassFillingTypeLabel(filling);
    if (const QString color = glassColorModeText(filling); !color.isEmpty())
        cell.text += u" · "_s + color;
    cell.hint = cell.text;
    return cell;
}

// The text names the present state, while the hint names what a click would do, so the two read as
// opposites.
static TableCell activityCell(bool isActive)
{
    return {.text = isActive ? u"Активна"_s : u"Выключена"_s,
        .mark = TableMark::toggle,
        .isMarked = isActive,
        .markHint = isActive ? u"Выключить заполнение"_s : u"Включить заполнение"_s};
}

// A used filling gets the extra usage button and a disabled delete button, which stays in view so
// that its hint can give the reason.
static TableCell actionsCell(bool isUsed)
{
    TableCell cell{.buttons = {{.name = FillingAction::edit, .icon = u"edit"_s, .hint = u"Редактировать"_s}}};
    if (isUsed)
        cell.buttons.append(
            {.name = FillingAction::showUsage, .icon = u"help_outline"_s, .hint = u"Где используется"_s});
    cell.buttons.append({.name = FillingAction::remove,
        .icon = u"delete_outline"_s,
        .hint = isUsed ? u"Нельзя удалить: используется в заказах"_s : u"Удалить запись"_s,
        .isEnabled = !isUsed});
    return cell;
}

// "4М1-10-4М1-10-4И" may go on in the next line after each pane and gap.
static QString breakable(QString formula)
{
    // A zero-width space is invisible but allows a line break. It goes in after each hyphen, so
    // "4М1-10" may split before "10".
    constexpr QChar breakHere(0x200B);
    return formula.replace(u"-"_s, u"-"_s + breakHere);
}

// The order must match the six cells in buildGlassCatalogRow.
QList<TableColumn> glassCatalogColumns()
{
    return {{.title = u"Заполнение"_s, .share = 3}, {.title = u"Поставщик"_s, .share = 3},
        {.title = u"Толщина"_s, .share = 2}, {.title = u"Тип / признаки"_s, .share = 5},
        {.title = u"Активность"_s, .share = 3}, {.title = u"Действия"_s, .share = 3, .alignment = Qt::AlignRight}};
}

TableRow buildGlassCatalogRow(const QJsonObject& filling, bool isBusy)
{
    const bool isActive = isGlassActive(filling);
    const QString formula = trimmedOrNull(filling, u"formula").value_or(u"—"_s);
    const QString supplier = glassSupplierLabel(filling);
    // The hint takes the plain formula, without the added break characters. A missing thickness
    // shows as "— мм".
    return {.cells = {{.text = breakable(formula), .lines = 3, .weight = Weight::medium, .hint = formula},
                {.text = supplier, .lines = 2, .hint = supplier},
                {.text = textOr(filling.value("thickness_mm"_L1), u"—"_s) + u" мм"_s}, traitsCell(filling),
                activityCell(isActive), actionsCell(glassUsageCount(filling) > 0)},
        .isBusy = isBusy,
        .isDimmed = !isActive};
}
