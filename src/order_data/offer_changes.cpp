#include "order_data/offer_changes.h"

#include "core/json.h"
#include "core/text.h"

#include <QHash>

#include <map>

using namespace Qt::StringLiterals;

namespace {

constexpr int mostTooltipLines = 4;

// Panes may be filled with panels, too; the server still writes "стеклопакет".
QString normalizeFillingTerms(const QString& text)
{
    QString words = text.trimmed();
    const auto replaceStart = [&](const QString& before, const QString& after) {
        if (words.startsWith(before))
            words.replace(0, before.size(), after);
    };
    replaceStart(u"Стеклопакет:"_s, u"Заполнение:"_s);
    replaceStart(u"Характеристики стеклопакета:"_s, u"Характеристики заполнения:"_s);
    return words.replace(u"Без стеклопакета"_s, u"Без заполнения"_s)
        .replace(u"без стеклопакета"_s, u"без заполнения"_s)
        .replace(u"изменение формулы стеклопакета"_s, u"изменение формулы заполнения"_s);
}

QStringList readOfferSummaryLines(const QJsonObject& json)
{
    QStringList lines;
    for (const QString& line : textsOf(listOf(json, u"summary_lines")))
        if (!line.toLower().startsWith(u"цена за шт"_s))
            lines << normalizeFillingTerms(line);
    return lines;
}

bool isUnitPriceChange(const QJsonObject& change)
{
    const QString label = trimmedTextOf(change, u"label").toLower();
    return textOf(change, u"field") == "unit_price"_L1 || label == u"цена за шт."_s || label == u"цена за шт"_s;
}

QList<QJsonObject> readOfferChanges(const QJsonObject& json)
{
    QList<QJsonObject> changes = objectsOf(listOf(json, u"changes"));
    changes.removeIf(isUnitPriceChange);
    return changes;
}

QString offerChangeLabel(const QJsonObject& change)
{
    const QString field = trimmedTextOf(change, u"field");
    if (field == "glass_label"_L1)
        return u"Заполнение"_s;
    if (field == "glass_feature_tags_label"_L1)
        return u"Характеристики заполнения"_s;
    return trimmedOrNull(change, u"label").value_or(field.isEmpty() ? u"Изменение"_s : field);
}

// "1 → 2 (по просьбе клиента)"
QString offerChangeValues(const QJsonObject& change)
{
    const auto shown = [&](QStringView key) {
        const QString text = normalizeFillingTerms(textOf(change, key));
        return text.isEmpty() ? u"—"_s : text;
    };
    const QString reason = normalizeFillingTerms(textOf(change, u"reason_display"));
    return shown(u"before_display") + u" → "_s + shown(u"after_display")
        + (reason.isEmpty() ? QString() : u" ("_s + reason + u')');
}

QString describeOfferChange(const QJsonObject& change)
{
    static const QHash<QString, QString> prefixes{
        {u"размер"_s, u"изменился размер"_s},
        {u"сумма позиции"_s, u"изменилась сумма позиции"_s},
        {u"цена позиции"_s, u"изменилась сумма позиции"_s},
        {u"количество"_s, u"изменилось количество"_s},
        {u"конструкция"_s, u"изменилась конструкция"_s},
        {u"фурнитура"_s, u"изменилась фурнитура"_s},
        {u"заполнение"_s, u"изменилось заполнение"_s},
        {u"характеристики заполнения"_s, u"изменились характеристики заполнения"_s},
        {u"цвет профиля"_s, u"изменился цвет профиля"_s},
        {u"профиль"_s, u"изменился профиль"_s},
        {u"профильная система"_s, u"изменилась профильная система"_s},
        {u"тип"_s, u"изменился тип"_s},
        {u"примечание"_s, u"изменилось примечание"_s},
        {u"комментарий"_s, u"изменился комментарий"_s},
    };
    const QString label = offerChangeLabel(change);
    return prefixes.value(label.toLower(), u"изменено "_s + uncapitalized(label)) + u": "_s + offerChangeValues(change);
}

std::optional<QDateTime> timeOf(const QJsonObject& json, QStringView key)
{
    return tryParseDateTime(textOf(json, key));
}

QString describeOfferChangeEvent(const QJsonObject& event)
{
    QStringList details;
    for (const QString& line : readOfferSummaryLines(event))
        details << uncapitalized(line);
    if (details.isEmpty() && !event.contains("summary_lines"_L1))
        for (const QJsonObject& change : readOfferChanges(event))
            details << describeOfferChange(change);
    const auto time = timeOf(event, u"created_at");
    details.prepend((time ? formatDateTime(*time) + u" · "_s : QString())
        + trimmedOrNull(event, u"title").value_or(u"Изменение позиции"_s));
    return details.join(u", "_s);
}

// Without a time it has only just happened; an unreadable one goes last.
qint64 ageOf(const QJsonObject& event)
{
    if (!trimmedOrNull(event, u"created_at"))
        return std::numeric_limits<qint64>::min();
    const auto time = timeOf(event, u"created_at");
    return time ? -time->toMSecsSinceEpoch() : 0;
}

} // namespace

QStringList offerChangeLines(const QJsonObject& details)
{
    // A list of the server's own counts even when it is empty.
    if (details.contains("summary_lines"_L1))
        return readOfferSummaryLines(details);
    QStringList lines;
    for (const QJsonObject& change : readOfferChanges(details))
        lines << offerChangeLabel(change) + u": "_s + offerChangeValues(change);
    return lines;
}

QString offerChangeTooltipText(const QJsonObject& details)
{
    const auto version = trimmedOrNull(details, u"base_offer_version");
    QStringList lines{u"Изменения относительно КП"_s + (version ? u" v"_s + *version : QString())};
    if (const auto issued = timeOf(details, u"base_offer_issued_at"))
        lines << u"Базовая дата: "_s + formatDateTime(*issued);
    const QStringList changes = offerChangeLines(details);
    lines << (changes.isEmpty() ? QStringList{u"Нажмите, чтобы посмотреть историю позиции"_s}
                                : changes.mid(0, mostTooltipLines));
    return lines.join(u'\n');
}

QString baseOfferTitle(const QJsonObject& details)
{
    const auto version = trimmedOrNull(details, u"base_offer_version");
    return u"Базовое КП"_s + (version ? u" v"_s + *version : QString());
}

QString baseOfferDates(const QJsonObject& details)
{
    const auto issued = timeOf(details, u"base_offer_issued_at");
    const auto validUntil = timeOf(details, u"base_offer_valid_until");
    if (!issued)
        return {};
    return u"Выдано "_s + formatDateTime(*issued)
        + (validUntil ? u" · действует до "_s + formatDate(*validUntil) : QString());
}

QStringList offerChangeEventLines(const QJsonObject& details)
{
    std::multimap<qint64, QString> byAge;
    for (const QJsonObject& event : objectsOf(listOf(details, u"events")))
        byAge.emplace(ageOf(event), describeOfferChangeEvent(event));
    QStringList lines;
    for (const auto& [age, line] : byAge)
        lines << line;
    return lines;
}
