#include "orders/materials/additional_materials.h"

#include "core/json.h"
#include "core/numbers.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Keys = std::initializer_list<QLatin1StringView>;

// Servers of different age write these answers: the first of the names that holds something readable counts.
std::optional<QString> textAt(const QJsonObject& json, Keys keys)
{
    for (const QLatin1StringView key : keys)
        if (const QJsonValue value = json.value(key); !value.isObject())
            if (const auto text = trimmedOrNull(value))
                return text;
    return std::nullopt;
}

constexpr std::pair<QLatin1StringView, QLatin1StringView> olderKeys[] = {
    {"expansion_profiles"_L1, "additional_profiles"_L1},
    {"extension_profiles"_L1, "additional_profiles"_L1},
    {"connector_profiles"_L1, "connecting_profiles"_L1},
    {"windowsill"_L1, "windowsills"_L1},
    {"ebb"_L1, "ebbs"_L1},
    {"slope"_L1, "slopes"_L1},
    {"mounting_elements"_L1, "installation_materials"_L1},
    {"mounting_materials"_L1, "installation_materials"_L1},
    {"mosquito"_L1, "mosquito_nets"_L1},
    {"mosquito_net"_L1, "mosquito_nets"_L1},
    {"misc"_L1, "other"_L1},
    {"extras"_L1, "other"_L1},
    {"legacy_extras"_L1, "other"_L1},
};

QString normalizeMaterialsGroupKey(const QString& key)
{
    const auto* known = std::ranges::find(olderKeys, key, [](const auto& pair) { return pair.first; });
    return known == std::end(olderKeys) ? key : QString(known->second);
}

AdditionalMaterialItem itemOf(const QJsonObject& json, bool isFromConstructor)
{
    const QJsonValue place = firstOf(json, {"stackIndex"_L1, "stack_index"_L1});
    return {
        .side = textAt(json, {"side"_L1, "placement_side"_L1}).value_or(QString()),
        .stackIndex = wholeNumber(double(parseLooseInt(place).value_or(0))),
        .widthMm = firstNumber(json, {"widthMm"_L1, "width_mm"_L1}),
        .article = textAt(json, {"article"_L1, "technical_article"_L1}).value_or(u"—"_s),
        .name = textAt(json, {"name"_L1, "label"_L1}).value_or(u"Материал"_s),
        .colorLabel = textAt(json, {"colorLabel"_L1, "color_label"_L1}).value_or(u"Белый"_s),
        .lengthMm = firstNumber(json, {"lengthMm"_L1, "length_mm"_L1}),
        .quantity = firstNumber(json, {"quantityTotal"_L1, "quantity_total"_L1, "quantity"_L1}),
        .pricePerMeter = firstNumber(
            json, {"customerPricePerMeter"_L1, "customer_price_per_meter"_L1, "customer_unit_price_per_m"_L1}),
        .total = firstNumber(json, {"customerTotal"_L1, "customer_total"_L1}),
        .sourceBadge = textAt(json, {"sourceBadge"_L1, "source_badge"_L1})
                           .value_or(isFromConstructor ? u"Из конструктора"_s : u"Ранее добавлено"_s),
    };
}

AdditionalMaterialsGroup parseAdditionalMaterialsGroup(const QJsonObject& json)
{
    const QJsonArray raw = firstOf(json, {"items"_L1, "rows"_L1}).toArray();
    AdditionalMaterialsGroup group{
        .key = normalizeMaterialsGroupKey(textAt(json, {"key"_L1, "code"_L1}).value_or(u"other"_s)),
        .status = textAt(json, {"status"_L1}).value_or(raw.isEmpty() ? u"empty"_s : u"ready"_s),
        .total = firstNumber(json, {"customerTotal"_L1, "customer_total"_L1}),
    };
    const bool isFromConstructor = textAt(json, {"source"_L1}) == u"constructor"_s;
    for (const QJsonObject& item : objectsOf(raw))
        group.items << itemOf(item, isFromConstructor);
    return group;
}

