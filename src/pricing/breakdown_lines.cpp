#include "pricing/breakdown_lines.h"

#include "construction/opening_words.h"
#include "construction/position_record.h"
#include "core/json.h"
#include "core/text.h"
#include "pricing/pricing_issues.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

// How lines count, and what their price is for.
enum class Measure {
    metres,
    metresAlone, // their pieces are not counted
    pieces,
    area
};

// One line of a breakdown, as the reader of its kind understands it.
struct PriceLine {
    QString label;
    QString mergeKey = {}; // beside the unit price; equal ones become one row
    std::optional<double> unitPrice = {};
    QString unit = u"шт"_s;
    double quantity = 0;
    double extent = 0; // metres or square metres of all pieces
    std::optional<double> total = {};
    bool isOfWholeBars = false;
    double barCount = 0; // of the bars that all lines with its key are cut from
    bool hasSharedBars = false; // then even lines with other prices and articles are one row
};

class BreakdownLineAccumulator {
public:
    explicit BreakdownLineAccumulator(const PriceLine& first) : first_(first) { }

    void add(const PriceLine& line)
    {
        quantity_ += line.quantity;
        extent_ += line.extent;
        total_ += line.total.value_or(0);
        barCount_ = std::max(barCount_, line.barCount);
        isOfWholeBars_ |= line.isOfWholeBars;
        needsAttention_ |= !line.unitPrice || line.total.value_or(0) <= 0;
    }
    BreakdownLineRow row(Measure measure) const
    {
        const QString price = first_.unitPrice ? formatMoney(*first_.unitPrice) : u"—"_s;
        const QString per = measure == Measure::pieces ? QString() : measure == Measure::area ? u"/м²"_s : u"/м"_s;
        return {first_.label, quantityText(measure), price + per, total_, needsAttention_};
    }

private:
    QString quantityText(Measure measure) const
    {
        const QString pieces = formatQuantityText(quantity_);
        if (measure == Measure::pieces)
            return pieces + u' ' + first_.unit;
        if (measure == Measure::area)
            return pieces + u" шт"_s + (extent_ > 0 ? u" · "_s + formatQuantityText(extent_) + u" м²"_s : QString());
        if (extent_ <= 0 && measure == Measure::metres)
            return quantity_ > 0 ? pieces : u"—"_s;
        if (!isOfWholeBars_)
            return formatQuantityText(extent_) + u" м"_s;
        return formatMetresText(extent_) + (barCount_ > 0 ? u" · "_s + stockBarCountText(barCount_) : QString());
    }

    PriceLine first_;
    double quantity_ = 0, extent_ = 0, total_ = 0, barCount_ = 0;
    bool isOfWholeBars_ = false;
    bool needsAttention_ = false;
};

QList<BreakdownLineRow> mergedRows(const QList<PriceLine>& lines, Measure measure)
{
    QStringList keys;
    std::vector<BreakdownLineAccumulator> sums;
    for (const PriceLine& line : lines) {
        const QString price = line.unitPrice ? QString::number(*line.unitPrice, 'g', 17) : QString();
        const QString key = line.hasSharedBars ? line.mergeKey : line.mergeKey + u'\n' + price;
        if (!keys.contains(key)) {
            keys << key;
            sums.emplace_back(line);
        }
        sums[std::size_t(keys.indexOf(key))].add(line);
    }
    QList<BreakdownLineRow> attentionRowsFirst, others;
    for (const BreakdownLineAccumulator& sum : sums) {
        const BreakdownLineRow row = sum.row(measure);
        (row.needsAttention ? attentionRowsFirst : others) << row;
    }
    return attentionRowsFirst + others;
}

QString joined(const QString& name, const QString& article)
{
    return article.isEmpty() ? name : name + u" · "_s + article;
}

std::optional<double> inMetres(const QJsonObject& line, QStringView key)
{
    const auto millimetres = parseNumericText(line.value(key));
    return millimetres ? std::optional(*millimetres / 1000) : std::nullopt;
}

bool isReinforcement(const QJsonObject& line)
{
    const QString role = textOf(line, u"role");
    return role == "reinforcement"_L1 || role.endsWith("_reinforcement"_L1);
}

