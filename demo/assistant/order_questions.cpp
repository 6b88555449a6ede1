#include "core/text.h"
#include "demo/assistant/assistant.h"
#include "demo/assistant/chat_blocks.h"
#include "demo/installations/installations.h"
#include "demo/orders/order_prices.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

// Questions to the chat about orders: it finds them and says what needs somebody. It sees what the member may see.

namespace {

constexpr qsizetype mostCards = 5;

QList<DemoOrder*> readableOrders(DemoService& service, const DemoMember& member)
{
    const DemoOrderReader reader(service, member);
    QList<DemoOrder*> readable;
    for (DemoOrder& order : service.data<DemoOrders>().orders)
        if (!order.archivedAt.isValid() && order.status != "cancelled"_L1 && reader.rightsOf(order).canRead)
            readable.append(&order);
    return readable;
}

QString statusLabelOf(const DemoOrders& orders, const QString& code)
{
    for (const QJsonValue& status : orders.systemStatuses)
        if (status["status_code"_L1] == code)
            return status["label"_L1].toString();
    return code;
}

QJsonObject cardOf(DemoOrders& orders, DemoOrder& order)
{
    return {{u"id"_s, order.id}, {u"order_number"_s, order.displayNumber()},
        {u"customer_name"_s, orders.clients.value(order.clientId).name}, {u"status"_s, order.status},
        {u"status_label"_s, statusLabelOf(orders, order.status)},
        {u"items_count"_s, positionsOf(orders.open(order)).size()}, {u"revision"_s, order.revision},
        {u"route"_s, u"/orders/"_s + order.id}};
}

QJsonObject searchResults(DemoOrders& orders, const QList<DemoOrder*>& found)
{
    QJsonArray cards;
    for (DemoOrder* order : found.first(std::min(found.size(), mostCards)))
        cards.append(cardOf(orders, *order));
    return chatBlock(u"order_search_results"_s, {{u"ambiguous"_s, found.size() > 1}, {u"items"_s, cards}});
}

QJsonObject factsOf(DemoService& service, const DemoMember& member, DemoOrder& order)
{
    const QJsonObject summary = summaryOf(service, member, order);
    const double price = numberOf(summary, u"total_price");
    const QList<std::pair<QString, QJsonValue>> facts{{u"Сумма"_s, price > 0 ? formatMoney(price) : QJsonValue()},
        {u"Адрес"_s, summary.value("address"_L1)}, {u"Создан"_s, formatDate(order.createdAt)},
        {u"Ответственный"_s, objectOf(summary, u"responsible_manager").value("display_name"_L1)},
        {u"КП выдано"_s, !order.offers.isEmpty()}};
    QJsonArray rows;
    for (const auto& [label, value] : facts)
        rows.append(QJsonObject{{u"label"_s, label}, {u"value"_s, value}});
    return chatBlock(u"evidence"_s, {{u"title"_s, u"Подтверждённые данные Core"_s}, {u"rows"_s, rows}});
}

QJsonArray findOrders(DemoService& service, const DemoMember& member, const QString& wanted)
{
    auto& orders = service.data<DemoOrders>();
    const QList<DemoOrder*> readable = readableOrders(service, member);
    if (wanted.isEmpty()) {
        QList<DemoPrompt> prompts;
        for (const DemoOrder* order : readable.first(std::min<qsizetype>(readable.size(), 3)))
            prompts.append({order->id, order->displayNumber(), u"Найди заказ "_s + order->displayNumber()});
        return {chatText(u"Назовите номер заказа, имя клиента или адрес. Например, последние заказы:"_s),
            chatPrompts(prompts)};
    }
    QList<DemoOrder*> found;
    for (DemoOrder* order : readable)
        if (fitsSearch(*order, orders.clients.value(order->clientId), wanted))
            found.append(order);
    if (found.size() != 1)
        return {searchResults(orders, found)};
    DemoOrder& order = orders.open(*found.first());
    return {chatBlock(u"order_card"_s, {{u"item"_s, cardOf(orders, order)}}), factsOf(service, member, order)};
}

QJsonArray priorityOrders(DemoService& service, const DemoMember& member)
{
    QList<DemoOrder*> ready = readableOrders(service, member);
    ready.removeIf([&](const DemoOrder* order) {
        if (order->status != "ready"_L1)
            return true;
        const DemoInstallation* planned = service.data<DemoInstallations>().ofOrder(order->id);
        return planned && planned->isActive();
    });
    std::ranges::reverse(ready); // who waits longest comes first
    return {chatText(u"Эти заказы готовы и ждут дольше всех: договоритесь с клиентами о монтаже или выдаче."_s,
                u"recommendation"_s),
        searchResults(service.data<DemoOrders>(), ready)};
}

struct Concern {
    QString title;
    QString summary;
};

std::optional<Concern> concernOf(const DemoOrder& order)
{
    const auto lacksPrice = [](const QJsonObject& position) { return pricePartsOf(position).isEmpty(); };
    if (order.offers.isEmpty() && std::ranges::any_of(positionsOf(order), lacksPrice))
        return Concern{u"Не у всех позиций есть цена"_s, u"Пока она неизвестна, КП выдать нельзя."_s};
    if (commercialStateOf(order).value("status"_L1) == "expired"_L1)
        return Concern{u"Срок КП истёк"_s,
            u"Оно действовало до %1. Проверьте цены и выдайте новое."_s.arg(
                formatDate(order.offers.last().validUntil))};
    if (order.status == "ready"_L1 && !order.facts.value("installation_required"_L1).isBool())
        return Concern{u"Заказ готов, но сценарий не выбран"_s, u"Выберите «С монтажом» или «Без монтажа»."_s};
    if (!order.offers.isEmpty() && hasChangedSince(order, order.offers.last()))
        return Concern{u"Заказ изменился после КП"_s, u"Клиент видел другие позиции. Выдайте новое КП."_s};
    return std::nullopt;
}

QJsonArray attentionList(DemoService& service, const DemoMember& member)
{
    auto& orders = service.data<DemoOrders>();
    const QList<DemoOrder*> readable = readableOrders(service, member);
    QJsonArray items;
    for (DemoOrder* order : readable.first(std::min<qsizetype>(readable.size(), sampleOrderCount))) {
        const std::optional<Concern> concern = concernOf(orders.open(*order));
        if (!concern)
            continue;
        const QString now = QDateTime::currentDateTimeUtc().toString(Qt::ISODate);
        items.append(QJsonObject{{u"id"_s, u"attention-"_s + order->id}, {u"severity"_s, u"warning"_s},
            {u"order_number"_s, order->displayNumber()},
            {u"customer_name"_s, orders.clients.value(order->clientId).name}, {u"title"_s, concern->title},
            {u"summary"_s, concern->summary}, {u"created_at"_s, now}, {u"updated_at"_s, now}, {u"observed_at"_s, now},
            {u"recommended_action"_s, QJsonObject{{u"route"_s, u"/orders/"_s + order->id}}}});
    }
    return {chatBlock(u"attention_list"_s, {{u"items"_s, items}})};
}

} // namespace

std::optional<QJsonArray> answerAboutOrders(DemoService& service, const DemoMember& member, const QString& text)
{
    static const QRegularExpression search(u"(най[дт]|покаж|где|что с)\\S*.*заказ|^заказ\\S*\\s+\\S*\\d"_s),
        asking(
            u"\\b(най[дт]\\S*|покаж\\S*|где|что|со?|мне|мой|заказ\\S*|по|номер\\S*|клиент\\S*|адрес\\S*|№)(?=\\s|$)"_s,
            QRegularExpression::UseUnicodePropertiesOption),
        marks(u"[.,!?;:«»\"]"_s);
    if (text.contains(u"внимани"_s))
        return attentionList(service, member);
    if (text.contains(u"приоритетн"_s))
        return priorityOrders(service, member);
    if (!search.match(text).hasMatch())
        return std::nullopt;
    return findOrders(service, member, QString(text).remove(marks).remove(asking).simplified());
}
