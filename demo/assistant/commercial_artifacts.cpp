#include "demo/assistant/assistant.h"
#include "demo/assistant/commercial_artifact.h"
#include "demo/documents/documents.h"

using namespace Qt::StringLiterals;

// What the tabs of commercial offers ask for.

namespace {

DemoOrder* orderAskedFor(DemoService& service, const DemoRequest& request, const QString& id)
{
    DemoOrder* order = service.data<DemoOrders>().find(id);
    return order && DemoOrderReader(service, *request.member).rightsOf(*order).canRead ? order : nullptr;
}

const DemoOffer* offerToOpen(const DemoOrder& order, const QJsonObject& question)
{
    if (textOf(question, u"mode") == "frozen_current"_L1)
        return order.offers.isEmpty() ? nullptr : &order.offers.last();
    const auto found = std::ranges::find(order.offers, textOf(question, u"offer_id"), &DemoOffer::id);
    return found == order.offers.end() ? nullptr : &*found;
}

DemoReply openArtifact(DemoService& service, const DemoRequest& request)
{
    const QJsonObject question = request.json();
    const DemoOrder* order = orderAskedFor(service, request, textOf(question, u"order_id"));
    if (!order)
        return DemoReply::failure(404, u"Заказ не найден"_s);
    QJsonObject answer{{u"contract_version"_s, u"1"_s}, {u"conversation_id"_s, question.value("conversation_id"_L1)},
        {u"request_id"_s, question.value("request_id"_L1)}, {u"status"_s, u"ready"_s}, {u"issues"_s, QJsonArray()},
        {u"message"_s, QJsonValue()}, {u"order_detail_route"_s, u"/orders/"_s + order->id}};
    const auto refuse = [&](const QString& status, const QJsonValue& message) {
        answer.insert("status"_L1, status);
        answer.insert("message"_L1, message);
    };
    if (textOf(question, u"mode") != "current_preview"_L1) {
        if (const DemoOffer* offer = offerToOpen(*order, question))
            answer.insert("artifact"_L1, issuedOfferArtifact(question, *order, *offer));
        else
            refuse(u"unavailable"_s, {});
    } else if (positionsOf(*order).isEmpty()) {
        refuse(u"blocked"_s, u"В заказе %1 пока нет позиций для КП."_s.arg(order->displayNumber()));
    } else if (const int seen = integerOf(question, u"expected_order_revision"); seen && seen != order->revision) {
        return DemoReply::failure(409, u"Заказ изменился"_s);
    } else {
        answer.insert("artifact"_L1, offerPreviewArtifact(question, *order));
    }
    return {.json = answer};
}

DemoReply listVersions(DemoService& service, const DemoRequest& request)
{
    const QJsonObject question = request.json();
    const DemoOrder* order = orderAskedFor(service, request, textOf(question, u"order_id"));
    if (!order)
        return DemoReply::failure(404, u"Заказ не найден"_s);
    QJsonArray items;
    for (const DemoOffer& offer : order->offers) {
        const QJsonObject json = offerJson(*order, offer);
        items.prepend(QJsonObject{{u"offer_id"_s, offer.id}, {u"version"_s, offer.version},
            {u"status"_s, json.value("status"_L1)}, {u"issued_at"_s, json.value("issued_at"_L1)},
            {u"valid_until"_s, json.value("valid_until"_L1)}, {u"total_amount"_s, offer.total},
            {u"active_line_count"_s, json.value("line_count"_L1)}, {u"current"_s, json.value("is_current"_L1)},
            {u"printable"_s, !offer.lines.isEmpty()}});
    }
    return {.json = QJsonObject{{u"contract_version"_s, u"1"_s},
                {u"conversation_id"_s, question.value("conversation_id"_L1)},
                {u"request_id"_s, question.value("request_id"_L1)}, {u"order_id"_s, order->id},
                {u"order_number_display"_s, order->displayNumber()}, {u"order_revision"_s, order->revision},
                {u"items"_s, items}}};
}

DemoReply exportPreview(DemoService& service, const DemoRequest& request)
{
    const QJsonObject context = objectOf(request.json(), u"artifact_context");
    const DemoOrder* order = orderAskedFor(service, request, textOf(context, u"order_id"));
    if (!order)
        return DemoReply::failure(404, u"Заказ не найден"_s);
    if (integerOf(context, u"observed_order_revision") != order->revision)
        return DemoReply::failure(409, u"Заказ изменился"_s);
    const DemoDocument document = commercialOffer(printedOrder(service, *order), {});
    return DemoReply::file(document.pdf, "application/pdf", document.name.toUtf8() + ".pdf");
}

} // namespace

void addCommercialArtifacts(DemoService& service)
{
    const auto on = [&](const QString& operation, DemoReply (*answer)(DemoService&, const DemoRequest&)) {
        service.on("POST", u"/api/ai/commercial-artifacts/"_s + operation,
            [&service, answer](const DemoRequest& request) { return answer(service, request); });
    };
    on(u"open"_s, openArtifact);
    on(u"versions"_s, listVersions);
    on(u"current-preview/export-pdf"_s, exportPreview);
}
