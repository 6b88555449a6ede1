#include "demo/assistant/commercial_artifact.h"

#include "demo/assistant/assistant.h"
#include "demo/orders/order_prices.h"

#include <QUuid>

using namespace Qt::StringLiterals;

namespace {

constexpr int receiptLifeSeconds = 30 * 60;

QString timeText(const QDateTime& time)
{
    return time.toUTC().toString(Qt::ISODateWithMs);
}

QJsonArray offerLines(const DemoOrder& order, const QString& status)
{
    QJsonArray lines;
    for (const QJsonObject& position : positionsOf(order))
        lines.append(
            QJsonObject{{u"position_number"_s, lines.size() + 1}, {u"quantity"_s, integerOf(position, u"quantity", 1)},
                {u"line_total"_s, numberOrNull(parseNumeric(position.value("total_price"_L1)))},
                {u"width_mm"_s, QJsonValue()}, {u"height_mm"_s, QJsonValue()}, {u"product_type"_s, u"window"_s},
                {u"status"_s, status}});
    return lines;
}

QJsonObject offerContext(
    const QJsonObject& question, const QString& kind, const DemoOrder& order, const QJsonObject& members)
{
    QJsonObject context{{u"contract_version"_s, u"1"_s}, {u"kind"_s, kind},
        {u"correlation"_s, question.value("correlation"_L1)},
        {u"conversation_id"_s, question.value("conversation_id"_L1)}, {u"order_id"_s, order.id},
        {u"receipt"_s, u"receipt-"_s + QUuid::createUuid().toString(QUuid::Id128)},
        {u"expires_at"_s, timeText(QDateTime::currentDateTimeUtc().addSecs(receiptLifeSeconds))}};
    applyChanges(context, members);
    return context;
}

} // namespace

QJsonObject issuedOfferArtifact(const QJsonObject& question, const DemoOrder& order, const DemoOffer& offer)
{
    const QString kind = u"commercial_offer_frozen"_s;
    const QJsonObject json = offerJson(order, offer);
    const QJsonArray lines = offerLines(asIssued(order, offer), u"issued"_s);
    return {{u"kind"_s, kind}, {u"order_id"_s, order.id}, {u"order_number_display"_s, order.displayNumber()},
        {u"offer_id"_s, offer.id}, {u"offer_version"_s, offer.version}, {u"status"_s, json.value("status"_L1)},
        {u"issued_at"_s, timeText(offer.issuedAt)}, {u"valid_until"_s, timeText(offer.validUntil)},
        {u"currency"_s, u"RUB"_s}, {u"total_amount"_s, offer.total}, {u"active_line_count"_s, lines.size()},
        {u"lines"_s, lines}, {u"filename"_s, u"КП %1 v%2.pdf"_s.arg(order.displayNumber()).arg(offer.version)},
        {u"context"_s,
            offerContext(question, kind, order,
                {{u"offer_id"_s, offer.id}, {u"offer_version"_s, offer.version},
                    {u"artifact_fingerprint"_s, demoFingerprint(json)}})}};
}

QJsonObject offerPreviewArtifact(const QJsonObject& question, const DemoOrder& order)
{
    const QString kind = u"commercial_offer_preview"_s;
    const QJsonArray lines = offerLines(order, u"current"_s);
    QJsonValue base;
    if (!order.offers.isEmpty()) {
        const DemoOffer& last = order.offers.last();
        base = QJsonObject{{u"offer_id"_s, last.id}, {u"version"_s, last.version},
            {u"status"_s, offerJson(order, last).value("status"_L1)}, {u"total_amount"_s, last.total}};
    }
    return {{u"kind"_s, kind}, {u"order_id"_s, order.id}, {u"order_number_display"_s, order.displayNumber()},
        {u"order_revision"_s, order.revision}, {u"status"_s, order.status}, {u"currency"_s, u"RUB"_s},
        {u"total_amount"_s, totalsOf(order).price()}, {u"active_line_count"_s, lines.size()}, {u"lines"_s, lines},
        {u"base_offer"_s, base}, {u"changed_line_count"_s, 0}, {u"removed_line_count"_s, 0},
        {u"filename"_s, u"Предпросмотр КП %1.pdf"_s.arg(order.displayNumber())},
        {u"context"_s,
            offerContext(question, kind, order,
                {{u"observed_order_revision"_s, order.revision},
                    {u"current_state_fingerprint"_s, demoFingerprint(order.revision)}})}};
}
