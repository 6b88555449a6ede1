#include "finance/price_import/price_preview_rows.h"

#include "construction/catalog_item.h"
#include "core/json.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

QString joinedParts(QStringList parts)
{
    parts.removeAll(QString());
    return parts.join(u", "_s);
}

QString matchedElement(const QJsonObject& row)
{
    return textOf(row, u"element_name");
}

QString matchedFilling(const QJsonObject& row)
{
    const QString thickness = textOf(firstOf(row, {"glass_thickness_exact_mm"_L1, "glass_thickness_mm"_L1}));
    return joinedParts({textOf(row, u"glass_formula"), thickness.isEmpty() ? QString() : thickness + u" мм"_s,
        textOf(row, u"filling_type_name")});
}

QString matchedArticle(const QJsonObject& row)
{
    return joinedParts(
        {textOf(row, u"article_display_name"), textOf(row, u"article_name"), textOf(row, u"family_name")});
}

} // namespace

const PreviewColumns& previewColumnsOf(PriceListKind kind)
{
    static const PreviewColumns profiles{
        u"Артикул"_s, u"raw_article"_s, u"Элемент"_s, matchedElement, u"Цена/м"_s, u"price_per_meter"_s};
    static const PreviewColumns fillings{
        u"Формула"_s, u"raw_formula"_s, u"Заполнение"_s, matchedFilling, u"Цена/м²"_s, u"price_per_sqm"_s};
    static const PreviewColumns hardware{
        u"Артикул"_s, u"raw_article"_s, u"Компонент"_s, matchedArticle, u"Цена/ед."_s, u"price_per_unit"_s};
    return kind == PriceListKind::profiles ? profiles : kind == PriceListKind::fillings ? fillings : hardware;
}

PreviewStatus previewStatusOf(const QJsonObject& row)
{
    static const QHash<QString, PreviewStatus> known{{u"matched"_s, {u"Совпало"_s, &UiColors::success}},
        {u"applied"_s, {u"Применено"_s, &UiColors::success}},
        {u"unmatched"_s, {u"Не найдено"_s, &UiColors::error, true}},
        {u"duplicate"_s, {u"Дубликат"_s, &UiColors::attention, true}},
        {u"invalid"_s, {u"Ошибка"_s, &UiColors::error, true}}};
    const QString status = textOf(row, u"status");
    return known.value(status, {status, &UiColors::secondaryText});
}

QStringList glassPricingPolicyTexts(const QJsonObject& preview)
{
    const QJsonObject policy = objectOf(preview, u"pricing_policy");
    const auto number = [&policy](QStringView key, double usual) {
        return formatTrimmedNumber(parseNumericText(policy.value(key)).value_or(usual));
    };
    QStringList texts{u"мин. %1 м² за штуку"_s.arg(number(u"min_area_sqm", 0.4)),
        u">%1 м² +%2%"_s.arg(number(u"large_area_threshold_sqm", 2.5), number(u"large_area_surcharge_percent", 25)),
        u">%1 кг +%2%"_s.arg(number(u"heavy_weight_threshold_kg", 200), number(u"heavy_weight_surcharge_percent", 30))};
    if (const auto source = trimmedOrNull(policy, u"source_file_name"))
        texts.append(u"источник: "_s + *source);
    return texts;
}
