/*
 * Loads the threshold settings of a production, keeps them by profile system while they are
 * edited, and saves them one system at a time. A load makes an unchanged system of each record,
 * edit() alters its settings and marks them changed, and a successful save puts a system built
 * from the server's answer in its place. Because the list can be rebuilt during a wait, systems
 * are looked up again by id afterwards.
 */
#include "catalogs/thresholds/office_door_threshold_state.h"

#include "api/api_reply.h"
#include "catalog_data/productions.h"
#include "catalog_data/threshold_requests.h"
#include "catalogs/thresholds/threshold_texts.h"
#include "core/busy.h"
#include "core/pause.h"

using namespace Qt::StringLiterals;

bool OfficeDoorThresholdState::hasUnsavedChanges() const
{
    return std::ranges::any_of(systems_, [](const ThresholdSystem& one) { return one.settings.changed; });
}

// Null for an unknown id. The pointer leads into the list, so it may not be used after a wait or
// after the list has grown.
ThresholdSystem* OfficeDoorThresholdState::system(const QString& id)
{
    const auto found = std::ranges::find(systems_, id, &ThresholdSystem::id);
    return found == systems_.end() ? nullptr : &*found;
}

bool OfficeDoorThresholdState::isSelectedThresholdProfileSystem(const QJsonObject& entry) const
{
    return profileSystemId_.isEmpty() || textOf(entry, u"profile_system_id") == profileSystemId_;
}

Task<> OfficeDoorThresholdState::loadThresholds()
{
    touch();
    const int load = co_await load_.begin(api_);
    QList<QJsonObject> entries;
    // A local copy, so that a failed load leaves productionId_ as it was: if it was empty, the
    // next try looks for the default production again.
    QString production = productionId_, error;
    try {
        if (production.isEmpty())
            production = pickDefaultProductionId(co_await fetchActiveProductions(api_));
        // Having no production is no failure: the load then succeeds with an empty list.
        if (!production.isEmpty())
            entries = co_await fetchAluminumThresholdSettings(api_, production);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить фурнитуру производства"_s);
    }
    // A load that end() turns down leaves the production and the systems untouched.
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        // Set before the systems are made, because each of them takes the production into its
        // requests.
        productionId_ = production;
        loadThresholdSettingsByProfileSystem(entries);
    }
    touch();
}

// The screen asks how long the threshold of a metre door is, the server keeps what it lacks: each way.
static constexpr auto thresholdLength = "threshold_length_deduction_mm"_L1;

static QJsonObject withOtherLengths(QJsonObject settings)
{
    // JSON values are copies in Qt, so the rules are rebuilt and put back under their key.
    QJsonArray rules;
    for (QJsonObject rule : objectsOf(listOf(settings, u"rules"))) {
        // In a form this key holds a length, despite its name: a deduction of 60 becomes 940, and
        // the same step turns 940 back into 60.
        rule.insert(thresholdLength, numberOrNull(thresholdLengthForMetreDoor(rule.value(thresholdLength))));
        rules.append(rule);
    }
    settings.insert("rules"_L1, rules);
    return settings;
}

static QJsonObject formOf(const ThresholdSettings& settings)
{
    return withOtherLengths(thresholdSettingsBody(settings));
}

// The frames are called as on their cards.
static QHash<QString, QString> labelsOfThreshold(const QJsonObject& entry)
{
    QHash<QString, QString> labels{{u"is_enabled"_s, u"Узел включён"_s}, {u"notes"_s, u"Примечание"_s},
        {u"threshold_variant_id"_s, u"Вариант соединения из каталога"_s},
        {u"side_frame_reduction_mm"_s, u"Уменьшение каждой боковой стойки, мм"_s},
        {thresholdLength, u"Длина порога на двери шириной 1 метр, мм"_s}, {u"rules"_s, {}}};
    // Should several variants share a frame, the label of the last one stays.
    for (const QJsonObject& variant : objectsOf(listOf(entry, u"variants")))
        labels.insert(textOf(variant, u"frame_element_id"), thresholdFrameLabel(variant));
    return labels;
}

static QHash<QString, QString> wordsOfVariants(const QJsonObject& entry)
{
    QHash<QString, QString> words;
    for (const QJsonObject& variant : objectsOf(listOf(entry, u"variants")))
        words.insert(textOf(variant, u"id"), thresholdVariantLabel(variant));
    return words;
}

