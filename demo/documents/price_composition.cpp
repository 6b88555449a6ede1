#include "core/text.h"
#include "demo/documents/documents.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

// Why a position costs what it costs, on paper.

namespace {

const QString missingPriceWarning = u"Не у всех комплектующих есть закупочная цена: итог неполный."_s;

// In the order in which they are printed.
const QList<std::pair<QString, QString>> groupNames{{u"profiles"_s, u"Профили"_s},
    {u"reinforcements"_s, u"Армирование"_s}, {u"connecting_profiles"_s, u"Соединительные профили"_s},
    {u"additional_profiles"_s, u"Дополнительные профили"_s}, {u"glass_units"_s, u"Стеклопакеты"_s},
    {u"window_hardware"_s, u"Оконная фурнитура"_s}, {u"door_hardware"_s, u"Дверная фурнитура"_s},
    {u"decorative_bars"_s, u"Шпросы"_s}, {materialsGroup, u"Материалы"_s}};

QString groupName(const QString& key)
{
    const auto found = std::ranges::find(groupNames, key, &std::pair<QString, QString>::first);
    return found == groupNames.end() ? key : found->second;
}

bool lacksPrices(const QJsonObject& position)
{
    return textOf(position, u"pricing_status") != "price_ready"_L1;
}

// By price group. What costs nothing is no part of the position, unless its prices are missing.
QHash<QString, QList<QJsonObject>> componentsOf(const QJsonObject& position)
{
    QHash<QString, QList<QJsonObject>> groups;
    const QJsonObject breakdown = breakdownOf(position);
    for (auto part = breakdown.begin(); part != breakdown.end(); ++part) {
        for (const QJsonObject& line : objectsOf(part->toArray())) {
            const bool isSteel = textOf(line, u"role").endsWith("reinforcement"_L1);
            if (numberOf(line, u"total") > 0 || lacksPrices(position))
                groups[textOr(line.value("group_key"_L1), isSteel ? u"reinforcements"_s : part.key())].append(line);
        }
    }
    return groups;
}

// An absent list means all of them, an empty one none.
bool isIncluded(const QJsonObject& options, const QString& group)
{
    return !options.contains("included_group_keys"_L1)
        || textsOf(listOf(options, u"included_group_keys")).contains(group);
}

QString lineName(const QJsonObject& line)
{
    static const QHash<QString, QString> roles{{u"frame"_s, u"Рама"_s}, {u"sash"_s, u"Створка"_s},
        {u"mullion"_s, u"Импост"_s}, {u"stulp"_s, u"Штульп"_s}, {u"glazing_bead"_s, u"Штапик"_s},
        {u"frame_reinforcement"_s, u"Армирование рамы"_s}, {u"sash_reinforcement"_s, u"Армирование створки"_s},
        {u"mullion_reinforcement"_s, u"Армирование импоста"_s}, {u"расширитель"_s, u"Расширитель"_s}};
    for (const QStringView key : {u"name", u"formula"})
        if (const QString name = trimmedTextOf(line, key); !name.isEmpty())
            return name;
    const QString role = textOf(line, u"role");
    return roles.value(role, role);
}

QString amountOf(const QJsonObject& line)
{
    const double pieces = numberOf(line, u"quantity", 1);
    for (const QStringView key : {u"length_mm", u"billable_length_mm_total"})
        if (const double length = numberOf(line, key); length > 0)
            return (pieces > 1 ? formatNumber(pieces) + u" × "_s : QString()) + formatNumber(length / 1000, 2, 2)
                + u" м"_s;
    const QString unit = textOf(line, u"unit");
    return formatNumber(pieces, 0, 2) + u' ' + (unit.isEmpty() ? u"шт."_s : unit);
}

QString moneyOrDash(const QJsonObject& line, QStringView key)
{
    const std::optional<double> amount = parseNumeric(line.value(key));
    return amount ? formatMoney(*amount) : u"—"_s;
}

void addComponentLines(DemoPaper& paper, const QJsonObject& position, const QJsonObject& options)
{
    const bool hasPurchasePrices = boolOf(options, u"show_purchase_prices", true);
    const auto components = componentsOf(position);
    for (const auto& [key, name] : groupNames) {
        if (!components.contains(key) || !isIncluded(options, key))
            continue;
        QList<QStringList> rows{{name, u"Артикул"_s, u"Расход"_s}};
        if (hasPurchasePrices)
            rows.first().append(u"Закупка"_s);
        for (const QJsonObject& line : components.value(key)) {
            rows.append({lineName(line), textOf(line, u"article"), amountOf(line)});
            if (hasPurchasePrices)
                rows.last().append(moneyOrDash(line, u"total"));
        }
        paper.table(rows, hasPurchasePrices ? QList{45, 20, 17, 18} : QList{55, 25, 20}, {2, 3});
    }
}

void addMarkupGroups(DemoPaper& paper, const QJsonObject& position, const QJsonObject& options)
{
    const bool hasPurchasePrices = boolOf(options, u"show_purchase_prices", true);
    QList<QStringList> rows{{u"Группа"_s, u"Наценка, %"_s, u"Наценка"_s}};
    if (hasPurchasePrices)
        rows.first().append(u"Себестоимость"_s);
    for (const QJsonObject& group : objectsOf(pricePartsOf(position))) {
        const QString key = textOf(group, u"group_key");
        if (!isIncluded(options, key))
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
        addMarkupGroups(paper, position, options);
    }
    if (isShown(u"show_component_lines")) {
        paper.section(u"Комплектующие"_s);
        addComponentLines(paper, position, options);
    }
    if (lacksPrices(position))
        paper.warning(missingPriceWarning); // mandatory
    for (const QJsonObject& about : {position, printed.order.facts})
        if (const QString notes = trimmedTextOf(about, u"notes"); isShown(u"show_comments") && !notes.isEmpty())
            paper.text(u"Комментарий: "_s + notes);
    if (isTrue(options, u"show_audit"))
        paper.text(u"Источник: %1. Редакция заказа %2."_s
                       .arg(printed.offer ? u"КП v%1"_s.arg(printed.offer->version) : u"текущий расчёт"_s)
                       .arg(printed.order.revision));
    return {
        u"Состав цены %1, позиция %2"_s.arg(printed.order.displayNumber()).arg(integerOf(position, u"position_number")),
        paper.finish()};
}

QJsonObject priceCompositionChoices(
    const DemoOrder& order, const DemoPrintedOrder& printed, const QJsonObject& position, const QJsonObject& options)
{
    const auto nameOf = [](const DemoOffer& offer) {
        return u"КП v%1 от %2"_s.arg(QString::number(offer.version), formatDate(offer.issuedAt));
    };
    QJsonArray sources{QJsonObject{{u"kind"_s, u"current"_s}, {u"label"_s, u"Текущий расчёт"_s}}};
    for (const DemoOffer& offer : order.offers) {
        const bool hasPosition = !withPositions(asIssued(order, offer), {textOf(position, u"id")}).items.isEmpty();
        sources.insert(1,
            QJsonObject{{u"kind"_s, u"commercial_offer"_s}, {u"offer_id"_s, offer.id}, {u"enabled"_s, hasPosition},
                {u"label"_s, nameOf(offer) + (hasPosition ? QString() : u" · без этой позиции"_s)}});
    }
    const auto components = componentsOf(position);
    QJsonArray groups;
    QJsonArray keys;
    for (const auto& [key, name] : groupNames) {
        if (!components.contains(key))
            continue;
        keys.append(key);
        groups.append(QJsonObject{{u"key"_s, key}, {u"label"_s, name}, {u"line_count"_s, components.value(key).size()},
            {u"has_missing_price"_s, lacksPrices(position)}});
    }
    QJsonObject chosen = options;
    if (const QString preset = textOf(options, u"preset_id"); preset != "custom"_L1) {
        for (const QLatin1StringView key : {"show_component_lines"_L1, "show_comments"_L1, "show_audit"_L1})
            chosen.insert(key, preset == "full"_L1);
        chosen.insert("included_group_keys"_L1, keys);
    }
    return {{u"options"_s, chosen}, {u"source_options"_s, sources}, {u"available_groups"_s, groups},
        {u"mandatory_warning_messages"_s, lacksPrices(position) ? QJsonArray{missingPriceWarning} : QJsonArray()},
        {u"source_label"_s,
            printed.offer ? u"Цены и состав такие, как в КП, которое получил клиент."_s
                          : u"Цены по последнему расчёту заказа."_s},
        {u"can_export_pdf"_s, true}};
}
