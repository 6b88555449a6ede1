#include "demo/assistant/assistant.h"

#include <QCryptographicHash>
#include <QDateTime>
#include <QUuid>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int draftLifeSeconds = 30 * 60;

// What the draft takes from the catalogs.
struct Choice {
    QJsonValue match; // {id, label, details, match_type}, or null
    QJsonArray candidates; // where the words fit several
};

QJsonObject catalogMatch(const QString& id, const QString& label, bool isNamed)
{
    return {{u"id"_s, id}, {u"label"_s, label}, {u"details"_s, QJsonValue()},
        {u"match_type"_s, isNamed ? u"explicit"_s : u"exact"_s}};
}

QString selectedIn(const QJsonArray& selections, const QString& field)
{
    for (const QJsonValue& selection : selections)
        if (selection["field"_L1] == field)
            return textOf(selection["candidate_id"_L1]);
    return {};
}

QString systemName(const QJsonObject& system)
{
    return QString(textOf(system, u"brand") + u' ' + textOf(system, u"series")).trimmed();
}

QJsonObject profileFor(const DemoCatalogs& catalogs, const DemoDraftScope& scope, const QJsonObject& intent)
{
    const QString named = textOf(intent, u"profile_query");
    QJsonObject first;
    for (const QJsonObject& system : catalogs.profileSystems) {
        if (textOf(system, u"system_type") != "window"_L1
            || !listOf(system, u"production_ids").contains(scope.productionId))
            continue;
        if (systemName(system) == named)
            return system;
        if (first.isEmpty())
            first = system;
    }
    return first;
}

// All productions of a company take their fillings from the catalog of its main one.
Choice glassFor(const DemoCatalogs& catalogs, const DemoDraftScope& scope, const QJsonObject& intent)
{
    const QString named = textOf(intent, u"glass_query"), selected = selectedIn(scope.selections, u"glass_type"_s);
    const QJsonObject* place = withId(catalogs.productions, scope.productionId);
    const QString keeper = place ? mainProductionOf(catalogs, textOf(*place, u"company_id")) : QString();
    QList<QJsonObject> offered;
    for (const QJsonObject& filling : catalogs.fillings)
        if (textOf(filling, u"production_id") == keeper && isTrue(filling, u"is_active")
            && textOf(filling, u"filling_type_system_code") != "sandwich_panel"_L1)
            offered.append(filling);
    const auto matchOf = [&](const QJsonObject& filling) {
        return catalogMatch(textOf(filling, u"id"), textOf(filling, u"formula"), !named.isEmpty());
    };
    for (const QJsonObject& filling : offered)
        if (named.isEmpty() ? true : textOf(filling, u"formula").compare(named, Qt::CaseInsensitive) == 0)
            return {.match = matchOf(filling)};
    if (const QJsonObject* chosen = withId(offered, selected))
        return {.match = matchOf(*chosen)};
    Choice open;
    const auto isOfKind = [&](const QJsonObject& one) { return listOf(one, u"feature_tags").contains(named); };
    if (std::ranges::any_of(offered, isOfKind))
        offered.removeIf(std::not_fn(isOfKind));
    for (const QJsonObject& filling : offered.first(std::min<qsizetype>(3, offered.size())))
        open.candidates.append(QJsonObject{{u"id"_s, textOf(filling, u"id")}, {u"label"_s, textOf(filling, u"formula")},
            {u"details"_s, QJsonValue()}});
    return open;
}

QJsonValue hardwareFor(const DemoCatalogs& catalogs, const DemoDraftScope& scope, const QJsonObject& intent)
{
    const QString named = textOf(intent, u"hardware_query");
    for (const QJsonObject& entry : catalogs.hardwareSystems) {
        const QJsonObject system = objectOf(entry, u"hardware_system");
        if (textOf(entry, u"production_id") == scope.productionId && isTrue(entry, u"is_enabled")
            && (named.isEmpty() || textOf(system, u"brand") == named))
            return catalogMatch(textOf(system, u"id"), systemName(system), !named.isEmpty());
    }
    return {};
}

struct Finish {
    QString name, code, previewCode;
};
Finish finishFor(const QJsonObject& intent)
{
    static const QList<Finish> finishes{{u"Белый"_s, u"none"_s, u"none"_s},
        {u"Антрацит"_s, u"anthracite"_s, u"anthracite"_s}, {u"Золотой дуб"_s, u"golden_oak"_s, u"goldenOak"_s},
        {u"Махагон"_s, u"mahogany"_s, u"mahogany"_s}};
    const auto found = std::ranges::find(finishes, textOf(intent, u"finish_query"), &Finish::name);
    return found == finishes.end() ? finishes.first() : *found;
}

