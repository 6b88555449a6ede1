#include "core/text.h"
#include "demo/documents/documents.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

// Why a position costs what it costs, on paper.

namespace {

QString groupName(const QString& key)
{
    static const QHash<QString, QString> names{{u"profiles"_s, u"Профили"_s}, {u"glass_units"_s, u"Стеклопакеты"_s},
        {u"window_hardware"_s, u"Оконная фурнитура"_s}, {u"door_hardware"_s, u"Дверная фурнитура"_s},
        {u"reinforcements"_s, u"Армирование"_s}, {u"connecting_profiles"_s, u"Соединительные профили"_s},
        {u"additional_profiles"_s, u"Дополнительные профили"_s}, {u"decorative_bars"_s, u"Шпросы"_s},
        {u"extras"_s, u"Прочее"_s}};
    return names.value(key, key);
}

QString lineName(const QJsonObject& line)
{
    static const QHash<QString, QString> roles{{u"frame"_s, u"Рама"_s}, {u"sash"_s, u"Створка"_s},
        {u"mullion"_s, u"Импост"_s}, {u"stulp"_s, u"Штульп"_s}, {u"glazing_bead"_s, u"Штапик"_s},
        {u"frame_reinforcement"_s, u"Армирование рамы"_s}, {u"sash_reinforcement"_s, u"Армирование створки"_s}};
    for (const QStringView key : {u"name", u"formula"})
        if (const QString name = trimmedTextOf(line, key); !name.isEmpty())
            return name;
    const QString role = textOf(line, u"role");
    return roles.value(role, role);
}

QString amountOf(const QJsonObject& line)
{
    if (const double length = numberOf(line, u"length_mm"); length > 0)
        return formatNumber(length / 1000, 2, 2) + u" м"_s;
    const QString unit = textOf(line, u"unit");
    return formatNumber(numberOf(line, u"quantity", 1), 0, 2) + u' ' + (unit.isEmpty() ? u"шт."_s : unit);
}

QString moneyOrDash(const QJsonObject& line, QStringView key)
{
    const std::optional<double> amount = parseNumeric(line.value(key));
    return amount ? formatMoney(*amount) : u"—"_s;
}

void addComponentLines(
    DemoPaper& paper, const QJsonObject& breakdown, const QStringList& groups, bool hasPurchasePrices)
{
    for (auto part = breakdown.begin(); part != breakdown.end(); ++part) {
        QHash<QString, QList<QStringList>> rows;
        for (const QJsonObject& line : objectsOf(part->toArray())) {
            const QString given = textOf(line, u"group_key");
            const QString group = given.isEmpty() ? part.key() : given;
            if (!groups.isEmpty() && !groups.contains(group))
                continue;
            QStringList row{lineName(line), textOf(line, u"article"), amountOf(line)};
            if (hasPurchasePrices)
                row.append(moneyOrDash(line, u"total"));
            rows[group].append(row);
        }
        for (auto group = rows.begin(); group != rows.end(); ++group) {
            QStringList head{groupName(group.key()), u"Артикул"_s, u"Расход"_s};
            if (hasPurchasePrices)
                head.append(u"Закупка"_s);
            paper.table(QList<QStringList>{head} + *group,
                hasPurchasePrices ? QList{45, 20, 17, 18} : QList{55, 25, 20}, {2, 3});
        }
    }
}

void addMarkupGroups(DemoPaper& paper, const QJsonObject& markup, const QStringList& groups, bool hasPurchasePrices)
{
    QList<QStringList> rows{{u"Группа"_s, u"Наценка, %"_s, u"Наценка"_s}};
    if (hasPurchasePrices)
        rows.first().append(u"Себестоимость"_s);
    for (const QJsonObject& group : objectsOf(listOf(markup, u"groups"))) {
        const QString key = textOf(group, u"group_key");
        if (!groups.isEmpty() && !groups.contains(key))
            continue;
        rows.append({groupName(key), formatNumber(numberOf(group, u"markup_percent"), 0, 2),
            moneyOrDash(group, u"markup_amount")});
        if (hasPurchasePrices)
            rows.last().append(moneyOrDash(group, u"base"));
    }
    if (rows.size() > 1)
        paper.table(rows, hasPurchasePrices ? QList{40, 20, 20, 20} : QList{60, 20, 20}, {1, 2, 3});
}

DemoFigures priceSummary(const QJsonObject& position, const DemoOrder& order, const QJsonObject& options)
{
    const bool hasPurchasePrices = boolOf(options, u"show_purchase_prices", true);
    DemoFigures lines;
    if (hasPurchasePrices)
        lines.emplaceBack(u"Себестоимость изделия"_s, moneyOrDash(position, u"unit_cost"));
    if (!boolOf(options, u"show_sale_prices", true))
        return lines;
    if (hasPurchasePrices)
        lines.emplaceBack(u"Наценка"_s, moneyOrDash(objectOf(breakdownOf(position), u"markup"), u"total"));
    lines.emplaceBack(u"Цена изделия"_s, moneyOrDash(position, u"unit_price"));
    const double tax = numberOf(objectOf(order.terms, u"tax_terms"), u"rate_percent");
    const std::optional<double> sum = parseNumeric(position.value("total_price"_L1));
    lines.emplaceBack(
        (tax > 0 ? u"Итого с НДС, %1 шт."_s : u"Итого, %1 шт."_s).arg(integerOf(position, u"quantity", 1)),
        sum ? formatMoney(*sum * (1 + tax / 100)) : u"—"_s);
    return lines;
}

} // namespace

