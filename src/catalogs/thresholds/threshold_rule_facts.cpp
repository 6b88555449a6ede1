#include "catalogs/thresholds/threshold_rule_facts.h"

#include "catalogs/thresholds/threshold_texts.h"
#include "construction/catalog_item.h"

using namespace Qt::StringLiterals;

static constexpr double exampleWidthMm = 1000, exampleHeightMm = 2000;

static QJsonObject thresholdRecordWith(const QList<QJsonObject>& records, QStringView key, const QString& value)
{
    const auto found = std::ranges::find(records, value, [key](const QJsonObject& one) { return textOf(one, key); });
    return value.isEmpty() || found == records.end() ? QJsonObject() : *found;
}

// What is typed counts before the catalog's value, so the saved rule's own one tells nothing about an emptied field.
static std::optional<double> thresholdReference(
    const ThresholdRuleFacts& facts, const ThresholdRule& rule, const QString& name)
{
    const auto catalogs = parseNumericText(facts.selected.value(u"source_"_s + name));
    const bool isOwn = parseNumericText(facts.saved.value(u"configured_"_s + name)).has_value();
    if (isOwn || textOf(facts.saved, u"selected_variant_id") != rule.selectedVariantId)
        return catalogs;
    const auto effective = parseNumericText(facts.saved.value(u"effective_"_s + name));
    return effective ? effective : catalogs;
}

ThresholdRuleFacts thresholdRuleFacts(const QJsonObject& entry, const ThresholdRule& rule)
{
    ThresholdRuleFacts facts{.variants = objectsOf(listOf(entry, u"variants"))};
    facts.variants.removeIf(
        [&rule](const QJsonObject& variant) { return textOf(variant, u"frame_element_id") != rule.frameElementId; });
    facts.selected = thresholdRecordWith(facts.variants, u"id", rule.selectedVariantId);
    facts.described = facts.selected.isEmpty() ? facts.variants.value(0) : facts.selected;
    facts.saved = thresholdRecordWith(objectsOf(listOf(entry, u"rules")), u"frame_element_id", rule.frameElementId);
    facts.sideReferenceMm = thresholdReference(facts, rule, u"side_frame_reduction_mm"_s);
    facts.deductionReferenceMm = thresholdReference(facts, rule, u"threshold_length_deduction_mm"_s);
    return facts;
}

QString thresholdVariantProblem(const ThresholdRuleFacts& facts, const ThresholdRule& rule, bool isNodeEnabled)
{
    if (rule.selectedVariantId.isEmpty())
        return u"Выберите вариант соединения."_s;
    if (isNodeEnabled && !isTrue(facts.selected, u"is_active"))
        return u"Выбранный вариант деактивирован в каталоге. Выберите активный вариант или выключите узел."_s;
    return {};
}

static const QString wantedThresholdLength = u"Введите целое число больше 0 и не больше 1000"_s;

static QString referenceHint(const QString& origin, std::optional<double> mm)
{
    return mm ? u"%1: %2 мм"_s.arg(origin, formatTrimmedNumber(*mm)) : QString();
}

ThresholdLengthTexts sideReductionTexts(const ThresholdRuleFacts& facts, const ThresholdRule& rule)
{
    const QString& typed = rule.sideReductionInput;
    const auto mm = typed.trimmed().isEmpty() ? facts.sideReferenceMm : parseNumericText(QStringView(typed));
    ThresholdLengthTexts texts{.explanation = u"2000 − X = длина стойки"_s,
        .hint = referenceHint(u"Из каталога/узла"_s, facts.sideReferenceMm)};
    if (isThresholdInputFlagged(typed)) {
        texts.explanation = wantedThresholdLength;
        texts.problem = wantedThresholdLength + u'.';
    } else if (mm) {
        texts.explanation =
            u"2000 − %1 = %2 мм"_s.arg(formatTrimmedNumber(*mm), formatTrimmedNumber(exampleHeightMm - *mm));
    }
    return texts;
}

ThresholdLengthTexts thresholdLengthTexts(const ThresholdRuleFacts& facts, const ThresholdRule& rule)
{
    const QString& typed = rule.thresholdLengthInput;
    const auto reference = thresholdLengthForMetreDoor(numberOrNull(facts.deductionReferenceMm));
    const auto mm = typed.trimmed().isEmpty() ? reference : parseNumericText(QStringView(typed));
    ThresholdLengthTexts texts{
        .explanation = u"Укажите готовую длину порога"_s, .hint = referenceHint(u"Сохранённая длина"_s, reference)};
    if (isThresholdInputFlagged(typed)) {
        texts.explanation = wantedThresholdLength;
        texts.problem = wantedThresholdLength + u'.';
    } else if (mm) {
        texts.explanation = u"Для двери 1000 мм порог = %1 мм; Rivton сохранит вычет %2 мм"_s.arg(
            formatTrimmedNumber(*mm), formatTrimmedNumber(exampleWidthMm - *mm));
    }
    return texts;
}

static QString thresholdPriceText(const QJsonObject& saved, bool isChanged)
{
    if (isChanged)
        return u"будет пересчитана после сохранения"_s;
    const auto roubles = parseNumericText(saved.value(u"threshold_price_per_meter"));
    return roubles ? formatTrimmedNumber(*roubles) + u" ₽/м"_s : u"не задана"_s;
}

QList<ThresholdFact> thresholdNodeFacts(const ThresholdRuleFacts& facts, ThresholdPricing pricing)
{
    const QJsonObject& variant = facts.selected;
    const auto millimetres = [&variant](QStringView key, const QString& missing) {
        const auto mm = parseNumericText(variant.value(key));
        return mm ? formatTrimmedNumber(*mm) + u" мм"_s : missing;
    };
    const QString source = thresholdSourceText(variant);
    return {{u"Порог"_s,
                textOr(variant.value(u"threshold_article"), u"без артикула"_s) + u" · "_s
                    + textOf(variant, u"threshold_name")},
        {u"Физическая высота"_s, millimetres(u"physical_height_mm", u"не подтверждена"_s)},
        {u"Соединение"_s, thresholdConnectionMethodLabel(variant)},
        {u"Проверка варианта"_s, thresholdVariantStatusLabel(variant)},
        {u"Вычет боковой стойки из каталога"_s, millimetres(u"source_side_frame_reduction_mm", u"не подтверждён"_s)},
        {u"Суммарный вычет порога из каталога"_s,
            millimetres(u"source_threshold_length_deduction_mm", u"не подтверждён"_s)},
        {u"Источник"_s, source.isEmpty() ? u"не указан"_s : source},
        {u"Цена порога"_s, pricing.isPriced ? thresholdPriceText(facts.saved, pricing.isChanged) : QString()}};
}

bool hasThresholdTestPrice(const ThresholdRuleFacts& facts, ThresholdPricing pricing)
{
    return pricing.isPriced && !pricing.isChanged
        && parseNumericText(facts.saved.value(u"threshold_price_per_meter")) == 999.0;
}