QJsonArray missingFields(const QJsonObject& intent)
{
    QJsonArray missing;
    const auto ask = [&](const QString& code, const QString& label, const QString& question) {
        missing.append(QJsonObject{{u"code"_s, code}, {u"label"_s, label}, {u"question"_s, question}});
    };
    if (intent.value("width_mm"_L1).isNull())
        ask(u"width_mm"_s, u"Ширина"_s, u"Какая ширина окна в миллиметрах?"_s);
    if (intent.value("height_mm"_L1).isNull())
        ask(u"height_mm"_s, u"Высота"_s, u"Какая высота окна в миллиметрах?"_s);
    if (listOf(intent, u"sections").isEmpty())
        ask(u"sections_required"_s, u"Секции"_s, u"Как разделить окно на секции и как должна открываться каждая?"_s);
    return missing;
}

QJsonObject previewSection(const QString& paneId, const QJsonObject& section)
{
    const QString opening = textOf(section, u"opening_type");
    const QString handle = textOf(section, u"handle_side");
    return {{u"paneId"_s, paneId}, {u"splitDirection"_s, QJsonValue()}, {u"splitRatios"_s, QJsonArray()},
        {u"children"_s, QJsonArray()},
        {u"openingType"_s,
            opening == "turn_tilt"_L1 ? u"turnTilt"_s
                : opening.isEmpty()   ? u"fixed"_s
                                      : opening},
        {u"hasMosquitoNet"_s, false},
        {u"hingeSide"_s, textOrNull(handle)}}; // the edge with the handle, whatever its name says
}

QJsonObject rootSection(const QJsonObject& intent)
{
    const QJsonArray sections = listOf(intent, u"sections");
    QJsonObject root = previewSection(u"root"_s, sections.size() == 1 ? sections.first().toObject() : QJsonObject());
    if (sections.size() < 2)
        return root;
    QJsonArray children;
    for (const QJsonValue& section : sections)
        children.append(previewSection(u"pane-%1"_s.arg(children.size() + 1), section.toObject()));
    root.insert("children"_L1, children);
    root.insert("splitDirection"_L1, intent.value("split_direction"_L1));
    root.insert("splitRatios"_L1, intent.value("split_ratios"_L1));
    return root;
}

// There is nothing to draw before the size is known.
QJsonValue previewOf(const QJsonObject& intent, const QJsonObject& profile)
{
    if (intent.value("width_mm"_L1).isNull() || intent.value("height_mm"_L1).isNull() || profile.isEmpty())
        return {};
    const Finish finish = finishFor(intent);
    const QJsonObject window{{u"width"_s, intent.value("width_mm"_L1)}, {u"height"_s, intent.value("height_mm"_L1)},
        {u"frameWidth"_s, profile.value("frame_width_mm"_L1)}, {u"sashWidth"_s, profile.value("sash_width_mm"_L1)},
        {u"mullionWidth"_s, profile.value("mullion_width_mm"_L1)}, {u"lamination"_s, finish.previewCode},
        {u"laminationType"_s, finish.code == "none"_L1 ? u"none"_s : u"both"_s},
        {u"rootSection"_s, rootSection(intent)}};
    QJsonObject drawing;
    for (const auto key : {"frame_profile_visible_mm"_L1, "frame_glazing_bead_mm"_L1, "mullion_profile_visible_mm"_L1,
             "mullion_glazing_bead_mm"_L1, "glazing_gap_mm"_L1, "sash_visible_mm"_L1, "sash_overlap_mm"_L1})
        drawing.insert(key, profile.value(key));
    return QJsonObject{{u"renderer"_s, u"window_chart_painter_v1"_s}, {u"geometry_source"_s, u"catalog"_s},
        {u"window_config"_s, window}, {u"profile_drawing"_s, drawing}};
}