DemoDocument priceComposition(const DemoPrintedOrder& printed, const QJsonObject& position, const QJsonObject& options)
{
    const auto isShown = [&](QStringView key) { return boolOf(options, key, true); };
    const bool hasPurchasePrices = isShown(u"show_purchase_prices");
    const QStringList groups = textsOf(listOf(options, u"included_group_keys"));
    const QJsonObject breakdown = breakdownOf(position);
    const QString label = textOf(position, u"position_display_label");

    DemoPaper paper = beginDocument(printed, u"Состав цены"_s, options);
    if (isShown(u"show_drawing") || isShown(u"show_position_details")) {
        DemoPaperCard card = cardOf(position, options);
        if (!isShown(u"show_position_details"))
            card.blocks.clear();
        paper.card(card);
    }
    if (isShown(u"show_price_summary")) {
        paper.section(u"Сводка цены"_s);
        paper.totals(priceSummary(position, printed.order, options));
    }
    if (isShown(u"show_markup_groups")) {
        paper.section(u"Наценка по группам"_s);
        addMarkupGroups(paper, objectOf(breakdown, u"markup"), groups, hasPurchasePrices);
    }
    if (isShown(u"show_component_lines")) {
        paper.section(u"Комплектующие"_s);
        addComponentLines(paper, breakdown, groups, hasPurchasePrices);
    }
    if (isShown(u"show_warnings") && textOf(position, u"pricing_status") == "price_incomplete"_L1)
        paper.warning(u"Не у всех комплектующих есть закупочная цена: итог неполный."_s);
    for (const QJsonObject& about : {position, printed.order.facts})
        if (const QString notes = trimmedTextOf(about, u"notes"); isShown(u"show_comments") && !notes.isEmpty())
            paper.text(u"Комментарий: "_s + notes);
    if (isTrue(options, u"show_audit"))
        paper.text(u"Источник: %1. Редакция заказа %2."_s
                       .arg(printed.offer ? u"КП v%1"_s.arg(printed.offer->version) : u"текущий расчёт"_s)
                       .arg(printed.order.revision));
    return {u"Состав цены %1, позиция %2"_s.arg(printed.order.number).arg(integerOf(position, u"position_number")),
        paper.finish()};
}
