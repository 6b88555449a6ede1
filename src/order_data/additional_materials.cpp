#include "order_data/additional_materials.h"

#include <QHash>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

using Keys = std::initializer_list<QLatin1StringView>;

// The first of these that says something. Servers have written the same value in two ways.
std::optional<QString> textAt(const QJsonObject& json, Keys keys)
{
    for (const QLatin1StringView key : keys)
        if (const auto text = trimmedOrNull(json.value(key)))
            return text;
    return std::nullopt;
}

std::optional<double> numberAt(const QJsonObject& json, Keys keys)
{
    for (const QLatin1StringView key : keys)
        if (const auto number = parseNumericText(json.value(key)))
            return number;
    return std::nullopt;
}

// Group keys of older servers.
QString normalizeMaterialsGroupKey(const QString& key)
{
    static const QHash<QString, QString> keys{
        {u"expansion_profiles"_s, u"additional_profiles"_s},
        {u"extension_profiles"_s, u"additional_profiles"_s},
        {u"connector_profiles"_s, u"connecting_profiles"_s},
        {u"windowsill"_s, u"windowsills"_s},
        {u"ebb"_s, u"ebbs"_s},
        {u"slope"_s, u"slopes"_s},
        {u"mounting_elements"_s, u"installation_materials"_s},
        {u"mounting_materials"_s, u"installation_materials"_s},
        {u"mosquito"_s, u"mosquito_nets"_s},
        {u"mosquito_net"_s, u"mosquito_nets"_s},
        {u"misc"_s, u"other"_s},
        {u"extras"_s, u"other"_s},
        {u"legacy_extras"_s, u"other"_s},
    };
    return keys.value(key, key);
}

AdditionalMaterialItem readItem(const QJsonObject& json, const QString& source)
{
    const auto quantity = numberAt(json, {"quantityTotal"_L1, "quantity_total"_L1, "quantity"_L1});
    return {
        .side = textAt(json, {"side"_L1, "placement_side"_L1}).value_or(QString()),
        .stackIndex = int(numberAt(json, {"stackIndex"_L1, "stack_index"_L1}).value_or(0)),
        .widthMm = numberAt(json, {"widthMm"_L1, "width_mm"_L1}),
        .article = textAt(json, {"article"_L1, "technical_article"_L1}).value_or(u"—"_s),
        .name = textAt(json, {"name"_L1, "label"_L1}).value_or(u"Материал"_s),
        .colorLabel = textAt(json, {"colorLabel"_L1, "color_label"_L1}).value_or(u"Белый"_s),
        .lengthMm = numberAt(json, {"lengthMm"_L1, "length_mm"_L1}),
        .quantity = quantity,
        .customerPricePerMeter =
            numberAt(json, {"customerPricePerMeter"_L1, "customer_price_per_meter"_L1, "customer_unit_price_per_m"_L1}),
        .customerTotal = numberAt(json, {"customerTotal"_L1, "customer_total"_L1}),
        .sourceBadge = textAt(json, {"sourceBadge"_L1, "source_badge"_L1})
            .value_or(source == "constructor"_L1 ? u"Из конструктора"_s : u"Ранее добавлено"_s),
    };
}

AdditionalMaterialsGroup readGroup(const QJsonObject& json)
{
    const QString key = normalizeMaterialsGroupKey(textAt(json, {"key"_L1, "code"_L1}).value_or(u"other"_s));
    const QJsonArray items = firstOf(json, {"items"_L1, "rows"_L1}).toArray();
    AdditionalMaterialsGroup group{
        .key = key,
        .label = textAt(json, {"label"_L1, "title"_L1}).value_or(key),
        .source = textAt(json, {"source"_L1}).value_or(u"legacy"_s),
        .status = textAt(json, {"status"_L1}).value_or(items.isEmpty() ? u"empty"_s : u"ready"_s),
        .customerTotal = numberAt(json, {"customerTotal"_L1, "customer_total"_L1}),
    };
    for (const QJsonObject& item : objectsOf(items))
        group.items.append(readItem(item, group.source));
    return group;
}

void merge(AdditionalMaterialsGroup& earlier, const AdditionalMaterialsGroup& later)
{
    earlier.label = later.label;
    earlier.source = later.source;
    if (earlier.status != "blocked"_L1)
        earlier.status = later.status;
    earlier.items += later.items;
    if (later.customerTotal)
        earlier.customerTotal = later.customerTotal;
}