PriceLine profileLine(const QJsonObject& json)
{
    const QString role = priceRoleLabel(textOf(json, u"role"));
    const QString article = textOf(json, u"article");
    const double metres = inMetres(json, u"length_mm").value_or(0);
    PriceLine line{.label = joined(role, article),
        .mergeKey = role + u'\n' + article,
        .unitPrice = parseNumericText(json.value("unit_price"_L1)),
        .quantity = numberOf(json, u"quantity")};
    line.extent = metres * line.quantity;
    line.total = parseNumericText(json.value("total"_L1)).value_or(line.extent * line.unitPrice.value_or(0));
    if (textOf(json, u"stock_bar_pricing_mode") != "whole_bars_per_position"_L1)
        return line;
    const QString bars = trimmedTextOf(json, u"stock_bar_group_id");
    if (!bars.isEmpty()) {
        line.hasSharedBars = true;
        line.mergeKey = u"whole-stock-bar|"_s + bars;
    }
    if (const auto billed = inMetres(json, u"billed_length_mm")) {
        line.isOfWholeBars = true;
        line.extent = *billed;
        line.barCount = bars.isEmpty() ? 0 : numberOf(json, u"stock_bar_count");
    }
    return line;
}

PriceLine connectorLine(const QJsonObject& json)
{
    QStringList articles{textOf(json, u"article")};
    if (const QString steel = textOf(objectOf(json, u"reinforcement"), u"article"); !steel.isEmpty())
        articles << u"арм. "_s + steel;
    articles.removeAll(QString());
    return profileLine({{u"role"_s, u"connecting_profile"_s}, {u"article"_s, articles.join(u" + "_s)},
        {u"length_mm"_s, json.value("length_mm"_L1)}, {u"quantity"_s, json.value("quantity"_L1)},
        {u"unit_price"_s, json.value("cost_per_meter"_L1)}, {u"total"_s, json.value("total_cost"_L1)}});
}

PriceLine decorativeBarLine(const QJsonObject& json)
{
    const QString name = textOr(json.value("name"_L1), u"Декоративный шпрос"_s);
    const QString article = textOf(json, u"article");
    return {.label = joined(name, article),
        .mergeKey = name + u'\n' + article,
        .unitPrice = parseNumericText(json.value("unit_price"_L1)),
        .extent = inMetres(json, u"billable_length_mm_total").value_or(0),
        .total = parseNumericText(json.value("total"_L1))};
}

PriceLine glassUnitLine(const QJsonObject& json)
{
    const QString formula = textOf(json, u"formula");
    PriceLine line{.label = formula.isEmpty() ? u"Стеклопакет"_s : formula,
        .mergeKey = formula,
        .unitPrice = parseNumericText(json.value("unit_price_per_sqm"_L1)),
        .quantity = numberOf(json, u"quantity", 1)};
    line.extent = inMetres(json, u"width_mm").value_or(0) * inMetres(json, u"height_mm").value_or(0) * line.quantity;
    line.total = parseNumericText(json.value("total"_L1)).value_or(line.extent * line.unitPrice.value_or(0));
    return line;
}

PriceLine pieceLine(const QJsonObject& json, const QString& label, const QString& mergeKey)
{
    PriceLine line{.label = label,
        .mergeKey = mergeKey,
        .unitPrice = parseNumericText(json.value("unit_price"_L1)),
        .quantity = numberOf(json, u"quantity", 1)};
    if (const QString unit = trimmedTextOf(json, u"unit"); !unit.isEmpty())
        line.unit = unit;
    line.mergeKey += u'\n' + line.unit;
    line.total = parseNumericText(json.value("total"_L1)).value_or(line.quantity * line.unitPrice.value_or(0));
    return line;
}

PriceLine hardwareLine(const QJsonObject& json)
{
    const QString article = textOf(json, u"article");
    const QString opening = textOf(json, u"opening_type");
    const QString name = doorComponentLineLabel(json);
    // Without an article only the name tells two parts with one price from each other.
    return pieceLine(json, joined(joined(name, article), openingTypeLabel(opening)),
        (article.isEmpty() ? name : article) + u'\n' + opening);
}

