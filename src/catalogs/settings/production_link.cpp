#include "catalogs/settings/production_link.h"

#include "catalogs/settings/production_element.h"
#include "core/codes.h"
#include "core/json.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<ProfileElementLinkType> linkTypes[] = {
    {ProfileElementLinkType::reinforcement, "reinforcement"_L1},
    {ProfileElementLinkType::component, "component"_L1},
};
static_assert(isComplete(linkTypes));

const QString slotKey = u"component_selection_slot"_s;

LinkedElement linkedElement(const QJsonObject& link, const QString& end)
{
    const QJsonObject element = objectOf(link, end);
    return {.id = textOf(link, end + u"_id"_s),
        .name = elementDisplayName(element),
        .article = trimmedTextOf(element, u"article"),
        .role = roleKey(textOf(element, u"role"))};
}

QString wordOf(const QJsonValue& value)
{
    return textOf(value).trimmed().toLower();
}

// Equal for equal rules: their order means nothing, and neither does how texts are spelled. A text says the same as a
// list of only that text, and nothing the same as an empty list.
QJsonValue canonicalApplicability(const QJsonValue& value, bool isTopLevel = false)
{
    if (value.isString())
        return QJsonArray{wordOf(value)};
    if (value.isArray()) {
        QStringList items;
        for (const QJsonValue& item : value.toArray())
            items.append(wordOf(item));
        items.sort();
        return items.isEmpty() ? QJsonValue() : QJsonValue(QJsonArray::fromStringList(items));
    }
    if (!value.isObject())
        return value;
    const QJsonObject json = value.toObject();
    QJsonObject rules;
    for (auto rule = json.begin(); rule != json.end(); ++rule)
        if (const QString key = isTopLevel ? rule.key().trimmed().toLower() : rule.key(); !key.isEmpty() || !isTopLevel)
            rules.insert(key, canonicalApplicability(*rule));
    return rules.isEmpty() ? QJsonValue() : QJsonValue(rules);
}

QString applicabilityValueLabel(const QJsonValue& value)
{
    if (value.isArray()) {
        QStringList labels;
        for (const QJsonValue& item : value.toArray())
            labels.append(applicabilityValueLabel(item));
        labels.removeAll(QString());
        return labels.join(u", "_s);
    }
    static const QHash<QString, QString> labels{{u"vertical"_s, u"вертикальный"_s},
        {u"horizontal"_s, u"горизонтальный"_s}, {u"angled"_s, u"наклонный"_s}, {u"any"_s, u"любой"_s},
        {u"with_plug"_s, u"с заглушкой"_s}, {u"silicone"_s, u"на силикон"_s}};
    const QString word = wordOf(value);
    return labels.value(word, word);
}

struct Condition {
    QString key, label;
};

// In the order in which they are told. The server's own order is lost when its answer is read.
const QList<Condition>& knownConditions()
{
    static const QList<Condition> conditions{{u"mullion_orientation"_s, u"Импост"_s},
        {u"mullion_horizontal_mounting"_s, u"Монтаж"_s}, {u"mullion_connection_scheme"_s, u"Схема"_s}};
    return conditions;
}

} // namespace

QList<ProductionLink> readProductionLinks(const QList<QJsonObject>& entries)
{
    QList<ProductionLink> links;
    for (const QJsonObject& entry : entries) {
        const QJsonObject link = firstOf(entry, {"link"_L1, "profile_element_link"_L1}).toObject();
        const QString ownId = textOf(entry, u"profile_element_link_id");
        const QString id = ownId.isEmpty() ? textOf(link, u"id") : ownId;
        const auto type = memberOf(linkTypes, textOf(link, u"link_type"));
        if (id.isEmpty() || !type)
            continue;
        links.append({.id = id,
            .type = *type,
            .source = linkedElement(link, u"source_element"_s),
            .target = linkedElement(link, u"target_element"_s),
            .applicability = objectOf(link, u"applicability"),
            .sortOrder = integerOf(link, u"sort_order", 100),
            .catalogQuantity = textOf(link, u"quantity"),
            .catalogUnit = trimmedTextOf(link, u"unit"),
            .catalogNotes = trimmedTextOf(link, u"notes"),
            .isEnabled = isTrue(entry, u"is_enabled"),
            .isDefault = isTrue(entry, u"is_default"),
            .quantity = textOf(entry, u"quantity"),
            .unit = textOf(entry, u"unit"),
            .notes = textOf(entry, u"notes")});
    }
    return links;
}

QString linkSelectionSlot(const ProductionLink& link)
{
    return wordOf(link.applicability[slotKey]);
}

QString linkSlotKey(const ProductionLink& link)
{
    const QString slot = linkSelectionSlot(link);
    const QString place = slot.isEmpty()
        ? QString::fromUtf8(canonicalJsonText(canonicalApplicability(link.applicability, true)))
        : u"slot:"_s + slot;
    return link.source.id + u'|' + codeOf(linkTypes, link.type) + u'|' + place;
}

QString linkApplicabilitySummary(const ProductionLink& link)
{
    QStringList known(knownConditions().size()), others;
    for (auto rule = link.applicability.begin(); rule != link.applicability.end(); ++rule) {
        QString key = rule.key().trimmed().toLower();
        const QString label = applicabilityValueLabel(*rule);
        if (key == slotKey || label.isEmpty())
            continue;
        const auto condition = std::ranges::find(knownConditions(), key, &Condition::key);
        if (condition != knownConditions().end())
            known[condition - knownConditions().begin()] = condition->label + u": "_s + label;
        else
            others.append(key.replace(u'_', u' ') + u": "_s + label);
    }
    known.removeAll(QString());
    return (known + others).join(u" · "_s);
}

QString assignmentGroupKey(ProfileElementLinkType type, const QString& sourceId)
{
    return sourceId.isEmpty() ? QString() : codeOf(linkTypes, type) + u':' + sourceId;
}

const QStringList& linkUnits()
{
    static const QStringList units{u"шт"_s, u"пара"_s, u"м"_s, u"компл."_s};
    return units;
}

std::optional<double> linkQuantity(const QString& typed)
{
    return parseNumericText(QStringView(typed));
}

bool sameQuantity(const QString& one, const QString& other)
{
    constexpr double tolerance = 1e-6;
    const auto a = linkQuantity(one), b = linkQuantity(other);
    return a && b ? std::abs(*a - *b) < tolerance : a.has_value() == b.has_value();
}