void join(AdditionalMaterialsGroup& earlier, const AdditionalMaterialsGroup& later)
{
    if (earlier.status != "blocked"_L1)
        earlier.status = later.status;
    earlier.items << later.items;
    if (later.total)
        earlier.total = later.total;
}

// Older answers have the extenders beside the groups, as a list or as a group of their own.
QJsonArray groupsIn(const QJsonObject& answer)
{
    QJsonArray groups = listOf(answer, u"groups");
    const QJsonValue extenders = firstOf(answer, {"additional_profiles"_L1});
    if (!groups.isEmpty() || extenders.isUndefined())
        return groups;
    QJsonObject group{{u"key"_s, u"additional_profiles"_s}, {u"source"_s, u"constructor"_s}};
    if (extenders.isArray())
        group.insert("items"_L1, extenders);
    const QJsonObject own = extenders.toObject();
    for (auto member = own.begin(); member != own.end(); ++member)
        group.insert(member.key(), *member);
    return {group};
}

// In orders the profile system is an object.
std::optional<QString> systemNameOf(const QJsonObject& json)
{
    const QJsonValue system = firstOf(json, {"profileSystem"_L1, "profile_system"_L1});
    return system.isObject() ? textAt(system.toObject(), {"name"_L1, "label"_L1}) : trimmedOrNull(system);
}

AdditionalMaterialsPosition parseAdditionalMaterialsPosition(const QJsonObject& json, const QJsonObject& item)
{
    const auto text = [&](Keys keys) {
        const auto own = textAt(json, keys);
        return own ? own : textAt(item, keys);
    };
    const auto number = [&](Keys keys) {
        const auto own = firstNumber(json, keys);
        return own ? own : firstNumber(item, keys);
    };
    auto label = text({"positionDisplayLabel"_L1, "position_display_label"_L1});
    if (!label)
        label = text({"positionNumber"_L1, "position_number"_L1});
    auto system = text({"profileSystemLabel"_L1, "profile_system_name"_L1});
    for (const QJsonObject& one : {json, item})
        if (!system)
            system = systemNameOf(one);
    const auto isAssembly = [](const QJsonObject& one) {
        return isTrue(one, u"isAssembly") || isTrue(one, u"is_assembly");
    };
    return {
        .label = label.value_or(u"—"_s),
        .profileSystemLabel = system.value_or(u"Профильная система не указана"_s),
        .frameWidthMm = number({"frameWidthMm"_L1, "width_mm"_L1}),
        .frameHeightMm = number({"frameHeightMm"_L1, "height_mm"_L1}),
        .mountingWidthMm = number({"mountingWidthMm"_L1, "mounting_width_mm"_L1}),
        .mountingHeightMm = number({"mountingHeightMm"_L1, "mounting_height_mm"_L1}),
        .previewUrl = text({"constructorPreviewDataUrl"_L1, "constructor_preview_data_url"_L1}).value_or(QString()),
        .isAssembly =
            isAssembly(json) || isAssembly(item) || text({"productType"_L1, "product_type"_L1}) == u"assembly"_s,
    };
}

} // namespace

const AdditionalMaterialsGroup* AdditionalMaterialsSummary::group(const QString& key) const
{
    const auto found = std::ranges::find(groups, key, &AdditionalMaterialsGroup::key);
    return found == groups.end() ? nullptr : &*found;
}

AdditionalMaterialsSummary parseAdditionalMaterialsSummary(const QJsonObject& answer, const QJsonObject& item)
{
    AdditionalMaterialsSummary summary{
        .position = parseAdditionalMaterialsPosition(objectOf(answer, u"position"), item),
        .pricingStatus = textAt(answer, {"pricingStatus"_L1, "pricing_status"_L1}).value_or(u"unknown"_s),
        .total = firstNumber(answer, {"customerTotal"_L1, "customer_total"_L1}),
    };
    for (const QJsonObject& json : objectsOf(groupsIn(answer))) {
        const AdditionalMaterialsGroup group = parseAdditionalMaterialsGroup(json);
        const auto same = std::ranges::find(summary.groups, group.key, &AdditionalMaterialsGroup::key);
        if (same == summary.groups.end())
            summary.groups << group;
        else
            join(*same, group);
    }
    for (const QJsonValue& blocker : listOf(answer, u"blockers"))
        if (const auto text =
                blocker.isObject() ? textAt(blocker.toObject(), {"message"_L1, "code"_L1}) : trimmedOrNull(blocker))
            summary.blockers << *text;
    return summary;
}

