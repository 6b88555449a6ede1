#include "construction/geometry/outer_shape.h"
#include "construction/hardware/hardware_summary.h"
#include "core/text.h"
#include "demo/checks/checks.h"
#include "demo/documents/barred_unit.h"
#include "demo/documents/documents.h"
#include "demo/documents/position_sketch.h"
#include "demo/documents/workshop_parts.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"
#include "drawing/positions/position_thumbnail.h"

#include <QPainter>

using namespace Qt::StringLiterals;

// What is printed for the people who make and fit an order.

namespace {

// One window or door as it goes through the workshop: the modules of an assembled position one by one.
struct WorkshopItem {
    QString label;
    QJsonObject item;
    Construction construction;
    int count = 1;
};

QList<WorkshopItem> workshopItemsOf(const DemoOrder& order)
{
    QList<WorkshopItem> items;
    for (const QJsonObject& position : positionsOf(order)) {
        const int count = integerOf(position, u"quantity", 1);
        const QJsonArray modules = listOf(position, u"modules");
        for (const QJsonValue& module : modules) {
            const QJsonObject item = module["item"_L1].toObject();
            const QString label = u"%1, изделие %2"_s.arg(textOf(position, u"position_display_label"))
                                      .arg(module["module_index"_L1].toInt(int(items.size()) + 1));
            items.append({label, item, orderItemThumbnailConfig(item), count});
        }
        if (modules.isEmpty())
            items.append(
                {textOf(position, u"position_display_label"), position, orderItemThumbnailConfig(position), count});
    }
    return items;
}

// "…_standard" and "…_nonstandard" ask for rectangular frames and for all others.
bool isWanted(const WorkshopItem& item, const QJsonObject& options)
{
    const QString type = textOf(options, u"document_type");
    const bool isStandard = isPlainRectShape(item.construction.outerShape);
    return type.endsWith("_nonstandard"_L1) ? !isStandard : !type.endsWith("_standard"_L1) || isStandard;
}

QString millimetres(int length)
{
    return QString::number(length);
}

void addCuts(DemoPaper& paper, const QString& title, const QList<DemoCut>& cuts, int items, bool hasTotal)
{
    if (cuts.isEmpty())
        return;
    QList<QStringList> rows{{title, u"Артикул"_s, u"Длина, мм"_s, u"На изделие"_s, u"Всего"_s}};
    for (const DemoCut& cut : cuts)
        rows.append({cut.name, cut.article, millimetres(cut.lengthMm), QString::number(cut.count),
            QString::number(cut.count * items)});
    if (hasTotal)
        rows.append(
            {u"Итого, м"_s, {}, {}, formatNumber(metresOf(cuts), 2, 2), formatNumber(metresOf(cuts) * items, 2, 2)});
    paper.table(rows, {30, 25, 15, 15, 15}, {2, 3, 4});
}

void addGlassUnits(DemoPaper& paper, const QList<DemoGlassUnit>& glass, int items)
{
    if (glass.isEmpty())
        return;
    QList<QStringList> rows{{u"Стеклопакет"_s, u"Размер, мм"_s, u"На изделие"_s, u"Всего"_s, u"Площадь, м²"_s}};
    for (const DemoGlassUnit& unit : glass)
        rows.append({unit.formula, u"%1 × %2"_s.arg(unit.widthMm).arg(unit.heightMm), QString::number(unit.count),
            QString::number(unit.count * items), formatNumber(unit.squareMetres() * items, 2, 2)});
    paper.table(rows, {32, 23, 15, 15, 15}, {2, 3, 4});
}

void addHardware(DemoPaper& paper, const Construction& construction)
{
    const std::optional<SummaryBlock> hardware = windowHardwareSummary(construction);
    QList<QStringList> rows{{u"Фурнитура"_s, u"Состав"_s}};
    if (hardware)
        rows.append({hardware->title, hardware->lines.join(u'\n')});
    for (const DoorHardwareComponent& part : construction.doorHardwareComponents)
        rows.append({doorComponentFamilyLabel(part.componentKind), part.name});
    if (rows.size() > 1)
        paper.table(rows, {40, 60});
}

// What whoever keeps the store hands out for all of them.
QList<QStringList> hardwareOf(
    const QList<WorkshopItem>& items, const DemoCatalogs& catalogs, const QString& productionId)
{
    QMap<std::pair<QString, QString>, double> counts; // by name and article
    for (const WorkshopItem& one : items) {
        for (const DoorHardwareComponent& part : one.construction.doorHardwareComponents)
            counts[{part.name, part.article}] += part.quantityPerDoor * one.count;
        if (isDoorConstruction(one.construction))
            continue;
        const QJsonObject preview = hardwarePreview(catalogs, productionId, one.construction);
        for (const QJsonObject& sash : objectsOf(listOf(preview, u"sashes")))
            for (const QJsonObject& part : objectsOf(listOf(sash, u"bindings")))
                counts[{demoHardwareTypeName(textOf(part, u"component_type_code")),
                    textOf(part, u"resolved_default_article_code")}] +=
                    integerOf(part, u"quantity_default") * one.count;
    }
    QList<QStringList> rows;
    for (auto count = counts.cbegin(); count != counts.cend(); ++count)
        rows.append({count.key().first, textOr(textOrNull(count.key().second), u"—"_s), formatNumber(*count, 0, 2)});
    return rows;
}

void addChosenElements(DemoPaper& paper, const Construction& construction)
{
    if (!construction.profileSnapshot)
        return;
    const ProfileSnapshot& profile = *construction.profileSnapshot;
    const std::pair<QString, const std::optional<ProfileElementSnapshot>&> elements[] = {
        {u"Рама"_s, profile.frameElement}, {u"Створка"_s, profile.sashElement}, {u"Импост"_s, profile.mullionElement},
        {u"Штульп"_s, profile.stulpElement}, {u"Штапик"_s, profile.glazingBeadElement}};
    QList<QStringList> rows{{u"Элемент"_s, u"Артикул"_s, u"Наименование"_s}};
    for (const auto& [role, element] : elements)
        if (element)
            rows.append({role, element->article, element->name});
    if (rows.size() > 1)
        paper.table(rows, {25, 25, 50});
}

void addExtenders(DemoPaper& paper, const Construction& construction)
{
    QList<QStringList> rows{{u"Дополнительный элемент"_s, u"Артикул"_s, u"Ширина, мм"_s}};
    for (const AdditionalProfileItem& extender : construction.additionalProfiles.items)
        rows.append({extender.nameSnapshot, extender.articleSnapshot, formatMillimetres(extender.widthMmSnapshot)});
    if (rows.size() > 1)
        paper.table(rows, {50, 30, 20}, {2});
}

void addRemarks(DemoPaper& paper, const QJsonObject& item, const QJsonObject& options)
{
    if (boolOf(options, u"show_warnings", true))
        for (const QString& reason : textsOf(listOf(objectOf(item, u"position_status"), u"reasons")))
            paper.warning(reason);
    const QString notes = trimmedTextOf(item, u"notes");
    if (boolOf(options, u"show_comments", false) && !notes.isEmpty())
        paper.text(u"Комментарий: "_s + notes);
}

void addSpecificationOf(DemoPaper& paper, const WorkshopItem& one, const QJsonObject& options)
{
    const DemoWorkshopParts parts = workshopPartsOf(one.construction);
    const auto isShown = [&](QStringView key) { return boolOf(options, key, true); };
    const bool hasTotals = isShown(u"show_group_totals");
    paper.section(one.label + u" — "_s + nameOfPosition(one.item));
    paper.facts({{u"Профильная система"_s, textOf(one.item, u"profile_system_name")},
        {u"Размер, количество"_s,
            u"%1 × %2 мм, %3 шт."_s.arg(formatMillimetres(one.construction.width),
                formatMillimetres(one.construction.height), QString::number(one.count))}});
    if (isShown(u"show_drawing"))
        paper.sketch({480, 190}, [&](QPainter& painter, QSizeF box) { paintPosition(painter, box, one.item); });
    if (isShown(u"show_selected_elements"))
        addChosenElements(paper, one.construction);
    if (isShown(u"show_profile_cuts"))
        addCuts(paper, u"Профиль"_s, parts.profiles, one.count, hasTotals);
    if (isShown(u"show_reinforcement_cuts"))
        addCuts(paper, u"Армирование"_s, parts.reinforcement, one.count, hasTotals);
    if (isShown(u"show_glazing_bead_cuts"))
        addCuts(paper, u"Штапик"_s, parts.beads, one.count, hasTotals);
    if (isShown(u"show_glass_units"))
        addGlassUnits(paper, parts.glass, one.count);
    if (isShown(u"show_hardware"))
        addHardware(paper, one.construction);
    if (isShown(u"show_component_lines"))
        addExtenders(paper, one.construction);
    addRemarks(paper, one.item, options);
}

void addBarredUnits(DemoPaper& paper, const Construction& construction)
{
    const QList<DemoBarredUnit> units = barredUnitsOf(construction);
    const double barWidthMm = numberOf(objectOf(construction.decorativeBars, u"variant"), u"widthMm", 8);
    constexpr QSizeF row(480, 170);
    constexpr int perRow = 3;
    for (qsizetype first = 0; first < units.size(); first += perRow)
        paper.sketch(row, [&](QPainter& painter, QSizeF box) {
            const QSizeF place(box.width() / perRow, box.height());
            for (const DemoBarredUnit& unit : units.mid(first, perRow)) {
                paintBarredUnit(painter, place, unit, barWidthMm);
                painter.translate(place.width(), 0);
            }
        });
    paper.text(u"Размеры указаны от левого и нижнего края стеклопакета до оси шпроса, мм."_s);
}

QString fileName(const QString& title, const DemoPrintedOrder& printed)
{
    return title + u' ' + printed.order.displayNumber();
}

} // namespace

