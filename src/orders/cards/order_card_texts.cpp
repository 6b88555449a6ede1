#include "orders/cards/order_card_texts.h"

#include "core/text.h"
#include "order_data/order_record.h"
#include "order_data/order_status.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

static const QString unknown = u"—"_s;

QString orderClientText(const QJsonObject& order)
{
    return trimmedOrNull(clientMapOfOrder(order), u"name").value_or(unknown);
}

QString orderAddressText(const QJsonObject& order)
{
    return trimmedOrNull(order, u"address").value_or(unknown);
}

QString orderStatusDetailText(const QJsonObject& order)
{
    QStringList details;
    if (const auto substatus = trimmedOrNull(objectOf(order, u"substatus"), u"label"))
        details << *substatus;
    if (orderStageOf(order) == OrderStage::ready)
        details << readyScenarioLabel(installationRequiredOf(order));
    return details.join(u" · "_s);
}

QString responsibleManagerLabel(const QJsonObject& order)
{
    const auto manager = responsibleManagerOf(order);
    return manager ? manager->displayName : u"Не назначен"_s;
}

static QString shortDateOf(const QJsonObject& json, QStringView key, const QString& otherwise)
{
    const auto time = tryParseDateTime(textOf(json, key));
    return time ? formatShortDate(*time) : otherwise;
}

QString formatOrderListDate(const QJsonObject& order)
{
    return shortDateOf(order, u"created_at", unknown);
}

QString positionCountWord(qint64 count)
{
    return pluralOf(count, u"позиция", u"позиции", u"позиций");
}

QString orderItemsSummaryText(const QJsonObject& order)
{
    const int count = integerOf(order, u"items_count");
    const QString positions = QString::number(count) + u' ' + positionCountWord(count);
    const auto price = parseNumeric(order.value("total_price"_L1));
    return price ? positions + u" · "_s + formatMoney(*price) : positions;
}

QString installationDateText(const QJsonObject& installation)
{
    constexpr int minutes = 5; // "09:30:00" shows without its seconds
    const QString date = shortDateOf(installation, u"scheduled_start_date", u"Дата не назначена"_s);
    const QString time = textOf(installation, u"scheduled_start_time").left(minutes);
    return time.isEmpty() ? date : date + u" · "_s + time;
}

QString installationAssigneeText(const QJsonObject& installation)
{
    return trimmedTextOf(installation, u"assignee_name");
}
