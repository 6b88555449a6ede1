#include "demo/assistant/assistant.h"
#include "demo/assistant/chat_blocks.h"
#include "demo/assistant/commercial_artifact.h"

#include <QRegularExpression>
#include <QUuid>

using namespace Qt::StringLiterals;

namespace {

bool speaksOf(const QString& text, const QString& pattern)
{
    return QRegularExpression(pattern, QRegularExpression::UseUnicodePropertiesOption).match(text).hasMatch();
}

// Named by its number, or else the one that the message was sent from or whose offer is open.
DemoOrder* orderMeantBy(DemoService& service, const DemoMember& reader, const QJsonObject& question)
{
    auto& orders = service.data<DemoOrders>();
    const auto named = QRegularExpression(u"\\d{4,}"_s).match(textOf(question, u"text"));
    QString id = textOf(question, u"subject_order_id");
    if (id.isEmpty())
        id = textOf(objectOf(question, u"active_artifact_context"), u"order_id");
    const auto found = std::ranges::find_if(orders.orders, [&](const DemoOrder& order) {
        return named.hasMatch() ? order.number == named.captured().toInt() : order.id == id;
    });
    if (found == orders.orders.end() || !DemoOrderReader(service, reader).rightsOf(*found).canRead)
        return nullptr;
    return &orders.open(*found);
}

QJsonArray routeToIssue(const DemoOrder& order)
{
    return {chatText(u"КП выдаёт менеджер на странице заказа: там видно, что изменилось с прошлой версии."_s),
        chatBlock(u"commercial_core_route"_s,
            {{u"action"_s, u"issue_commercial_offer"_s}, {u"order_id"_s, order.id},
                {u"route"_s, u"/orders/"_s + order.id}, {u"label"_s, u"Выдать КП"_s}})};
}

QJsonArray openedOffer(const QJsonObject& question, const DemoOrder& order, bool isPreview)
{
    QJsonObject tab = question;
    tab.insert("correlation"_L1,
        QJsonObject{{u"contract_version"_s, u"1"_s}, {u"workspace_generation"_s, 0},
            {u"tab_id"_s, QUuid::createUuid().toString(QUuid::WithoutBraces)}});
    const QString text = isPreview ? u"Открываю предпросмотр КП заказа %1."_s : u"Открываю КП заказа %1."_s;
    return {chatText(text.arg(order.displayNumber())),
        chatBlock(u"commercial_artifact_open"_s,
            {{u"artifact"_s,
                isPreview ? offerPreviewArtifact(tab, order) : issuedOfferArtifact(tab, order, order.offers.last())}})};
}

} // namespace

QJsonArray answerAboutOffers(DemoService& service, const DemoRequest& request)
{
    const QJsonObject question = request.json();
    const QString text = textOf(question, u"text").toLower();
    if (!speaksOf(text, u"\\bкп\\b|коммерческ\\w+\\s+предложени"_s))
        return {};
    const DemoOrder* order = orderMeantBy(service, *request.member, question);
    if (!order)
        return {chatText(u"Назовите номер заказа, например: «КП заказа 14280»."_s)};
    if (speaksOf(text, u"\\b(выпус|выда[йт]|оформ|сдела|созда|подготов)"_s))
        return routeToIssue(*order);
    if (positionsOf(*order).isEmpty())
        return {chatText(u"В заказе %1 пока нет позиций для КП."_s.arg(order->displayNumber()))};
    return openedOffer(question, *order, order->offers.isEmpty() || speaksOf(text, u"предпросмотр|сейчас|текущ"_s));
}
