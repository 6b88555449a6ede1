#include "construction/catalog_item.h"

#include "construction/filling/glass_snapshot.h"
#include "core/numbers.h"
#include "core/strict_json.h"

#include <QHash>

#include <cmath>
#include <tuple>

using namespace Qt::StringLiterals;

namespace {

// What makes two entries the same choice.
auto identityOf(const ConstructorCatalogItem& item)
{
    return std::tie(item.id, item.name, item.formula, item.systemType, item.frameArticle, item.mullionArticle,
        item.profileStrikeGeometryCode, item.profileStrikeGeometry, item.hardwareGrooveAxisMm,
        item.profileHardwareCouplingKey, item.thicknessMm, item.thicknessExactMm, item.featureTags, item.fillingTypeId,
        item.fillingTypeName, item.fillingTypeSystemCode, item.fillingColorMode, item.fillingColorId,
        item.fillingColorName, item.supplierId, item.supplierName, item.orderUsageCount, item.glazingGapMm,
        item.aluminumThresholdNode, item.drawingMetrics);
}

} // namespace

bool ConstructorCatalogItem::operator==(const ConstructorCatalogItem& other) const
{
    return identityOf(*this) == identityOf(other);
}

size_t qHash(const ConstructorCatalogItem& item, size_t seed)
{
    return qHashMulti(seed, item.id, item.name, item.formula, item.fillingTypeId, item.supplierId);
}

ConstructorCatalogItem parseGlassTypeCatalogItem(const QJsonObject& json)
{
    const auto trimmed = [&json](QStringView key, const QString& fallback) {
        return trimmedOrNull(json, key).value_or(fallback);
    };
    ConstructorCatalogItem item{
        .id = strictText(json.value(u"id")),
        .formula = trimmedTextOf(json, u"formula"),
        .thicknessMm = strictWholeNumber(json.value(u"thickness_mm")),
        .thicknessExactMm = parseNumericText(json.value(u"thickness_exact_mm")),
        .featureTags = normalizeFeatureTags(json.value(u"feature_tags")),
        .fillingTypeId = strictText(json.value(u"filling_type_id")),
        .fillingTypeName = trimmed(u"filling_type_name", u"Стеклопакет"_s),
        .fillingTypeSystemCode = trimmed(u"filling_type_system_code", u"glass_unit"_s),
        .fillingColorMode = trimmed(u"filling_color_mode", u"none"_s),
        .fillingColorId = strictText(json.value(u"filling_color_id")),
        .fillingColorName = trimmedTextOf(json, u"filling_color_name"),
        .supplierId = strictText(json.value(u"supplier_id")),
        .supplierName = trimmedTextOf(json, u"supplier_name"),
        .orderUsageCount = strictWholeNumber(json.value(u"order_usage_count")).value_or(0),
    };
    item.name = glassOptionLabel(item);
    return item;
}

