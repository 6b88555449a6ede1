#include "catalogs/thresholds/threshold_settings.h"

#include "construction/catalog_item.h"
#include "core/text.h"

#include <cmath>

using namespace Qt::StringLiterals;

static constexpr double metreDoorMm = 1000;

static QString typedLength(std::optional<double> number)
{
    return number ? formatTrimmedNumber(*number) : QString();
}

std::optional<double> thresholdLengthForMetreDoor(const QJsonValue& deduction)
{
    const auto mm = parseNumericText(deduction);
    return mm ? std::optional(metreDoorMm - *mm) : std::nullopt;
}

ThresholdRule parseThresholdRule(const QJsonObject& saved)
{
    const QJsonValue deduction = saved.value(u"configured_threshold_length_deduction_mm");
    return {.frameElementId = textOf(saved, u"frame_element_id"),
        .selectedVariantId = textOf(saved, u"selected_variant_id"),
        .sideReductionInput = typedLength(parseNumericText(saved.value(u"configured_side_frame_reduction_mm"))),
        .thresholdLengthInput = typedLength(thresholdLengthForMetreDoor(deduction)),
        .notes = textOf(saved, u"notes")};
}

ThresholdSettings parseThresholdSettings(const QJsonObject& entry)
{
    ThresholdSettings settings{.isEnabled = isTrue(entry, u"is_enabled"), .notes = textOf(entry, u"notes")};
    for (const QJsonObject& saved : objectsOf(listOf(entry, u"rules")))
        settings.rules.append(parseThresholdRule(saved));
    return settings;
}

QJsonObject thresholdSettingsBody(const ThresholdSettings& settings)
{
    QJsonArray rules;
    for (const ThresholdRule& rule : settings.rules)
        rules.append(QJsonObject{{u"frame_element_id"_s, rule.frameElementId},
            {u"threshold_variant_id"_s, textOrNull(rule.selectedVariantId)},
            {u"side_frame_reduction_mm"_s, numberOrNull(parseNumericText(QStringView(rule.sideReductionInput)))},
            {u"threshold_length_deduction_mm"_s, numberOrNull(thresholdLengthForMetreDoor(rule.thresholdLengthInput))},
            {u"notes"_s, textOrNull(rule.notes.trimmed())}});
    return {
        {u"is_enabled"_s, settings.isEnabled}, {u"notes"_s, textOrNull(settings.notes.trimmed())}, {u"rules"_s, rules}};
}

bool isThresholdInputFlagged(const QString& typed)
{
    const auto mm = parseNumericText(QStringView(typed));
    const bool isLength = mm && *mm > 0 && *mm <= metreDoorMm && *mm == std::floor(*mm);
    return isNonBlank(typed) && !isLength;
}

QString validateThresholdRule(const ThresholdRule& rule)
{
    if (isThresholdInputFlagged(rule.sideReductionInput))
        return u"Уменьшение стойки должно быть целым числом больше 0 и не больше 1000 мм."_s;
    if (isThresholdInputFlagged(rule.thresholdLengthInput))
        return u"Длина порога должна быть целым числом больше 0 и не больше 1000 мм."_s;
    return {};
}

bool isThresholdRuleSetValid(
    const ThresholdSettings& settings, const QList<QJsonObject>& variants, bool requireRules, bool forEnable)
{
    QSet<QString> frames;
    for (const ThresholdRule& rule : settings.rules) {
        const auto variant = std::ranges::find_if(variants, [&rule](const QJsonObject& one) {
            return textOf(one, u"id") == rule.selectedVariantId
                && textOf(one, u"frame_element_id") == rule.frameElementId;
        });
        if (rule.frameElementId.isEmpty() || rule.selectedVariantId.isEmpty() || frames.contains(rule.frameElementId)
            || !validateThresholdRule(rule).isEmpty() || variant == variants.end())
            return false;
        if ((settings.isEnabled || forEnable) && !isTrue(*variant, u"is_active"))
            return false;
        frames.insert(rule.frameElementId);
    }
    return !requireRules || !frames.isEmpty();
}

QList<ThresholdFrame> groupThresholdVariantsByFrame(const QList<QJsonObject>& variants)
{
    QList<ThresholdFrame> frames;
    for (const QJsonObject& variant : variants) {
        const QString id = textOf(variant, u"frame_element_id");
        if (id.isEmpty())
            continue;
        auto frame = std::ranges::find(frames, id, &ThresholdFrame::elementId);
        if (frame == frames.end())
            frame = frames.insert(frames.end(), {.elementId = id});
        frame->variants.append(variant);
    }
    return frames;
}

QList<ThresholdFrame> availableThresholdFrames(const ThresholdSettings& settings, const QList<QJsonObject>& variants)
{
    QList<ThresholdFrame> frames = groupThresholdVariantsByFrame(variants);
    frames.removeIf([&settings](const ThresholdFrame& frame) {
        return std::ranges::find(settings.rules, frame.elementId, &ThresholdRule::frameElementId)
            != settings.rules.end();
    });
    return frames;
}

void addThresholdRuleForFrame(
    ThresholdSettings& settings, const QList<QJsonObject>& variants, const QString& frameElementId)
{
    const QList<ThresholdFrame> frames = availableThresholdFrames(settings, variants);
    const auto frame = std::ranges::find(frames, frameElementId, &ThresholdFrame::elementId);
    if (frame == frames.end())
        return;
    const auto fitness = [](const QJsonObject& variant) {
        return isTrue(variant, u"is_active") ? 1 + isTrue(variant, u"is_default") : 0;
    };
    const QJsonObject usual = *std::ranges::max_element(frame->variants, {}, fitness); // the first of equal ones
    settings.rules.append({.frameElementId = frameElementId, .selectedVariantId = textOf(usual, u"id")});
}

void chooseThresholdVariant(ThresholdRule& rule, const QString& variantId)
{
    if (rule.selectedVariantId == variantId)
        return;
    rule.selectedVariantId = variantId;
    rule.sideReductionInput.clear();
    rule.thresholdLengthInput.clear();
}
