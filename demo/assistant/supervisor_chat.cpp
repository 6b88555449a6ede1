#include "demo/assistant/assistant.h"
#include "demo/assistant/chat_blocks.h"

#include <QDateTime>
#include <QRegularExpression>
#include <QUuid>

using namespace Qt::StringLiterals;

namespace {

QJsonArray explanation()
{
    return {
        chatText(u"Опишите окно словами, и я нарисую его: размеры, створки, открывание, профиль и цвет. Ещё я нахожу "
                 u"заказы и вижу, что в них требует внимания."_s),
        chatPrompts(
            {{u"window"_s, u"Окно с двумя створками"_s, u"Окно 1300 на 1400, две створки, правая поворотно-откидная"_s},
                {u"fixed"_s, u"Глухое окно"_s, u"Глухое окно 900 на 1200"_s},
                {u"attention"_s, u"Что требует внимания?"_s, u"Что сейчас требует моего внимания?"_s}})};
}

QJsonArray blocksFor(DemoService& service, const DemoRequest& request)
{
    static const QRegularExpression shape(u"ароч|арк[аиу]|кругл|трапец|треугол"_s),
        window(u"окн|створ|глух|\\d{3,5}\\s*(на|[xх×])"_s);
    const QJsonObject question = request.json();
    const QString text = textOf(question, u"text").toLower();
    if (text.contains(u"нейросеть отдыхает"_s))
        return {};
    if (const QJsonArray offer = answerAboutOffers(service, request); !offer.isEmpty())
        return offer;
    if (const auto about = answerAboutOrders(service, *request.member, text))
        return *about;
    if (shape.match(text).hasMatch())
        return {chatText(u"Арки и другие непрямоугольные окна рисуют в конструкторе заказа: откройте заказ и добавьте "
                         u"позицию."_s)};
    const bool hasDraft = objectOf(question, u"active_artifact_context").value("active_state"_L1).isObject();
    if (text.contains(u"в заказ"_s))
        return {chatText(hasDraft
                ? u"Заказы меняете только вы: кнопки над чертежом создают заказ с этим окном или добавляют окно в "
                  u"существующий."_s
                : u"Заказы меняете только вы. Опишите окно, и над его чертежом появятся кнопки, которые создают заказ "
                  u"или добавляют окно в существующий."_s)};
    if (const QString counter = demoQuestionAbout(text); !counter.isEmpty())
        return {chatText(counter)};
    if (!window.match(text).hasMatch())
        return explanation();
    return {chatBlock(u"workspace_route"_s,
        {{u"artifact_kind"_s, u"product_draft"_s}, {u"transition"_s, hasDraft ? u"edit_current"_s : u"replace"_s}})};
}

DemoReply answerChat(DemoService& service, const DemoRequest& request)
{
    const QJsonObject question = request.json(), context = objectOf(question, u"active_artifact_context");
    const QJsonArray blocks = blocksFor(service, request);
    return {.json = QJsonObject{{u"contract_version"_s, u"3"_s},
                {u"conversation_id"_s, question.value("conversation_id"_L1)},
                {u"request_id"_s, question.value("request_id"_L1)},
                {u"message_id"_s, u"message-"_s + QUuid::createUuid().toString(QUuid::Id128)},
                {u"created_at"_s, QDateTime::currentDateTimeUtc().toString(Qt::ISODateWithMs)},
                {u"provider_status"_s, blocks.isEmpty() ? u"unavailable"_s : u"available"_s}, {u"blocks"_s, blocks},
                {u"provenance"_s, QJsonValue()},
                {u"origin"_s, context.isEmpty() ? QJsonValue() : QJsonValue(demoOrigin(context, {}))}}};
}

} // namespace

void addSupervisorChat(DemoService& service)
{
    service.on(
        "POST", u"/api/ai/chat"_s, [&service](const DemoRequest& request) { return answerChat(service, request); });
}

void addAssistantOperations(DemoService& service)
{
    addDraftTurns(service);
    addDraftButtons(service);
    addSupervisorChat(service);
    addWorkspaceCore(service);
    addDraftOrders(service);
    addCommercialArtifacts(service);
}
