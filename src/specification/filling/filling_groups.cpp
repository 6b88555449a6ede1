#include "specification/filling/filling_groups.h"

#include "core/text.h"

#include <QSet>

#include <algorithm>
#include <numeric>

using namespace Qt::StringLiterals;

namespace {

struct FeatureGroup {
    QString title;
    FillingFeatures features;
};

const QList<FeatureGroup> featureGroups{
    {u"Теплосберегающие"_s, FillingFeature::energy},
    {u"Мультифункциональные"_s, FillingFeature::multifunctional},
    {u"Ударостойкие стекла"_s, FillingFeature::triplex | FillingFeature::tempered | FillingFeature::reinforced},
};
const QString otherGlassUnits = u"Другие стеклопакеты"_s;

struct Opacities { // in the dark theme and in the light one
    qreal background[2], header[2], border[2], accent[2];
};
constexpr Opacities ofMenu{{0.075, 0.045}, {0.105, 0.065}, {0.20, 0.14}, {0.58, 0.46}};
constexpr Opacities ofCards{{0.075, 0.045}, {0.12, 0.07}, {0.22, 0.14}, {0.62, 0.48}};
constexpr Opacities ofCommon{{0.055, 0.035}, {0.075, 0.045}, {0.13, 0.10}, {0.42, 0.34}};

FillingTagPalette paletteFrom(const QColor& base, const Opacities& opacities, const UiColors& colors)
{
    const int theme = colors.isDark ? 0 : 1;
    const auto over = [&](const qreal(&opacity)[2]) { return mixed(colors.surface, base, opacity[theme]); };
    return {over(opacities.background), over(opacities.header), over(opacities.border), over(opacities.accent)};
}

std::optional<QColor> baseColorOf(const QString& title)
{
    const QString words = normalizeStatusWord(title);
    if (words.contains(u"теплосбер"_s))
        return QColor(0x8B, 0xBD, 0xE8);
    if (words.contains(u"мультифунк"_s))
        return QColor(0xC6, 0xA6, 0xD7);
    if (words.contains(u"ударостой"_s))
        return QColor(0xD5, 0xB1, 0x6A);
    return std::nullopt;
}

const QColor commonBase(0xD9, 0x8A, 0x8A);

} // namespace

QString fillingKindTitle(const ConstructorCatalogItem& filling)
{
    const QString& code = filling.fillingTypeSystemCode;
    if (code == "glass_unit"_L1)
        return u"Стеклопакеты"_s;
    if (code == "single_glass"_L1)
        return u"Одиночные стекла"_s;
    if (code == "sandwich_panel"_L1)
        return u"Сэндвич-панели"_s;
    return isNonBlank(filling.fillingTypeName) ? filling.fillingTypeName : u"Другие заполнения"_s;
}

int fillingGroupRank(const QString& title)
{
    static const QStringList titles{featureGroups[0].title, featureGroups[1].title, featureGroups[2].title,
        otherGlassUnits, u"Одиночные стекла"_s, u"Сэндвич-панели"_s};
    constexpr int behindAll = 10;
    const auto rank = titles.indexOf(title);
    return rank < 0 ? behindAll : int(rank);
}

FillingOrder compareFillingsByLabel(const OfferedFillings& fillings)
{
    return [fillings](int a, int b) { return fillings[a].labelKey < fillings[b].labelKey; };
}

FillingOrder compareFillingsForMenu(const OfferedFillings& fillings, const QStringList& recentIds)
{
    QList<int> ranks(fillings.size(), int(recentIds.size())); // found once, not in every comparison
    for (int at = 0; at < fillings.size(); ++at)
        if (const auto rank = fillings[at].item.id.isEmpty() ? -1 : recentIds.indexOf(fillings[at].item.id); rank >= 0)
            ranks[at] = int(rank);
    return [fillings, ranks](int a, int b) {
        if (ranks[a] != ranks[b])
            return ranks[a] < ranks[b];
        const int usesOfA = fillings[a].item.orderUsageCount, usesOfB = fillings[b].item.orderUsageCount;
        return usesOfA == usesOfB ? fillings[a].labelKey < fillings[b].labelKey : usesOfA > usesOfB;
    };
}

QList<FillingGroup> groupFillings(const OfferedFillings& fillings, const FillingOrder& order, int limit)
{
    QList<FillingGroup> groups;
    QSet<QString> shown;
    const auto add = [&](const QString& title, QList<int> items) {
        const auto kept = limit ? std::min(qsizetype(limit), items.size()) : items.size();
        std::partial_sort(items.begin(), items.begin() + kept, items.end(), order);
        items.resize(kept);
        if (items.isEmpty())
            return;
        for (const int at : std::as_const(items))
            shown.insert(fillings[at].item.id);
        groups.append({title, items});
    };
    const auto glassUnitsWhere = [&](auto belongs) {
        QList<int> found;
        for (int at = 0; at < fillings.size(); ++at)
            if (fillings[at].isGlassUnit() && belongs(fillings[at]))
                found.append(at);
        return found;
    };
    for (const FeatureGroup& group : featureGroups)
        add(group.title, glassUnitsWhere([&](const OfferedFilling& it) { return it.features & group.features; }));
    add(otherGlassUnits,
        glassUnitsWhere([&](const OfferedFilling& it) { return it.item.id.isEmpty() || !shown.contains(it.item.id); }));

    QHash<QString, QList<int>> others;
    for (int at = 0; at < fillings.size(); ++at)
        if (!fillings[at].isGlassUnit())
            others[fillingKindTitle(fillings[at].item)].append(at);
    QStringList titles = others.keys();
    std::ranges::sort(
        titles, {}, [](const QString& title) { return std::pair(fillingGroupRank(title), title.toLower()); });
    for (const QString& title : std::as_const(titles))
        add(title, others.value(title));
    return groups;
}

std::optional<FillingTagPalette> fillingGroupPalette(const QString& title, const UiColors& colors)
{
    const auto base = baseColorOf(title);
    return base ? std::optional(paletteFrom(*base, ofMenu, colors)) : std::nullopt;
}

FillingTagPalette noFillingPalette(const UiColors& colors)
{
    return paletteFrom(commonBase, ofCommon, colors);
}

FillingTagPalette fillingGroupTint(const QString& title, const UiColors& colors)
{
    if (const auto base = baseColorOf(title))
        return paletteFrom(*base, ofCards, colors);
    return {colors.surface, mixed(colors.surface, colors.secondaryText, colors.isDark ? 0.07 : 0.04), colors.outline,
        mixed(colors.surface, colors.secondaryText, 0.55)};
}

FillingTagPalette commonFillingTint(const UiColors& colors)
{
    return noFillingPalette(colors);
}