DemoDocument productionSpecification(
    const DemoCatalogs& catalogs, const DemoPrintedOrder& printed, const QJsonObject& options)
{
    const QString title = u"Производственная спецификация"_s;
    DemoPaper paper = beginDocument(printed, title, options);
    const bool isOnePerPage = boolOf(options, u"page_break_per_position", true);
    QList<WorkshopItem> items = workshopItemsOf(printed.order);
    items.removeIf([&](const WorkshopItem& one) { return !isWanted(one, options); });
    for (const WorkshopItem& one : std::as_const(items)) {
        if (&one != &items.constFirst() && isOnePerPage)
            paper.pageBreak();
        addSpecificationOf(paper, one, options);
    }
    if (items.isEmpty())
        paper.text(u"Таких изделий в заказе нет."_s);
    const QList<QStringList> hardware = hardwareOf(items, catalogs, productionOf(catalogs, printed.order));
    if (!hardware.isEmpty() && boolOf(options, u"show_hardware", true)) {
        if (isOnePerPage)
            paper.pageBreak();
        paper.section(u"Фурнитура на все изделия"_s);
        paper.table(
            QList<QStringList>{{u"Наименование"_s, u"Артикул"_s, u"Количество"_s}} + hardware, {50, 30, 20}, {2});
    }
    return {fileName(title, printed), paper.finish()};
}