QJsonValue questionPlan(const QJsonArray& missing, const QJsonArray& ambiguous, const QString& fingerprint)
{
    QJsonArray asked;
    QStringList questions;
    for (const QJsonValue& field : missing) {
        asked.append(u"missing:"_s + textOf(field["code"_L1]));
        questions << textOf(field["question"_L1]);
    }
    for (const QJsonValue& field : ambiguous) {
        asked.append(u"ambiguous:"_s + textOf(field["field"_L1]));
        questions << u"Какой стеклопакет поставить? Выберите вариант или назовите формулу."_s;
    }
    if (asked.isEmpty())
        return {};
    while (asked.size() > 3)
        asked.removeLast();
    const QString text =
        missing.size() >= 2 && missing[0]["code"_L1] == "width_mm"_L1 && missing[1]["code"_L1] == "height_mm"_L1
        ? u"Какие размеры окна, ширина и высота в миллиметрах?"_s
        : questions.first();
    const QJsonObject batch{{u"batch_id"_s, u"batch-"_s + fingerprint.first(8)}, {u"constraint_ids"_s, asked},
        {u"text"_s, text}, {u"phrasing_source"_s, u"deterministic"_s}, {u"wording_hash"_s, demoFingerprint(text)}};
    return QJsonObject{{u"contract_version"_s, u"1"_s}, {u"plan_id"_s, u"plan-"_s + fingerprint.first(8)},
        {u"draft_fingerprint"_s, fingerprint}, {u"batch"_s, batch}};
}

} // namespace

QString demoFingerprint(const QJsonValue& value)
{
    return QString::fromLatin1(
        QCryptographicHash::hash(encodeJson(QJsonObject{{u"value"_s, value}}), QCryptographicHash::Sha256).toHex());
}

QJsonObject demoDraft(const DemoCatalogs& catalogs, const DemoDraftScope& scope, const QJsonObject& intent)
{
    const QJsonObject profile = profileFor(catalogs, scope, intent);
    const Choice glass = glassFor(catalogs, scope, intent);
    const Finish finish = finishFor(intent);
    const QJsonArray missing = missingFields(intent);
    QJsonArray ambiguous;
    if (!glass.candidates.isEmpty())
        ambiguous.append(QJsonObject{{u"field"_s, u"glass_type"_s}, {u"label"_s, u"Стеклопакет"_s},
            {u"query"_s, textOf(intent, u"glass_query")}, {u"candidates"_s, glass.candidates}});
    const QString status = !missing.isEmpty() ? u"collecting"_s : !ambiguous.isEmpty() ? u"ambiguous"_s : u"valid"_s;
    const QJsonValue profileMatch = profile.isEmpty()
        ? QJsonValue()
        : catalogMatch(textOf(profile, u"id"), systemName(profile), !textOf(intent, u"profile_query").isEmpty());
    return {{u"contract_version"_s, u"4"_s},
        {u"draft_id"_s, scope.draftId.isEmpty() ? QUuid::createUuid().toString(QUuid::WithoutBraces) : scope.draftId},
        {u"conversation_id"_s, scope.conversationId}, {u"production_id"_s, scope.productionId}, {u"intent"_s, intent},
        {u"profile_system"_s, profileMatch}, {u"glass_type"_s, glass.match},
        {u"hardware_system"_s, hardwareFor(catalogs, scope, intent)},
        {u"finish_option"_s,
            QJsonObject{{u"code"_s, finish.code}, {u"label"_s, finish.name}, {u"details"_s, QJsonValue()},
                {u"match_type"_s, u"exact"_s}}},
        {u"finish_code"_s, finish.code}, {u"finish_label"_s, finish.name}, {u"missing_fields"_s, missing},
        {u"ambiguous_fields"_s, ambiguous}, {u"validation_issues"_s, QJsonArray()}, {u"status"_s, status},
        {u"question_plan"_s, questionPlan(missing, ambiguous, demoFingerprint(intent))},
        {u"preview"_s, previewOf(intent, profile)},
        {u"expires_at"_s, QDateTime::currentDateTimeUtc().addSecs(draftLifeSeconds).toString(Qt::ISODateWithMs)}};
}

QJsonObject demoOrigin(const QJsonObject& context, const QJsonObject& draft)
{
    if (context.value("kind"_L1) != "product_draft"_L1)
        return context; // an offer never changes
    QJsonValue state = context.value("active_state"_L1);
    if (!draft.isEmpty())
        state = QJsonObject{{u"draft_id"_s, draft.value("draft_id"_L1)},
            {u"conversation_id"_s, draft.value("conversation_id"_L1)},
            {u"production_id"_s, draft.value("production_id"_L1)},
            {u"state_fingerprint"_s, demoFingerprint(draft.value("intent"_L1))}};
    else if (state.isObject()) { // the state as it was, without what it is made of
        QJsonObject kept = state.toObject();
        kept.remove("current_intent"_L1);
        kept.remove("selections"_L1);
        state = kept;
    }
    return {{u"contract_version"_s, u"1"_s}, {u"kind"_s, u"product_draft"_s},
        {u"correlation"_s, context.value("correlation"_L1)}, {u"state"_s, state}};
}
