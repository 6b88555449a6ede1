#include "construction/filling/glass_snapshot.h"

#include "core/strict_json.h"

#include <QSet>

using namespace Qt::StringLiterals;

GlassSnapshot GlassSnapshot::fromJson(const QJsonObject& json)
{
    const auto text = [&json](QStringView key, QStringView twin, const QString& fallback = {}) {
        return strictText(valueOf(json, key, twin), fallback);
    };
    return {
        .id = text(u"id", {}),
        .label = text(u"label", {}, u"Стеклопакет"_s),
        .formula = text(u"formula", {}),
        .thicknessMm = strictWholeNumber(valueOf(json, u"thicknessMm", u"thickness_mm")),
        .thicknessExactMm = parseNumeric(valueOf(json, u"thicknessExactMm", u"thickness_exact_mm")),
        .featureTags = normalizeFeatureTags(valueOf(json, u"featureTags", u"feature_tags")),
        .fillingTypeId = text(u"fillingTypeId", u"filling_type_id"),
        .fillingTypeName = text(u"fillingTypeName", u"filling_type_name", u"Стеклопакет"_s),
        .fillingTypeSystemCode = text(u"fillingTypeSystemCode", u"filling_type_system_code", u"glass_unit"_s),
        .fillingColorMode = text(u"fillingColorMode", u"filling_color_mode", u"none"_s),
        .fillingColorId = text(u"fillingColorId", u"filling_color_id"),
        .fillingColorName = text(u"fillingColorName", u"filling_color_name"),
        .supplierId = text(u"supplierId", u"supplier_id"),
        .supplierName = text(u"supplierName", u"supplier_name"),
    };
}

QJsonObject GlassSnapshot::toJson() const
{
    QJsonObject json{
        {u"fillingColorMode"_s, fillingColorMode},
        {u"fillingTypeName"_s, fillingTypeName},
        {u"fillingTypeSystemCode"_s, fillingTypeSystemCode},
        {u"formula"_s, textOrNull(formula)},
        {u"id"_s, textOrNull(id)},
        {u"label"_s, label},
        {u"thicknessMm"_s, numberOrNull(thicknessMm)},
    };
    insertIfSet(json, u"thicknessExactMm", thicknessExactMm);
    if (!featureTags.isEmpty())
        json.insert(u"featureTags", listToJson(featureTags));
    insertIfSet(json, u"fillingTypeId", fillingTypeId);
    insertIfSet(json, u"fillingColorId", fillingColorId);
    insertIfSet(json, u"fillingColorName", fillingColorName);
    insertIfSet(json, u"supplierId", supplierId);
    insertIfSet(json, u"supplierName", supplierName);
    return json;
}

QStringList normalizeFeatureTags(const QJsonValue& value)
{
    QStringList tags;
    QSet<QString> taken{QString()};
    for (const QJsonValue& entry : value.toArray()) {
        const QString tag = textOf(entry).simplified();
        if (const QString spelling = tag.toCaseFolded(); !taken.contains(spelling)) {
            taken.insert(spelling);
            tags.append(tag);
        }
    }
    return tags;
}