PriceLine extraLine(const QJsonObject& json)
{
    const QString name = textOf(json, u"name");
    const QString label = name.isEmpty() ? u"Дополнительный материал"_s : name;
    return pieceLine(json, label, label);
}

struct Group {
    QLatin1StringView code;
    QStringView label;
    QStringView priceColumn;
    QStringView lines; // where they stand in the breakdown
    Measure measure;
    PriceLine (*read)(const QJsonObject&);
    bool (*isPartOf)(const QJsonObject&) = nullptr; // of the group; without one all are
};

const Group groups[] = {
    {"profiles"_L1, u"Профили", u"Цена/м", u"profiles", Measure::metres, profileLine,
        [](const QJsonObject& line) { return !isReinforcement(line); }},
    {"reinforcements"_L1, u"Армирование", u"Цена/м", u"profiles", Measure::metres, profileLine, isReinforcement},
    {"additional_profiles"_L1, u"Дополнительные профили", u"Цена/м", u"additional_profiles", Measure::metres,
        profileLine},
    {"connecting_profiles"_L1, u"Соединительные профили", u"Цена/м", u"assembly_connections", Measure::metres,
        connectorLine},
    {"decorative_bars"_L1, u"Декоративные шпросы", u"Цена", u"decorative_bars", Measure::metresAlone,
        decorativeBarLine},
    {"glass_units"_L1, u"Стеклопакеты", u"Цена/м²", u"glass_units", Measure::area, glassUnitLine},
    {"window_hardware"_L1, u"Оконная фурнитура", u"Цена/ед.", u"hardware", Measure::pieces, hardwareLine,
        [](const QJsonObject& line) { return line.value("group_key"_L1) == "window_hardware"_L1; }},
    {"door_hardware"_L1, u"Дверная фурнитура", u"Цена/ед.", u"hardware", Measure::pieces, hardwareLine,
        [](const QJsonObject& line) { return line.value("group_key"_L1) == "door_hardware"_L1; }},
    {"default"_L1, u"Общая группа", u"Цена", u"extras", Measure::pieces, extraLine},
};

const Group* groupOf(const QString& code)
{
    const auto* found = std::ranges::find(groups, code, &Group::code);
    return found == std::end(groups) ? nullptr : found;
}

} // namespace

QList<BreakdownLineRow> groupCompositionRows(const QString& group, const QJsonObject& breakdown)
{
    const Group* kind = groupOf(group);
    if (!kind)
        return {};
    QList<PriceLine> lines;
    for (const QJsonObject& line : objectsOf(listOf(breakdown, kind->lines)))
        if (!kind->isPartOf || kind->isPartOf(line))
            lines << kind->read(line);
    return mergedRows(lines, kind->measure);
}

QString markupGroupLabel(const QString& group)
{
    const Group* kind = groupOf(group);
    return kind ? kind->label.toString() : group.isEmpty() ? u"Наценка"_s : group;
}

QString groupPriceColumnTitle(const QString& group)
{
    const Group* kind = groupOf(group);
    return kind ? kind->priceColumn.toString() : u"Цена"_s;
}

QString openingTypeLabel(const QString& opening)
{
    if (const auto type = knownOpeningType(opening))
        return wordsOf(*type).sash.toString();
    return opening == "office_door"_L1 ? QString() : opening;
}

QString formatQuantityText(double value)
{
    constexpr double rest = 1e-9; // ten pieces of 1.1 metres are 11.000000000000002
    return formatNumber(value, std::abs(value - std::round(value)) < rest ? 0 : 2, 2, false);
}

QString formatMetresText(double metres)
{
    return formatNumber(metres, 0, 3, false) + u" м"_s;
}

QString stockBarCountText(double count)
{
    constexpr double tolerance = 0.0001;
    const double whole = std::round(count);
    if (std::abs(count - whole) > tolerance)
        return formatQuantityText(count) + u" хлыста"_s;
    return russianCountPhrase(qint64(whole), u"хлыст", u"хлыста", u"хлыстов");
}
