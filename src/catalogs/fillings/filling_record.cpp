/*
 * Reads a filling's JSON object and gives a usable answer where a field is missing or blank.
 * Labels keep the spelling of the record, while the supplier and sort keys are lower-cased for
 * comparing, so the two must not be mixed up. The supplier's label and key both start from
 * supplierOf, which keeps them in step.
 */
#include "catalogs/fillings/filling_record.h"

#include "construction/catalog_item.h"
#include "core/json.h"

#include <QSet>

using namespace Qt::StringLiterals;

// The energy-saving, multifunctional and tinted names are also written out in withFeatureFlags and
// glassFeatureTags. A changed spelling here has to be changed there too, or the flags no longer
// match the tags.
const QStringList standardGlassFeatureTags{u"Обычный"_s, u"Энергосберегающий"_s, u"Мультифункциональный"_s, u"Аргон"_s,
    u"Солнцезащитный"_s, u"Шумоизоляционный"_s, u"Тонированный"_s, u"Закалённое"_s, u"Триплекс"_s, u"Противопожарное"_s,
    u"Архитектурное"_s, u"Тёплая рамка"_s, u"Чёрная рамка"_s, u"Самоочищающееся"_s, u"Армированное"_s};

// Fillings without a supplier share this key, which gives them a group of their own.
const QString missingGlassSupplierKey = u"__missing_glass_catalog_supplier__"_s;

bool containsIgnoringCase(const QStringList& texts, const QString& text)
{
    const QString wanted = text.toLower();
    return std::ranges::any_of(texts, [&wanted](const QString& one) { return one.toLower() == wanted; });
}

// The set holds lower-cased forms just for the comparison; the list keeps the order and the first
// spelling met.
QStringList normalizeGlassFeatureTags(const QJsonArray& values)
{
    QStringList tags;
    QSet<QString> seen;
    for (const QJsonValue& value : values) {
        const QString tag = textOf(value).simplified();
        if (tag.isEmpty() || seen.contains(tag.toLower()))
            continue;
        seen.insert(tag.toLower());
        tags.append(tag);
    }
    return tags;
}

// Any usable tag makes the flags irrelevant. They are read only when the list is empty: a record
// with just is_tinted set gives one tag, "Тонированный".
QStringList glassFeatureTags(const QJsonObject& filling)
{
    QStringList tags = normalizeGlassFeatureTags(listOf(filling, u"feature_tags"));
    if (!tags.isEmpty())
        return tags;
    if (isTrue(filling, u"is_energy_saving"))
        tags.append(u"Энергосберегающий"_s);
    if (isTrue(filling, u"is_multifunctional"))
        tags.append(u"Мультифункциональный"_s);
    if (isTrue(filling, u"is_tinted"))
        tags.append(u"Тонированный"_s);
    return tags;
}

int glassThicknessMm(const QJsonObject& filling)
{
    return int(parseLooseInt(filling.value("thickness_mm"_L1)).value_or(0));
}

int glassUsageCount(const QJsonObject& filling)
{
    return int(parseLooseInt(filling.value("order_usage_count"_L1)).value_or(0));
}

// Nothing but a literal false switches a filling off. A missing or null is_active differs from
// false and so counts as active.
bool isGlassActive(const QJsonObject& filling)
{
    return filling.value("is_active"_L1) != QJsonValue(false);
}

QString glassFormulaSortKey(const QJsonObject& filling)
{
    return trimmedTextOf(filling, u"formula").toLower();
}

// The name may come under either of two keys. A blank supplier_name also falls through to
// supplierName, because it is trimmed before the test.
static QString supplierOf(const QJsonObject& filling)
{
    const QString name = trimmedTextOf(filling, u"supplier_name");
    return name.isEmpty() ? trimmedTextOf(filling, u"supplierName") : name;
}

QString glassSupplierLabel(const QJsonObject& filling)
{
    const QString name = supplierOf(filling);
    return name.isEmpty() ? u"Без поставщика"_s : name;
}

QString glassSupplierKey(const QJsonObject& filling)
{
    const QString name = supplierOf(filling);
    return name.isEmpty() ? missingGlassSupplierKey : name.toLower();
}

// A record without a type code is treated as a glass unit, the same default that the editor's form
// has.
bool isGlassUnitRecord(const QJsonObject& filling)
{
    const QString code = textOf(filling, u"filling_type_system_code");
    return code.isEmpty() || code == "glass_unit"_L1;
}

QString glassFillingTypeLabel(const QJsonObject& filling)
{
    const QString name = trimmedTextOf(filling, u"filling_type_name");
    return name.isEmpty() ? u"Заполнение"_s : name;
}

// Types without a code are told apart by their lower-cased name; with no name either, the key is
// "заполнение".
QString glassTypeKey(const QJsonObject& filling)
{
    const QString code = trimmedTextOf(filling, u"filling_type_system_code");
    return code.isEmpty() ? glassFillingTypeLabel(filling).toLower() : code;
}

QString glassColorModeText(const QJsonObject& filling)
{
    return fillingColorWords(textOf(filling, u"filling_color_mode"), trimmedTextOf(filling, u"filling_color_name"));
}