// An id that comes twice means its later record; one without an id could never be saved.
void OfficeDoorThresholdState::loadThresholdSettingsByProfileSystem(const QList<QJsonObject>& entries)
{
    systems_.clear();
    for (const QJsonObject& entry : entries) {
        const QString id = textOf(entry, u"profile_system_id");
        if (id.isEmpty() || !isSelectedThresholdProfileSystem(entry))
            continue;
        // Replaced where it stands, so the order is that of first appearance: A, B, A gives A, B
        // with the later record of A.
        if (ThresholdSystem* earlier = system(id))
            *earlier = unchangedSystem(entry);
        else
            systems_.append(unchangedSystem(entry));
    }
}

ThresholdSystem OfficeDoorThresholdState::unchangedSystem(const QJsonObject& entry) const
{
    const QString id = textOf(entry, u"profile_system_id");
    // Production and id are held by value, so the requests stay with the record they were made for
    // even if the list is rebuilt. The API is held by reference and has to outlive them.
    const auto change = std::make_shared<RecordChange>(RecordChange{
        .update =
            [&api = api_, production = productionId_, id](const QJsonObject& form) {
                // The form carries lengths, so they become deductions again before they are sent.
                return putAluminumThresholdSettings(api, production, id, withOtherLengths(form));
            },
        .read = [&api = api_, production = productionId_] { return fetchAluminumThresholdSettings(api, production); },
        .formOf = [](const QJsonObject& stored) { return formOf(parseThresholdSettings(stored)); },
        .labels = labelsOfThreshold(entry),
        .words = {{u"threshold_variant_id"_s, wordsOfVariants(entry)}},
        .opened = entry,
        .idKey = u"profile_system_id"_s,
        .entryIdKey = u"frame_element_id"_s});
    return {.id = id, .entry = entry, .settings = parseThresholdSettings(entry), .change = change};
}

void OfficeDoorThresholdState::edit(const QString& systemId, const std::function<void(ThresholdSettings&)>& change)
{
    ThresholdSystem* edited = system(systemId);
    // An edit during a save is dropped, since the server's answer will replace the settings.
    if (!edited || edited->isSaving)
        return;
    change(edited->settings);
    edited->settings.changed = true;
    touch();
}

void OfficeDoorThresholdState::addRule(const QString& systemId, const QString& frameElementId)
{
    // The frame id may be captured by reference because edit() runs the function before it
    // returns.
    if (const ThresholdSystem* edited = system(systemId))
        edit(systemId, [variants = edited->variants(), &frameElementId](ThresholdSettings& settings) {
            addThresholdRuleForFrame(settings, variants, frameElementId);
        });
}

// The id is taken by value: the coroutine may go on after the caller's string is gone.
Task<> OfficeDoorThresholdState::saveAluminumThresholdSettings(QString systemId)
{
    ThresholdSystem* sent = system(systemId);
    if (!sent || sent->isSaving)
        co_return;
    if (!maySaveThreshold(sent->settings, sent->variants()))
        co_return emit told(u"Проверьте правила рам: для включённого узла нужно хотя бы одно правило с активным "
                            "вариантом и целыми производственными миллиметрами."_s,
            true);
    sent->isSaving = true;
    touch();
    // Unlocks the system on every way out, a failure included; otherwise it could be neither
    // edited nor saved again.
    const BusyGuard saving(this, [this, systemId] {
        if (ThresholdSystem* now = system(systemId))
            now->isSaving = false;
        touch();
    });
    QJsonObject entry;
    try {
        entry = co_await changeKnowingly(api_, sent->change, formOf(sent->settings));
    } catch (const std::exception& failure) {
        co_return emit told(wordsOfFailure(failure, u"Не удалось сохранить узел порога"_s), true);
    }
    // A system that a reload has removed meanwhile is passed over, but the save is still reported.
    if (ThresholdSystem* now = system(systemId))
        *now = unchangedSystem(entry);
    emit told(u"Узел алюминиевого порога сохранён"_s, false);
    emit saved();
}

Task<bool> OfficeDoorThresholdState::saveChanges()
{
    // Ids are collected first because the list may change while the saves below are awaited.
    QStringList changed;
    for (const ThresholdSystem& one : std::as_const(systems_))
        if (one.settings.changed && !one.isSaving)
            changed.append(one.id);
    for (const QString& id : std::as_const(changed))
        co_await saveAluminumThresholdSettings(id);
    // Systems that were already saving were left out above, so their end is awaited here.
    while (std::ranges::any_of(systems_, &ThresholdSystem::isSaving)) // its own button was pressed right before
        co_await pause(std::chrono::milliseconds(50));
    // A failed save leaves its system marked as changed, which makes the answer false.
    co_return !hasUnsavedChanges();
}