DemoDocument glassOrder(const DemoPrintedOrder& printed, const QJsonObject& options)
{
    const QString title = u"Бланк стеклопакетов"_s;
    DemoPaper paper = beginDocument(printed, title, options);
    const bool hasPrices = boolOf(options, u"show_total_price", true);
    QList<QStringList> rows{{u"Позиция"_s, u"Формула"_s, u"Ширина, мм"_s, u"Высота, мм"_s, u"Кол-во"_s, u"м²"_s}};
    if (hasPrices)
        rows.first().append(u"Сумма"_s);
    int count = 0;
    double area = 0;
    double price = 0;
    for (const WorkshopItem& one : workshopItemsOf(printed.order)) {
        if (!isWanted(one, options))
            continue;
        for (const QJsonObject& unit : objectsOf(listOf(breakdownOf(one.item), u"glass_units"))) {
            const int units = integerOf(unit, u"quantity") * one.count;
            const int width = integerOf(unit, u"width_mm"), height = integerOf(unit, u"height_mm");
            const double metres = width / 1000.0 * height / 1000.0 * units;
            const double cost = numberOf(unit, u"total") * one.count;
            rows.append({one.label, textOf(unit, u"formula"), millimetres(width), millimetres(height),
                QString::number(units), formatNumber(metres, 2, 2)});
            if (hasPrices)
                rows.last().append(cost > 0 ? formatMoney(cost) : u"—"_s);
            count += units;
            area += metres;
            price += cost;
        }
    }
    QList<int> shares{24, 22, 13, 13, 11, 10};
    if (hasPrices)
        shares.append(16);
    paper.table(rows, shares, {2, 3, 4, 5, 6});
    DemoFigures totals{
        {u"Стеклопакетов"_s, u"%1 шт."_s.arg(count)}, {u"Площадь"_s, formatNumber(area, 2, 2) + u" м²"_s}};
    if (hasPrices)
        totals.emplaceBack(u"Итого"_s, formatMoney(price));
    paper.totals(totals);
    return {fileName(title, printed), paper.finish()};
}