ConstructorCatalogItem parseProfileSystemCatalogItem(const QJsonObject& json)
{
    const auto wholeNumberOf = [&json](QStringView key) { return strictWholeNumber(json.value(key)); };
    const QJsonObject geometry = valueOf(json, u"profile_strike_geometry", u"profileStrikeGeometry").toObject();
    QString geometryCode = textOf(valueOf(json, u"profile_strike_geometry_code", u"profileStrikeGeometryCode"));
    if (geometryCode.isEmpty())
        geometryCode = textOf(valueOf(geometry, u"geometryCode", u"profileStrikeGeometryCode"));
    const bool isDoor = strictText(json.value(u"system_type")) == "door"_L1;
    return {
        .id = strictText(json.value(u"id")),
        .name = QString(textOf(json, u"brand") + u' ' + textOf(json, u"series")).trimmed(),
        .formula = strictText(json.value(u"formula")),
        .systemType = isDoor ? ProfileSystemType::door : ProfileSystemType::window,
        .frameArticle = strictText(json.value(u"frame_article")),
        .mullionArticle = strictText(json.value(u"mullion_article")),
        .profileStrikeGeometryCode = geometryCode,
        .profileStrikeGeometry = geometry,
        .hardwareGrooveAxisMm = strictWholeNumber(valueOf(json, u"hardware_groove_axis_mm", u"hardwareGrooveAxisMm")),
        .profileHardwareCouplingKey =
            textOf(valueOf(json, u"profile_hardware_coupling_key", u"profileHardwareCouplingKey")),
        .frameWidthMm = wholeNumberOf(u"frame_width_mm"),
        .sashWidthMm = wholeNumberOf(u"sash_width_mm"),
        .mullionWidthMm = wholeNumberOf(u"mullion_width_mm"),
        .thicknessMm = wholeNumberOf(u"thickness_mm"),
        .glazingGapMm = wholeNumberOf(u"glazing_gap_mm"),
        .aluminumThresholdNode = objectOf(json, u"aluminum_threshold_node"),
        .isDefault = isTrue(json, u"is_default"),
        .drawingMetrics = parseProfileSystemDrawingGeometry(json),
    };
}

ProfileDrawingMetrics parseProfileSystemDrawingGeometry(const QJsonObject& json)
{
    const auto number = [&json](QStringView key) { return strictNumber(json.value(key)); };
    const auto frameVisible = number(u"frame_profile_visible_mm");
    const auto frameBead = number(u"frame_glazing_bead_mm");
    const auto mullionVisible = number(u"mullion_profile_visible_mm");

    ProfileDrawingMetrics metrics;
    if (frameVisible && frameBead)
        metrics.frameVisibleMm = *frameVisible + *frameBead;
    if (mullionVisible)
        metrics.mullionHalfMm = *mullionVisible / 2;
    metrics.frameGlazingBeadMm = frameBead.value_or(metrics.frameGlazingBeadMm);
    metrics.mullionGlazingBeadMm = number(u"mullion_glazing_bead_mm").value_or(metrics.frameGlazingBeadMm);
    metrics.glazingGapMm = number(u"glazing_gap_mm").value_or(metrics.glazingGapMm);
    metrics.sashTotalMm = number(u"sash_visible_mm").value_or(metrics.sashTotalMm);
    metrics.sashOverlapMullionMm = number(u"sash_overlap_mm").value_or(metrics.sashOverlapMullionMm);
    return metrics;
}

QString fillingColorWords(const QString& mode, const QString& color)
{
    if (mode == "white"_L1)
        return u"белый"_s;
    if (mode == "one_sided"_L1)
        return color.isEmpty() ? u"односторонний"_s : u"1 ст. "_s + color;
    if (mode == "two_sided"_L1)
        return color.isEmpty() ? u"двусторонний"_s : u"2 ст. "_s + color;
    return {};
}

QString glassOptionLabel(const ConstructorCatalogItem& glass)
{
    QString label = glass.formula.isEmpty() ? glass.fillingTypeName : glass.formula;
    if (const QString thickness = thicknessLabel(glass.thicknessExactMm, glass.thicknessMm); !thickness.isEmpty())
        label += u" (%1)"_s.arg(thickness);
    if (const QString words = fillingColorWords(glass.fillingColorMode, glass.fillingColorName); !words.isEmpty())
        label += u" · "_s + words;
    return label;
}

QString thicknessLabel(std::optional<double> exactMm, std::optional<int> wholeMm)
{
    if (exactMm && *exactMm > 0 && (!wholeMm || std::abs(*exactMm - *wholeMm) >= 0.01))
        return formatTrimmedNumber(*exactMm) + u" мм"_s;
    return wholeMm ? QString::number(*wholeMm) + u" мм"_s : QString();
}

QString formatTrimmedNumber(double number)
{
    QString text = QString::number(number, 'f', 2);
    while (text.endsWith(u'0'))
        text.chop(1);
    return text.endsWith(u'.') ? text.chopped(1) : text;
}
