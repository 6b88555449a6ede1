#include "orders/cards/order_card_texts.h"

#include "core/json.h"
#include "core/text.h"
#include "installations/records/installation_record.h"
#include "order_data/order_record.h"
#include "order_data/order_status.h"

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

QString formatOrderListDate(const QJsonObject& order)
{
    const auto created = tryParseDateTime(textOf(order, u"created_at"));
    return created ? formatShortDate(*created) : unknown;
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

QString orderInstallationDateText(const QJsonObject& installation)
{
    const ScheduleChoice planned = parseInstallationSummary(installation).schedule;
    const QString date =
        planned.startDate.isValid() ? formatShortDate(planned.startDate.startOfDay()) : u"Дата не назначена"_s;
    return planned.startTime.isEmpty() ? date : date + u" · "_s + planned.startTime;
}

QString installationAssigneeText(const QJsonObject& installation)
{
    return trimmedTextOf(installation, u"assignee_name");
}