DemoDocument glazingBarSheet(const DemoPrintedOrder& printed, const QJsonObject& options)
{
    const QString title = u"Бланк раскладки шпросов"_s;
    DemoPaper paper = beginDocument(printed, title, options);
    double metres = 0;
    bool isFirst = true;
    for (const WorkshopItem& one : workshopItemsOf(printed.order)) {
        const QList<DemoCut> bars = workshopPartsOf(one.construction).glazingBars;
        if (bars.isEmpty())
            continue;
        if (!std::exchange(isFirst, false) && boolOf(options, u"page_break_per_position", true))
            paper.pageBreak();
        paper.section(u"%1, %2 шт."_s.arg(one.label).arg(one.count));
        if (boolOf(options, u"show_drawing", true)) {
            paper.sketch({480, 190}, [&](QPainter& painter, QSizeF box) { paintPosition(painter, box, one.item); });
            addBarredUnits(paper, one.construction);
        }
        addCuts(paper, u"Шпрос"_s, bars, one.count, false);
        if (boolOf(options, u"show_warnings", true))
            addRemarks(paper, one.item, {{u"show_comments"_s, false}});
        metres += metresOf(bars) * one.count;
    }
    if (isFirst)
        paper.text(u"В заказе нет изделий с раскладкой."_s);
    else if (boolOf(options, u"show_group_totals", true))
        paper.totals({{u"Всего шпросов"_s, formatNumber(metres, 2, 2) + u" м"_s}});
    return {fileName(title, printed), paper.finish()};
}

DemoDocument assemblySpecification(const DemoPrintedOrder& printed, const QJsonObject& options)
{
    const QString title = u"Сборочная спецификация"_s;
    const QString mode = textOf(options, u"assembly_sketch_mode");
    DemoPaper paper = beginDocument(printed, title, options);
    bool isFirst = true;
    for (const QJsonObject& position : positionsOf(printed.order)) {
        DemoPaperCard card = cardOf(position, options);
        card.isLarge = mode == "standard"_L1;
        if (mode != "standard"_L1 && mode != "compact"_L1)
            card.blocks.resize(1); // sizes alone
        card.figures = {{u"Количество"_s, u"%1 шт."_s.arg(integerOf(position, u"quantity", 1))}};
        if (card.isLarge && !std::exchange(isFirst, false))
            paper.pageBreak();
        paper.card(card);
    }
    return {fileName(title, printed), paper.finish()};
}
