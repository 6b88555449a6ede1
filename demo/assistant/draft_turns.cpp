#include "demo/assistant/intent_writer.h"

#include <QUuid>

using namespace Qt::StringLiterals;

namespace {

QJsonObject turnAnswer(const QJsonObject& question, const QString& outcome, const QString& text)
{
    QJsonObject answer{{u"contract_version"_s, u"2"_s}, {u"outcome"_s, outcome}, {u"provider_status"_s, u"available"_s},
        {u"assistant_text"_s, textOrNull(text)}, {u"draft"_s, QJsonValue()}, {u"applied_receipt"_s, QJsonValue()},
        {u"accepted_fields"_s, QJsonArray()}, {u"rejected_fields"_s, QJsonArray()}, {u"unavailable"_s, QJsonValue()},
        {u"origin"_s, demoOrigin(objectOf(question, u"artifact_context"), {})}};
    for (const auto key : {"conversation_id"_L1, "request_id"_L1, "production_id"_L1})
        answer.insert(key, question.value(key));
    return answer;
}

QJsonObject unavailable(const QJsonObject& question, const QString& code, const QString& message)
{
    QJsonObject answer = turnAnswer(question, u"unavailable"_s, {});
    answer.insert("provider_status"_L1, u"unavailable"_s);
    answer.insert("unavailable"_L1, QJsonObject{{u"code"_s, code}, {u"message"_s, message}, {u"retryable"_s, true}});
    return answer;
}

// The member says next what he meant.
QJsonObject clarification(const QJsonObject& question, const QString& text)
{
    QJsonObject answer = turnAnswer(question, u"clarification"_s, text);
    answer.insert("rejected_fields"_L1,
        QJsonArray{u"clarification_required"_s, u"clarification_id:"_s + QUuid::createUuid().toString(QUuid::Id128)});
    return answer;
}

QJsonObject applied(const DemoCatalogs& catalogs, const QJsonObject& question, const DemoReading& reading)
{
    DemoDraftScope scope = demoDraftScope(question);
    if (reading.changed.contains(u"glass_query"_s))
        scope.selections = {};
    const QJsonObject draft = demoDraft(catalogs, scope, reading.intent);
    const QJsonArray changed = QJsonArray::fromStringList(reading.changed);
    QJsonObject answer = turnAnswer(question, u"applied"_s,
        QStringList{reading.summaries.join(u". "_s) + u'.', reading.missed.join(u' ')}.join(u' ').trimmed());
    answer.insert("draft"_L1, draft);
    answer.insert("accepted_fields"_L1, changed);
    answer.insert("origin"_L1, demoOrigin(objectOf(question, u"artifact_context"), draft));
    answer.insert("applied_receipt"_L1,
        QJsonObject{{u"contract_version"_s, u"1"_s}, {u"conversation_id"_s, draft.value("conversation_id"_L1)},
            {u"turn_request_id"_s, question.value("request_id"_L1)},
            {u"production_id"_s, draft.value("production_id"_L1)}, {u"draft_id"_s, draft.value("draft_id"_L1)},
            {u"base_intent_fingerprint"_s, demoFingerprint(question.value("current_intent"_L1))},
            {u"resolved_intent_fingerprint"_s, demoFingerprint(reading.intent)},
            {u"artifact_fingerprint"_s, demoFingerprint(draft.value("preview"_L1))}, {u"applied_fields"_s, changed},
            {u"summaries"_s, QJsonArray::fromStringList(reading.summaries)}});
    return answer;
}

// "какой профиль?" changes nothing. Empty: the member asks for something else.
QString answerAboutWindow(const QJsonObject& draft, const QString& text)
{
    if (!says(text, u"^(а\\s+)?(какой|какая|какое|что\\s+за)\\b"_s))
        return {};
    static const struct {
        QString pattern, key, name, none;
    } parts[] = {{u"профил"_s, u"profile_system"_s, u"Профиль"_s, u"не выбран"_s},
        {u"стекл"_s, u"glass_type"_s, u"Стеклопакет"_s, u"не выбран"_s},
        {u"фурнитур"_s, u"hardware_system"_s, u"Фурнитура"_s, u"не выбрана"_s},
        {u"цвет|ламинац"_s, u"finish_option"_s, u"Цвет"_s, u"не выбран"_s}};
    for (const auto& [pattern, key, name, none] : parts)
        if (says(text, pattern)) {
            const QString label = textOf(objectOf(draft, key), u"label");
            return u"%1: %2."_s.arg(name, label.isEmpty() ? none : label);
        }
    return {};
}

// "да", "сколько стоит?": the price has a button of its own. "оставь как есть" ends what was not understood.
QString answerWithoutChange(const QJsonObject& draft, const QString& text)
{
    if (says(text, u"дешев|скидк|дорог"_s))
        return u"Цена зависит от профиля, стеклопакета и фурнитуры. Назовите другие и посчитайте снова."_s;
    if (says(text, u"^(нет|ладно|неважно|ничего)\\b|\\bостав|\\bне\\s+(надо|нужно)"_s))
        return u"Черновик остался как есть."_s;
    if (!says(text, u"^(да|ага|угу|давай|ок|хорошо)\\b|(по|рас)счита|сколько|почем|\\bцен[ауы]\\b"_s))
        return {};
    return textOf(draft, u"status") == "valid"_L1
        ? u"Нажмите «Посчитать» над чертежом: там появится предварительная цена."_s
        : u"Цена появится, когда окно описано полностью. "_s
            + textOf(objectOf(objectOf(draft, u"question_plan"), u"batch"), u"text");
}

// "второй", "4м1-20": one of the candidates that the draft offers, by its whole name.
QString candidateMeant(const QJsonObject& draft, const QString& text)
{
    static const QString places[] = {u"перв"_s, u"втор"_s, u"трет"_s};
    const QJsonArray candidates = listOf(draft, u"ambiguous_fields").first()["candidates"_L1].toArray();
    for (qsizetype i = 0; i < candidates.size(); ++i) {
        const QString label = textOf(candidates[i]["label"_L1]);
        if (text.startsWith(places[i]) || (text.size() > 3 && label.startsWith(text, Qt::CaseInsensitive)))
            return label;
    }
    return {};
}

// The words of a change that was not understood are dropped with this answer: the draft counts as it is.
QJsonObject unchangedDraft(const QJsonObject& question, const QString& text)
{
    QJsonObject answer = turnAnswer(question, u"no_change"_s, text);
    answer.insert("rejected_fields"_L1, QJsonArray{u"core_validation_blocked"_s});
    return answer;
}

QJsonObject answerTo(const DemoCatalogs& catalogs, QJsonObject question)
{
    const QString text = textOf(question, u"text").toLower();
    const QJsonObject known = objectOf(question, u"current_intent");
    const QJsonObject draft = known.isEmpty() ? known : demoDraft(catalogs, demoDraftScope(question), known);
    if (text.contains(u"нейросеть отдыхает"_s))
        return unavailable(
            question, u"provider_unavailable"_s, u"Сервис описаний временно недоступен. Повторите позже."_s);
    if (const QString counter = demoQuestionAbout(text); !counter.isEmpty())
        return clarification(question, counter);
    if (const QString answer = answerAboutWindow(draft, text); !answer.isEmpty())
        return unchangedDraft(question, answer);
    if (const QString label = candidateMeant(draft, text); !label.isEmpty())
        question.insert("text"_L1, label);
    const DemoReading reading = readWindowWords(catalogs, question);
    if (!reading.changed.isEmpty())
        return applied(catalogs, question, reading);
    if (!reading.missed.isEmpty())
        return clarification(question, reading.missed.join(u' '));
    if (const QString answer = answerWithoutChange(draft, text); !known.isEmpty() && !answer.isEmpty())
        return unchangedDraft(question, answer);
    if (text.contains(u"посчита"_s) || text.contains(u"спасибо"_s))
        return turnAnswer(question, u"no_change"_s,
            u"Черновик не изменился. Назовите размеры, створки, профиль, стеклопакет или цвет, которые нужно поменять."_s);
    if (known.isEmpty())
        return unavailable(question, u"first_turn_recovery_required"_s,
            u"Опишите окно размерами и створками, например: «1300 на 1400, две створки, правая поворотно-откидная»."_s);
    return unavailable(question, u"clarification_required"_s, u"Изменение не распознано."_s);
}

} // namespace

QString demoQuestionAbout(const QString& text)
{
    if (says(text, u"балконн\\w*\\s+(блок|двер)|\\bдвер"_s))
        return u"Словами я рисую только окна. Балконный блок собирают из окна и двери: опишите окно, например «1300 на "
               u"1400, две створки», а дверь добавьте в заказ отдельной позицией."_s;
    if (says(text, u"штульп|створ.*без\\s+импост|без\\s+импост.*створ"_s))
        return u"Две створки без импоста закрываются на штульп, его ставят в конструкторе под чертежом. Опишите окно с "
               u"одной створкой, а открывание «Штульп» выберите там."_s;
    if (says(text, u"поудобнее"_s))
        return u"Что именно сделать удобнее: открывание, ручку или размеры?"_s;
    return {};
}

void addDraftTurns(DemoService& service)
{
    onDraft(service, u"turn"_s, answerTo);
}