QList<AdditionalMaterialsGroup> readGroups(const QJsonObject& answer)
{
    QJsonArray list = listOf(answer, u"groups");
    const QJsonValue legacy = firstOf(answer, {"additional_profiles"_L1});
    if (list.isEmpty() && !legacy.isUndefined()) {
        QJsonObject group{{u"key"_s, u"additional_profiles"_s}, {u"label"_s, u"Расширительные профили"_s},
            {u"source"_s, u"constructor"_s}};
        if (legacy.isArray())
            group.insert("items"_L1, legacy);
        const QJsonObject members = legacy.toObject();
        for (auto member = members.begin(); member != members.end(); ++member)
            group.insert(member.key(), *member);
        list.append(group);
    }
    QList<AdditionalMaterialsGroup> groups;
    for (const QJsonObject& json : objectsOf(list)) {
        const AdditionalMaterialsGroup group = readGroup(json);
        const auto same = std::ranges::find(groups, group.key, &AdditionalMaterialsGroup::key);
        if (same == groups.end())
            groups.append(group);
        else
            merge(*same, group);
    }
    return groups;
}

// In orders the profile system is an object.
std::optional<QString> systemNameOf(const QJsonObject& json)
{
    const QJsonValue system = firstOf(json, {"profileSystem"_L1, "profile_system"_L1});
    return system.isObject() ? textAt(system.toObject(), {"name"_L1, "label"_L1}) : trimmedOrNull(system);
}

AdditionalMaterialsPosition readPosition(const QJsonObject& json, const QJsonObject& item)
{
    const auto text = [&](Keys keys) {
        const auto own = textAt(json, keys);
        return own ? own : textAt(item, keys);
    };
    const auto number = [&](Keys keys) {
        const auto own = numberAt(json, keys);
        return own ? own : numberAt(item, keys);
    };
    const auto first = [](const std::optional<QString>& one, const std::optional<QString>& other) {
        return one ? one : other;
    };
    const QString isAssembly = text({"isAssembly"_L1, "is_assembly"_L1}).value_or(QString());
    return {
        .label = first(text({"positionDisplayLabel"_L1, "position_display_label"_L1}),
            text({"positionNumber"_L1, "position_number"_L1}))
            .value_or(u"—"_s),
        .profileSystemLabel = first(
            text({"profileSystemLabel"_L1, "profile_system_name"_L1}), first(systemNameOf(json), systemNameOf(item)))
            .value_or(u"Профильная система не указана"_s),
        .frameWidthMm = number({"frameWidthMm"_L1, "width_mm"_L1}),
        .frameHeightMm = number({"frameHeightMm"_L1, "height_mm"_L1}),
        .mountingWidthMm = number({"mountingWidthMm"_L1, "mounting_width_mm"_L1}),
        .mountingHeightMm = number({"mountingHeightMm"_L1, "mounting_height_mm"_L1}),
        .previewUrl = text({"constructorPreviewDataUrl"_L1, "constructor_preview_data_url"_L1}).value_or(QString()),
        .isAssembly = isAssembly == "true"_L1 || text({"productType"_L1, "product_type"_L1}) == u"assembly"_s,
    };
}

QStringList readBlockers(const QJsonArray& list)
{
    QJsonArray texts;
    for (const QJsonValue& entry : list)
        texts.append(
            entry.isObject() ? textAt(entry.toObject(), {"message"_L1, "code"_L1}).value_or(QString()) : textOf(entry));
    return textsOf(texts);
}

} // namespace

const AdditionalMaterialsGroup* AdditionalMaterialsSummary::group(QStringView key) const
{
    const auto found = std::ranges::find(groups, key, &AdditionalMaterialsGroup::key);
    return found == groups.end() ? nullptr : &*found;
}

AdditionalMaterialsSummary parseAdditionalMaterialsSummary(const QJsonObject& answer, const QJsonObject& item)
{
    return {
        .position = readPosition(objectOf(answer, u"position"), item),
        .groups = readGroups(answer),
        .pricingStatus = textAt(answer, {"pricingStatus"_L1, "pricing_status"_L1}).value_or(u"unknown"_s),
        .customerTotal = numberAt(answer, {"customerTotal"_L1, "customer_total"_L1}),
        .blockers = readBlockers(listOf(answer, u"blockers")),
    };
}

const QList<AdditionalMaterialsCategory>& additionalMaterialsCategories()
{
    using enum AdditionalMaterialsSection;
    static const QList<AdditionalMaterialsCategory> categories{
        {u"additional_profiles"_s, u"Расширительные профили"_s, construction},
        {u"connecting_profiles"_s, u"Соединительные профили"_s, construction, true},
        {u"windowsills"_s, u"Подоконники"_s},
        {u"ebbs"_s, u"Отливы"_s},
        {u"slopes"_s, u"Откосы"_s},
        {u"installation_materials"_s, u"Монтажные материалы"_s},
        {u"mosquito_nets"_s, u"Москитные сетки"_s},
        {u"other"_s, u"Прочее"_s},
    };
    return categories;
}

QList<AdditionalMaterialsCategory> visibleMaterialsCategories(const AdditionalMaterialsSummary& summary)
{
    QList<AdditionalMaterialsCategory> visible = additionalMaterialsCategories();
    visible.removeIf([&](const AdditionalMaterialsCategory& category) {
        return category.isAssemblyOnly && !summary.position.isAssembly && !summary.group(category.key);
    });
    return visible;
}
