#include "demo/assistant/assistant.h"

using namespace Qt::StringLiterals;

namespace {

constexpr auto versionKey = "contract_version"_L1;

// As the service explains a value that it does not know.
DemoReply refusedVersion()
{
    const QJsonObject reason{{u"type"_s, u"literal_error"_s},
        {u"loc"_s, QJsonArray{u"body"_s, u"response_contract_version"_s}}, {u"msg"_s, u"Input should be '3'"_s},
        {u"input"_s, u"4"_s}};
    return {.status = 422, .json = QJsonObject{{u"detail"_s, QJsonArray{reason}}}};
}

// Since the newest version an intent says what the hardware can do besides opening.
QJsonObject inVersion(QJsonObject draft, bool isNewest)
{
    QJsonObject intent = objectOf(draft, u"intent");
    intent.insert(versionKey, isNewest ? u"2"_s : u"1"_s);
    for (const auto key : {"hardware_microvent_policy"_L1, "hardware_microvent"_L1})
        if (!isNewest)
            intent.remove(key);
        else if (!intent.contains(key))
            intent.insert(key, QJsonValue());
    draft.insert("intent"_L1, intent);
    draft.insert(versionKey, isNewest ? u"4"_s : u"3"_s);
    return draft;
}

QJsonObject answerInVersion(QJsonObject answer, bool isNewest)
{
    if (answer.contains("intent"_L1)) // the draft itself
        return inVersion(answer, isNewest);
    if (const QJsonObject draft = objectOf(answer, u"draft"); !draft.isEmpty())
        answer.insert("draft"_L1, inVersion(draft, isNewest));
    return answer;
}

} // namespace

void onDraft(DemoService& service, const QString& name, DemoDraftOperation operation)
{
    service.on("POST", u"/api/ai/product-drafts/"_s + name,
        [&service, operation = std::move(operation)](const DemoRequest& request) -> DemoReply {
            const QJsonObject question = request.json();
            const bool isNewest = textOf(question, u"response_contract_version") == "4"_L1;
            if (isNewest && service.data<DemoAssistant>().isOld)
                return refusedVersion();
            return {.json = answerInVersion(operation(service.data<DemoCatalogs>(), question), isNewest)};
        });
}

DemoDraftScope demoDraftScope(const QJsonObject& question)
{
    return {.draftId = textOf(question, u"draft_id"),
        .conversationId = textOf(question, u"conversation_id"),
        .productionId = textOf(question, u"production_id"),
        .selections = listOf(question, u"selections")};
}
