#include "demo/assistant/assistant.h"

#include <QDateTime>
#include <QRegularExpression>
#include <QUuid>

using namespace Qt::StringLiterals;

namespace {

QJsonObject chatBlock(const QString& type, QJsonObject members)
{
    members.insert("block_id"_L1, u"block-"_s + QUuid::createUuid().toString(QUuid::Id128));
    members.insert("type"_L1, type);
    return members;
}

QJsonObject textBlock(const QString& text)
{
    return chatBlock(u"text"_s, {{u"text"_s, text}, {u"kind"_s, u"explanation"_s}});
}

QJsonArray explanation()
{
    const auto prompt = [](const QString& id, const QString& label, const QString& text) {
        return QJsonObject{{u"id"_s, id}, {u"label"_s, label}, {u"text"_s, text}};
    };
    return {textBlock(u"Опишите окно словами, и я нарисую его: размеры, створки, открывание, профиль и цвет."_s),
        chatBlock(u"suggested_prompts"_s,
            {{u"prompts"_s,
                QJsonArray{prompt(u"window"_s, u"Окно с двумя створками"_s,
                               u"Окно 1300 на 1400, две створки, правая поворотно-откидная"_s),
                    prompt(u"fixed"_s, u"Глухое окно"_s, u"Глухое окно 900 на 1200"_s)}}})};
}

QJsonArray blocksFor(const QJsonObject& question)
{
    static const QRegularExpression shape(u"ароч|арк[аиу]|кругл|трапец|треугол"_s),
        window(u"окн|створк|\\d{3,5}\\s*(на|[xх×])"_s);
    const QString text = textOf(question, u"text").toLower();
    if (text.contains(u"нейросеть отдыхает"_s))
        return {};
    if (shape.match(text).hasMatch())
        return {textBlock(u"Арки и другие непрямоугольные окна рисуют в конструкторе заказа: откройте заказ и добавьте "
                          u"позицию."_s)};
    if (!window.match(text).hasMatch())
        return explanation();
    const bool hasDraft = objectOf(question, u"active_artifact_context").value("active_state"_L1).isObject();
    return {chatBlock(u"workspace_route"_s,
        {{u"artifact_kind"_s, u"product_draft"_s}, {u"transition"_s, hasDraft ? u"edit_current"_s : u"replace"_s}})};
}

DemoReply answerChat(const DemoRequest& request)
{
    const QJsonObject question = request.json(), context = objectOf(question, u"active_artifact_context");
    const QJsonArray blocks = blocksFor(question);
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
    service.on("POST", u"/api/ai/chat"_s, answerChat);
}

void addAssistantOperations(DemoService& service)
{
    addDraftTurns(service);
    addDraftButtons(service);
    addSupervisorChat(service);
    addWorkspaceCore(service);
}