const QList<AdditionalMaterialsCategory>& additionalMaterialsCategories()
{
    static const QList<AdditionalMaterialsCategory> categories{
        {u"additional_profiles"_s, u"Расширительные профили"_s, u"view_stream"_s, true},
        {u"connecting_profiles"_s, u"Соединительные профили"_s, u"link"_s, true, true},
        {u"windowsills"_s, u"Подоконники"_s, u"table_rows"_s},
        {u"ebbs"_s, u"Отливы"_s, u"water_drop"_s},
        {u"slopes"_s, u"Откосы"_s, u"view_sidebar"_s},
        {u"installation_materials"_s, u"Монтажные материалы"_s, u"handyman"_s},
        {u"mosquito_nets"_s, u"Москитные сетки"_s, u"grid_4x4"_s},
        {u"other"_s, u"Прочее"_s, u"inventory_2"_s},
    };
    return categories;
}

QList<AdditionalMaterialsCategory> visibleCategories(const AdditionalMaterialsSummary& summary)
{
    QList<AdditionalMaterialsCategory> visible = additionalMaterialsCategories();
    visible.removeIf([&](const AdditionalMaterialsCategory& category) {
        return category.isForAssemblies && !summary.position.isAssembly && !summary.group(category.key);
    });
    return visible;
}

QList<SideOfMaterials> materialsBySide(const QList<AdditionalMaterialItem>& items)
{
    constexpr std::pair<QLatin1StringView, QStringView> sides[] = {{"top"_L1, u"Сверху"}, {"right"_L1, u"Справа"},
        {"bottom"_L1, u"Снизу"}, {"left"_L1, u"Слева"}, {{}, u"Без указанной стороны"}};
    QList<SideOfMaterials> all;
    for (const auto& [side, title] : sides)
        all.append({title.toString(), {}});
    for (const AdditionalMaterialItem& item : items) {
        const auto* side = std::ranges::find(sides, item.side, [](const auto& pair) { return pair.first; });
        auto& stack = side == std::end(sides) ? all.last().items : all[side - sides].items;
        const auto after = std::ranges::upper_bound(stack, item.stackIndex, {}, &AdditionalMaterialItem::stackIndex);
        stack.insert(after, item);
    }
    all.removeIf([](const SideOfMaterials& side) { return side.items.isEmpty(); });
    return all;
}

MaterialsPriceState priceStateOf(const AdditionalMaterialsSummary& summary, const AdditionalMaterialsGroup& group)
{
    MaterialsPriceState state{.total = group.total ? group.total : summary.total};
    const QString& status = summary.pricingStatus;
    const bool isUnclear = !state.total || status == "price_partial"_L1 || status == "price_incomplete"_L1
        || std::ranges::any_of(group.items, &AdditionalMaterialItem::lacksPrice);
    const bool isBlocked = !summary.blockers.isEmpty();
    state.headline = isUnclear ? u"Стоимость требует уточнения"_s
        : isBlocked ? u"Стоимость рассчитана, есть технические ограничения"_s
                    : u"Дополнительные профили включены в цену позиции"_s;
    state.isHeadlineAlert = isUnclear || isBlocked;
    state.isDetailAlert = isBlocked;
    state.detail = isBlocked              ? summary.blockers.first()
        : status == "price_ready"_L1      ? u"Цена рассчитана"_s
        : status == "price_partial"_L1    ? u"Цена рассчитана частично"_s
        : status == "price_incomplete"_L1 ? u"Цена не рассчитана полностью"_s
                                          : u"Статус расчёта не определён"_s;
    return state;
}
