#include "documents/price_composition/price_composition_options.h"

#include "core/codes.h"
#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct Part {
    QLatin1StringView key;
    bool PriceCompositionOptions::*isShown;
    bool isSection = true;
};
constexpr Part parts[] = {
    {"show_header"_L1, &PriceCompositionOptions::showHeader},
    {"show_drawing"_L1, &PriceCompositionOptions::showDrawing},
    {"show_position_details"_L1, &PriceCompositionOptions::showPositionDetails},
    {"show_price_summary"_L1, &PriceCompositionOptions::showPriceSummary},
    {"show_markup_groups"_L1, &PriceCompositionOptions::showMarkupGroups},
    {"show_component_lines"_L1, &PriceCompositionOptions::showComponentLines},
    {"show_purchase_prices"_L1, &PriceCompositionOptions::showPurchasePrices, false},
    {"show_sale_prices"_L1, &PriceCompositionOptions::showSalePrices, false},
    {"show_comments"_L1, &PriceCompositionOptions::showComments},
    {"show_warnings"_L1, &PriceCompositionOptions::showWarnings},
    {"show_audit"_L1, &PriceCompositionOptions::showAudit},
};

constexpr Code<PriceCompositionPreset> presets[] = {
    {PriceCompositionPreset::compact, "compact"_L1},
    {PriceCompositionPreset::full, "full"_L1},
};
static_assert(isComplete(presets));

constexpr QLatin1StringView currentKey = "current"_L1;
constexpr QLatin1StringView offerKind = "commercial_offer"_L1;

} // namespace

bool PriceCompositionOptions::hasSection() const
{
    return std::ranges::any_of(parts, [this](const Part& part) { return part.isSection && this->*part.isShown; });
}

QJsonObject priceCompositionOptionsJson(const PriceCompositionOptions& options)
{
    QJsonObject json{{u"preset_id"_s, options.presetId},
        {u"included_group_keys"_s, QJsonArray::fromStringList(options.includedGroupKeys)}};
    for (const Part& part : parts)
        json.insert(part.key, options.*part.isShown);
    return json;
}

PriceCompositionOptions parsePriceCompositionOptions(const QJsonObject& json, const QString& presetBefore)
{
    PriceCompositionOptions options{.presetId = textOr(json.value("preset_id"_L1), presetBefore),
        .includedGroupKeys = textsOf(listOf(json, u"included_group_keys"))};
    for (const Part& part : parts)
        options.*part.isShown = json.value(part.key).toBool(options.*part.isShown);
    return options;
}

QString codeOf(PriceCompositionPreset preset)
{
    return codeOf(presets, preset);
}

PriceCompositionOptions optionsOf(PriceCompositionPreset preset, const QStringList& groupKeys)
{
    const bool isFull = preset == PriceCompositionPreset::full;
    return {.presetId = codeOf(preset),
        .showComponentLines = isFull,
        .showComments = isFull,
        .showAudit = isFull,
        .includedGroupKeys = groupKeys};
}

QString priceCompositionSourceKey(const QString& offerId)
{
    return offerId.isEmpty() ? currentKey : offerKind + u':' + offerId;
}

QString offerIdOfSourceKey(const QString& key)
{
    return key == currentKey ? QString() : key.section(u':', 1);
}

QJsonObject priceCompositionRequestBody(const QString& offerId, const PriceCompositionOptions& options)
{
    QJsonObject body{{u"source"_s, offerId.isEmpty() ? currentKey : offerKind},
        {u"options"_s, priceCompositionOptionsJson(options)}};
    insertIfSet(body, u"offer_id", offerId);
    return body;
}
