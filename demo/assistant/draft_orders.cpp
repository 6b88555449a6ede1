#include "demo/assistant/workspace_answer.h"
#include "demo/orders/order_operations.h"
#include "demo/orders/order_prices.h"
#include "demo/orders/order_products.h"
#include "demo/orders/pricing_rules.h"

using namespace Qt::StringLiterals;

// Drafts become orders, and positions of orders: what is prepared is done when it is confirmed, and done once.

namespace {

struct Prepared {
    QJsonObject question;
    QDateTime expiresAt;
};

struct DemoConfirmations {
    QHash<QString, Prepared> prepared; // by token
    QHash<QString, QJsonObject> done; // the answers, by key
};

// What stays the same from the preparation to the last confirm.
QJsonObject essenceOf(QJsonObject question)
{
    question.remove("request_id"_L1);
    question.remove("confirmation_token"_L1);
    return question;
}

QString written(const QDateTime& time)
{
    return time.toString(Qt::ISODateWithMs);
}

// With the members that every such answer ends with.
DemoReply prepared(DemoService& service, const QJsonObject& question, QJsonObject answer, bool isReady)
{
    const QString token = newDemoId();
    const QDateTime expiresAt = QDateTime::currentDateTimeUtc().addSecs(600);
    if (isReady)
        service.data<DemoConfirmations>().prepared.insert(token, {essenceOf(question), expiresAt});
    answer.insert("contract_version"_L1, u"1"_s);
    answer.insert("status"_L1, isReady ? u"ready"_s : u"blocked"_s);
    answer.insert("confirmation_token"_L1, isReady ? QJsonValue(token) : QJsonValue());
    answer.insert("expires_at"_L1, isReady ? QJsonValue(written(expiresAt)) : QJsonValue());
    for (const auto key :
        {"conversation_id"_L1, "request_id"_L1, "production_id"_L1, "draft_id"_L1, "idempotency_key"_L1})
        answer.insert(key, question.value(key));
    return {.json = answer};
}

using Work = std::function<DemoReply(const DemoRequest& request, const QJsonObject& question)>;

void onConfirm(DemoService& service, const QString& path, Work work)
{
    service.on("POST", path, [&service, work = std::move(work)](const DemoRequest& request) -> DemoReply {
        const QJsonObject question = request.json();
        const QString key = textOf(question, u"idempotency_key");
        auto& confirmations = service.data<DemoConfirmations>();
        if (QJsonObject answer = confirmations.done.value(key); !answer.isEmpty()) {
            answer.insert("status"_L1, u"replayed"_s);
            return {.json = answer};
        }
        const Prepared known = confirmations.prepared.value(textOf(question, u"confirmation_token"));
        if (known.question != essenceOf(question) || known.expiresAt < QDateTime::currentDateTimeUtc())
            return DemoReply::failure(409, u"Подтверждение устарело"_s, u"confirmation_expired"_s);
        DemoReply reply = work(request, question);
        if (reply.status == 200)
            confirmations.done.insert(key, reply.json.toObject());
        return reply;
    });
}

DemoOrder& orderOfNewClient(DemoService& service, const DemoRequest& request, const QJsonObject& question)
{
    const QJsonObject customer = objectOf(question, u"customer"), details = objectOf(question, u"order");
    const QString clientId = newDemoId();
    service.data<DemoOrders>().clients.insert(
        clientId, {.id = clientId, .name = textOf(customer, u"name"), .phone = textOf(customer, u"phone")});
    DemoOrder& order = newOrder(service, request,
        {{u"client_id"_s, clientId}, {u"production_id"_s, question.value("production_id"_L1)},
            {u"address"_s, details.value("address"_L1)}, {u"notes"_s, details.value("notes"_L1)}});
    order.facts.insert("installation_required"_L1, details.value("installation_required"_L1));
    return order;
}

QJsonObject answerAbout(const DemoOrder& order, const QJsonObject& question, const QJsonObject& item)
{
    return {{u"contract_version"_s, u"1"_s}, {u"status"_s, u"created"_s},
        {u"idempotency_key"_s, question.value("idempotency_key"_L1)}, {u"client_id"_s, order.clientId},
        {u"order_id"_s, order.id}, {u"order_item_id"_s, item.value("id"_L1)}, {u"order_number"_s, order.number},
        {u"order_number_display"_s, order.displayNumber()}, {u"route"_s, u"/orders/"_s + order.id},
        {u"created_at"_s, written(QDateTime::currentDateTimeUtc())}};
}

// From the construction that the calculator has confirmed.

QJsonObject positionOf(const DemoCatalogs& catalogs, const DemoWorkspace& workspace, const QJsonObject& terms)
{
    QJsonObject position = workspace.candidate;
    for (const auto key : {"contract_version"_L1, "product_type"_L1, "construction_type"_L1})
        position.remove(key);
    completePosition(catalogs, position);
    priceItem(position, terms);
    return position;
}

QJsonObject productOf(const DemoCatalogs& catalogs, const DemoWorkspace& workspace, const QString& productionId)
{
    const QJsonObject summary =
        workspaceSummary({.catalogs = catalogs, .workspace = workspace, .productionId = productionId});
    const auto label = [&](const QString& part) { return summary.value(part)["label"_L1]; };
    return {{u"product_type"_s, u"window"_s}, {u"width_mm"_s, summary.value("width_mm"_L1)},
        {u"height_mm"_s, summary.value("height_mm"_L1)}, {u"profile_label"_s, label(u"profile"_s)},
        {u"glass_label"_s, label(u"glass"_s)}, {u"hardware_label"_s, label(u"hardware"_s)},
        {u"finish_label"_s, label(u"finish"_s)}};
}

QJsonArray blockersOf(const DemoWorkspace& workspace)
{
    QJsonArray blockers;
    for (const QJsonValue& reason : listOf(workspace.readiness, u"reasons"))
        blockers.append(QJsonObject{{u"code"_s, reason["code"_L1]}, {u"message"_s, reason["message"_L1]},
            {u"severity"_s, u"error"_s}, {u"source"_s, u"resolved_core"_s}});
    return blockers;
}

// As the order shows them when it has the position: with its tax and discounts.
QJsonObject priceOf(const DemoWorkspace& workspace, const QJsonObject& position, DemoOrder order)
{
    order.items.append(position);
    const DemoTotals totals = totalsOf(order);
    const double price = totals.withTax(numberOf(position, u"unit_price"));
    const QString readiness = textOf(workspace.readiness, u"status");
    const bool isReady = readiness == "ready"_L1;
    const auto known = [isReady](double amount) { return isReady ? QJsonValue(amount) : QJsonValue(); };
    return {{u"status"_s, isReady ? u"ready"_s : u"blocked"_s},
        {u"resolved_status"_s, readiness == "review"_L1 ? u"needs_review"_s : readiness},
        {u"pricing_status"_s, isReady ? u"ready"_s : u"incomplete"_s}, {u"unit_price"_s, known(price)},
        {u"line_total"_s, known(price)}, {u"order_total"_s, known(totals.price())},
        {u"blockers"_s, blockersOf(workspace)}};
}

QJsonObject eligibleOrder(DemoOrders& orders, const DemoOrder& order)
{
    QJsonValue stage = order.status;
    for (const QJsonValue& one : std::as_const(orders.systemStatuses))
        if (one["status_code"_L1] == order.status)
            stage = one["label"_L1];
    return {{u"order_id"_s, order.id}, {u"order_number"_s, order.number},
        {u"order_number_display"_s, order.displayNumber()},
        {u"client_display_name"_s, orders.clients.value(order.clientId).name}, {u"status"_s, stage},
        {u"production_id"_s, order.isOpened ? order.facts.value("production_id"_L1) : QJsonValue(demoMainProduction)},
        {u"revision"_s, order.revision}};
}

bool isBeingDiscussed(const DemoOrder& order)
{
    return order.status == "measurement"_L1 || order.status == "calculation"_L1;
}

// The order that a position is to be added to. Null: it is another one by now.
DemoOrder* targetOf(DemoService& service, const DemoRequest& request, const QJsonObject& question)
{
    DemoOrder* order = service.data<DemoOrders>().find(textOf(question, u"target_order_id"));
    const bool isOpen = order && isBeingDiscussed(*order)
        && order->revision == integerOf(question, u"expected_order_revision")
        && DemoOrderReader(service, *request.member).rightsOf(*order).canEdit;
    return isOpen ? order : nullptr;
}

DemoReply refusedOrder()
{
    return DemoReply::failure(409, u"Заказ уже изменён другим сотрудником"_s, u"order_revision_conflict"_s);
}

DemoReply prepareAction(DemoService& service, const DemoRequest& request)
{
    const auto& catalogs = service.data<DemoCatalogs>();
    const QJsonObject question = request.json(), context = objectOf(question, u"artifact_context");
    const bool isNew = textOf(question, u"operation") == "create_order"_L1;
    const DemoWorkspace workspace = demoWorkspace(catalogs, objectOf(question, u"replacement"));
    if (workspace.fingerprint != textOf(question, u"candidate_fingerprint"))
        return DemoReply::failure(409, u"Черновик уже изменился"_s, u"workspace_state_changed"_s);
    DemoOrder* target = isNew ? nullptr : targetOf(service, request, question);
    if (!isNew && !target)
        return refusedOrder();
    if (isNew && !mayCreateOrders(service, *request.member))
        return notAllowed();

    const QJsonObject terms = target ? target->terms : startingTermsOf(service, textOf(question, u"production_id"));
    const QJsonObject position = positionOf(catalogs, workspace, terms);
    const QString message = isNew
        ? u"Будут созданы клиент, заказ и его первая позиция. КП не выдаётся."_s
        : u"В заказ %1 добавится позиция %2."_s.arg(target->displayNumber()).arg(nextPositionNumber(*target));
    return prepared(service, question,
        {{u"type"_s, u"workspace_order_action_confirmation"_s}, {u"operation"_s, question.value("operation"_L1)},
            {u"origin"_s, demoWorkspaceOrigin(context, textOf(question, u"base_fingerprint"), workspace.fingerprint)},
            {u"candidate_fingerprint"_s, workspace.fingerprint},
            {u"projection_fingerprint"_s, question.value("projection_fingerprint"_L1)},
            {u"resolved_fingerprint"_s, demoFingerprint(workspace.readiness)},
            {u"calculation_fingerprint"_s, demoFingerprint(position)},
            {u"product"_s, productOf(catalogs, workspace, textOf(question, u"production_id"))},
            {u"calculation"_s, priceOf(workspace, position, target ? *target : DemoOrder{.terms = terms})},
            {u"target"_s, target ? QJsonValue(eligibleOrder(service.data<DemoOrders>(), *target)) : QJsonValue()},
            {u"effect"_s,
                QJsonObject{{u"creates_client"_s, isNew}, {u"creates_order"_s, isNew}, {u"creates_item"_s, true},
                    {u"changes_existing_order"_s, !isNew}, {u"issues_commercial_offer"_s, false},
                    {u"commercial_offer_unchanged"_s, true}, {u"message"_s, message}}}},
        textOf(workspace.readiness, u"status") == "ready"_L1);
}

DemoReply confirmAction(DemoService& service, const DemoRequest& request, const QJsonObject& question)
{
    const auto& catalogs = service.data<DemoCatalogs>();
    const bool isNew = textOf(question, u"operation") == "create_order"_L1;
    DemoOrder* order = isNew ? &orderOfNewClient(service, request, question) : targetOf(service, request, question);
    if (!order)
        return refusedOrder();
    const DemoWorkspace workspace = demoWorkspace(catalogs, objectOf(question, u"replacement"));
    const QJsonObject item = appendPosition(catalogs, request, *order, positionOf(catalogs, workspace, order->terms));
    ++order->revision;
    QJsonObject answer = answerAbout(*order, question, item);
    answer.insert("type"_L1, u"workspace_order_action_result"_s);
    answer.insert("operation"_L1, question.value("operation"_L1));
    answer.insert("position_number"_L1, item.value("position_number"_L1));
    answer.insert("order_revision"_L1, order->revision);
    answer.insert("commercial_offer_unchanged"_L1, true);
    if (!isNew) {
        answer.insert("status"_L1, u"added"_s);
        answer.insert("client_id"_L1, QJsonValue());
    }
    return {.json = answer};
}

DemoReply listEligibleOrders(DemoService& service, const DemoRequest& request)
{
    auto& orders = service.data<DemoOrders>();
    const auto value = [&](const QString& key) { return request.query.queryItemValue(key, QUrl::FullyDecoded); };
    const DemoOrderReader reader(service, *request.member);
    QList<QJsonObject> fitting;
    for (const DemoOrder& order : std::as_const(orders.orders)) {
        if (!isBeingDiscussed(order) || !reader.rightsOf(order).canEdit
            || !fitsSearch(order, orders.clients.value(order.clientId), value(u"search"_s)))
            continue;
        const QJsonObject row = eligibleOrder(orders, order);
        if (row.value("production_id"_L1) == value(u"production_id"_s))
            fitting.append(row);
    }
    const int skip = value(u"skip"_s).toInt(), limit = value(u"limit"_s).toInt();
    return {.json = QJsonObject{{u"contract_version"_s, u"1"_s}, {u"items"_s, listToJson(fitting.mid(skip, limit))},
                {u"total"_s, fitting.size()}, {u"skip"_s, skip}, {u"limit"_s, limit}}};
}

// From a draft whose preliminary calculation is complete.

QJsonObject draftOf(DemoService& service, const QJsonObject& question)
{
    return demoDraft(service.data<DemoCatalogs>(), demoDraftScope(question), objectOf(question, u"intent"));
}

DemoReply prepareOrder(DemoService& service, const DemoRequest& request)
{
    if (!mayCreateOrders(service, *request.member))
        return notAllowed();
    const QJsonObject question = request.json(), draft = draftOf(service, question);
    const QJsonObject intent = objectOf(draft, u"intent");
    const QJsonObject card = demoCalculation(service, question);
    const auto label = [&](const QString& part) { return draft.value(part)["label"_L1]; };
    return prepared(service, question,
        {{u"type"_s, u"order_creation_confirmation"_s}, {u"customer"_s, question.value("customer"_L1)},
            {u"order"_s, question.value("order"_L1)}, {u"calculation"_s, card},
            {u"product"_s,
                QJsonObject{{u"product_type"_s, u"window"_s}, {u"width_mm"_s, intent.value("width_mm"_L1)},
                    {u"height_mm"_s, intent.value("height_mm"_L1)}, {u"profile_label"_s, label(u"profile_system"_s)},
                    {u"glass_label"_s, label(u"glass_type"_s)},
                    {u"hardware_label"_s,
                        draft.value("hardware_system"_L1).isObject() ? label(u"hardware_system"_s) : QJsonValue()},
                    {u"finish_label"_s, draft.value("finish_label"_L1)}}},
            {u"effect"_s,
                QJsonObject{{u"creates_client"_s, true}, {u"creates_order"_s, true}, {u"creates_first_item"_s, true},
                    {u"issues_commercial_offer"_s, false}, {u"changes_existing_orders"_s, false},
                    {u"message"_s, u"Будут созданы клиент, заказ и его первая позиция. КП не выдаётся."_s}}}},
        textOf(card, u"status") == "ready"_L1);
}

DemoReply confirmOrder(DemoService& service, const DemoRequest& request, const QJsonObject& question)
{
    const auto& catalogs = service.data<DemoCatalogs>();
    DemoOrder& order = orderOfNewClient(service, request, question);
    const QJsonObject item =
        appendPosition(catalogs, request, order, demoPositionOf(service, draftOf(service, question)));
    QJsonObject answer = answerAbout(order, question, item);
    answer.insert("type"_L1, u"order_creation_result"_s);
    return {.json = answer};
}

} // namespace

void addDraftOrders(DemoService& service)
{
    const auto with = [&service](auto work) {
        return [&service, work](
                   const DemoRequest& request, const auto&... question) { return work(service, request, question...); };
    };
    const QString drafts = u"/api/ai/product-drafts/"_s;
    service.on("POST", drafts + u"workspace/actions/prepare"_s, with(prepareAction));
    onConfirm(service, drafts + u"workspace/actions/confirm"_s, with(confirmAction));
    service.on("GET", drafts + u"workspace/actions/eligible-orders"_s, with(listEligibleOrders));
    service.on("POST", drafts + u"create-order/prepare"_s, with(prepareOrder));
    onConfirm(service, drafts + u"create-order/confirm"_s, with(confirmOrder));
}
