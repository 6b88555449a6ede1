#include "order_data/order_history.h"

#include "core/text.h"
#include "order_data/order_requests.h"

#include <QHash>

using namespace Qt::StringLiterals;

namespace {

QString shownValue(const QJsonObject& json, std::initializer_list<QLatin1StringView> keys)
{
    const QString text = textOf(firstOf(json, keys));
    return isNonBlank(text) ? text : u"—"_s;
}

OrderHistoryChange changeFromJson(const QJsonObject& json)
{
    return {
        .label = textOr(firstOf(json, {"label"_L1, "field"_L1}), u"Изменение"_s),
        .before = shownValue(json, {"before_display"_L1, "before"_L1}),
        .after = shownValue(json, {"after_display"_L1, "after"_L1}),
    };
}

} // namespace

QString orderHistoryEventLabel(QStringView action)
{
    static const QHash<QString, QString> labels{
        {u"created"_s, u"Создано"_s},
        {u"archived"_s, u"Заказ архивирован"_s},
        {u"restored"_s, u"Заказ восстановлен"_s},
        {u"reassigned"_s, u"Сменён ответственный"_s},
        {u"status_changed"_s, u"Изменён статус"_s},
        {u"commercial_offer_issued"_s, u"Выпущено КП"_s},
    };
    return labels.value(action.toString(), u"Изменено"_s);
}

OrderHistoryEntry OrderHistoryEntry::fromJson(const QJsonObject& json)
{
    OrderHistoryEntry entry{
        .occurredAt = tryParseDateTime(textOf(json, u"occurred_at")),
        .title = textOr(json.value("title"_L1), orderHistoryEventLabel(textOf(json, u"action"))),
        .actorName = textOf(objectOf(json, u"actor"), u"display_name"),
        .positionLabel = textOf(json, u"position_label"),
    };
    for (const QJsonObject& change : objectsOf(listOf(json, u"changes")))
        entry.changes.append(changeFromJson(change));
    return entry;
}

Task<QList<OrderHistoryEntry>> fetchOrderChangeHistory(ApiClient& api, QString orderId)
{
    co_return recordsOf<OrderHistoryEntry>(co_await api.getList(orderPath(orderId, u"/change-history"_s)));
}
