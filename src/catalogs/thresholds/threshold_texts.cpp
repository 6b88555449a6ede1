#include "catalogs/thresholds/threshold_texts.h"

#include <QSet>

using namespace Qt::StringLiterals;

static const QString thresholdDot = u" · "_s;
static const QString noThresholdArticle = u"без артикула"_s;

QString thresholdFrameLabel(const QJsonObject& variant)
{
    const QString article = trimmedOrNull(variant, u"frame_article").value_or(noThresholdArticle);
    const auto name = trimmedOrNull(variant, u"frame_name");
    return name ? article + thresholdDot + *name : article;
}

QString thresholdConnectionMethodLabel(const QJsonObject& variant)
{
    const QString method = textOf(variant, u"connection_method");
    return method == "with_frame_milling"_L1   ? u"С фрезерованием рамы"_s
        : method == "without_frame_milling"_L1 ? u"Без фрезерования рамы"_s
                                               : u"Способ не подтверждён"_s;
}

static bool isThresholdComponentConfirmed(const QJsonObject& component)
{
    return isTrue(component, u"is_active") && isTrue(component, u"production_is_enabled")
        && textOf(component, u"review_status") == "verified"_L1;
}

bool isThresholdVariantConfirmed(const QJsonObject& variant)
{
    const QList<QJsonObject> components = objectsOf(listOf(variant, u"components"));
    return isTrue(variant, u"is_active") && textOf(variant, u"review_status") == "verified"_L1 && !components.isEmpty()
        && std::ranges::all_of(components, isThresholdComponentConfirmed);
}

QString thresholdVariantStatusLabel(const QJsonObject& variant)
{
    if (isThresholdVariantConfirmed(variant))
        return u"Подтверждён"_s;
    if (!isTrue(variant, u"is_active"))
        return u"Неактивен"_s;
    const QString review = textOf(variant, u"review_status");
    if (review == "conflict"_L1)
        return u"Есть конфликт источников"_s;
    if (review == "draft"_L1)
        return u"Черновик"_s;
    if (review != "verified"_L1)
        return u"Требует проверки"_s;
    return objectsOf(listOf(variant, u"components")).isEmpty() ? u"Нет подтверждённого BOM"_s
                                                               : u"BOM требует проверки"_s;
}

QString thresholdVariantLabel(const QJsonObject& variant)
{
    const QString name = textOr(variant.value(u"name"), textOf(variant, u"code"));
    return name + thresholdDot + thresholdConnectionMethodLabel(variant) + thresholdDot
        + thresholdVariantStatusLabel(variant);
}

QString thresholdSourceText(const QJsonObject& variant)
{
    QStringList parts;
    const auto add = [&](const QString& before, QStringView key) {
        if (const QString part = textOf(variant, key); !part.isEmpty())
            parts.append(before + part);
    };
    add({}, u"source_document");
    add(u"ред. "_s, u"source_revision");
    add(u"стр. "_s, u"source_page");
    return parts.join(thresholdDot);
}

QString thresholdComponentStatusLabel(const QJsonObject& component)
{
    if (!isTrue(component, u"is_active"))
        return u"неактивен"_s;
    if (!isTrue(component, u"production_is_enabled"))
        return u"не включён для производства"_s;
    return isThresholdComponentConfirmed(component) ? u"подтверждён"_s : u"состав требует проверки"_s;
}

QString thresholdComponentLabel(const QJsonObject& component)
{
    const auto part = [&](QStringView key, const QString& missing) { return textOr(component.value(key), missing); };
    return part(u"article", noThresholdArticle) + thresholdDot + part(u"name", u"соединитель"_s) + thresholdDot
        + part(u"quantity", u"?"_s) + u' ' + part(u"unit", u"шт"_s) + thresholdDot
        + thresholdComponentStatusLabel(component);
}

QStringList thresholdIssueTexts(const QList<QJsonObject>& issues)
{
    QStringList texts;
    QSet<std::pair<QString, QString>> seen;
    for (const QJsonObject& issue : issues) {
        const std::pair reason(textOf(issue, u"code"), textOf(issue, u"message"));
        if (seen.contains(reason))
            continue;
        seen.insert(reason);
        const QJsonValue words = firstOf(issue, {"message"_L1, "code"_L1});
        texts.append(textOr(words, u"Узел не готов."_s));
    }
    return texts;
}

QList<QJsonObject> thresholdRuleIssues(const QJsonObject& savedRule)
{
    return objectsOf(listOf(savedRule, u"blockers")) + objectsOf(listOf(savedRule, u"price_blockers"));
}

QList<QJsonObject> thresholdNodeIssues(const QJsonObject& entry)
{
    QList<QJsonObject> issues = thresholdRuleIssues(entry);
    issues.removeIf([](const QJsonObject& issue) { return trimmedOrNull(issue, u"frame_element_id").has_value(); });
    return issues;
}
