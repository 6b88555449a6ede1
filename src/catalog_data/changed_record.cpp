#include "catalog_data/changed_record.h"

#include "api/lost_answer.h"
#include "core/json.h"

#include <algorithm>
#include <stdexcept>

using namespace Qt::StringLiterals;

QString textOfConflict(const QStringList& theirs)
{
    const QString what = theirs.isEmpty() ? u"другие значения"_s : u"другое: "_s + theirs.join(u"; "_s);
    return u"в другом окне или другим сотрудником уже сохранено %1. Чтобы оставить своё, сохраните ещё раз."_s.arg(
        what);
}

// What the form leaves untouched goes back as it came, but a number as a number, also where the server answers a text.
// Where the record has nothing, or names a whole thing, as a profile system, and the form its id, the form's value
// holds. A part without a system fits them all, though, whatever the form begins with: an empty id stays.
static QJsonObject asStored(QJsonObject form, const QJsonObject& stored)
{
    for (const QString& key : form.keys()) {
        const QJsonValue value = stored.value(key);
        const auto number = parseNumericText(value);
        if (form.value(key).isDouble() && number)
            form.insert(key, *number);
        else if (value.isString() || value.isDouble() || value.isBool() || (value.isNull() && key.endsWith("_id"_L1)))
            form.insert(key, value);
    }
    return form;
}

// Two who both change a switch agree, so nobody has to be told of it.
static void checkLabels(const RecordChange& change)
{
    const QJsonObject form = change.formOf(change.opened);
    for (auto field = form.begin(); field != form.end(); ++field)
        Q_ASSERT_X(field->isBool() || field.key() == change.idKey || change.labels.contains(field.key()),
            "a field without a label", qPrintable(field.key()));
}

static std::optional<QJsonObject> storedIn(const QList<QJsonObject>& list, const RecordChange& change)
{
    const auto idOf = [&change](const QJsonObject& one) { return textOf(one, change.idKey); };
    const auto stored = std::ranges::find(list, idOf(change.opened), idOf);
    return stored == list.end() ? std::nullopt : std::optional(*stored);
}

// The record as the server has it, if that is what was sent.
static Task<std::optional<QJsonObject>> storedWith(std::shared_ptr<RecordChange> change, QJsonObject sent)
{
    const std::optional<QJsonObject> stored = storedIn(co_await change->read(), *change);
    const bool isSent = stored && isSameValue(asStored(change->formOf(*stored), *stored), sent);
    co_return isSent ? stored : std::nullopt;
}

Task<QJsonObject> changeKnowingly(ApiClient& api, std::shared_ptr<RecordChange> change, QJsonObject record)
{
    const auto underWay = api.announceWrite();
    const QJsonObject typed = record;
    checkLabels(*change);
    if (const std::optional<QJsonObject> stored = storedIn(co_await change->read(), *change)) {
        const QJsonObject now = change->formOf(*stored);
        const MergedChanges merged = mergedChanges({.opened = change->formOf(change->opened),
            .mine = typed,
            .now = now,
            .attempts = change->attempts,
            .told = change->told,
            .idKeys = {change->entryIdKey}});
        if (!merged.replaced.isEmpty()) {
            change->told += merged.replaced;
            throw std::runtime_error(
                textOfConflict(replacedTexts(merged.replaced, change->labels, change->words)).toStdString());
        }
        record = withChanges(asStored(now, *stored), now, merged.document);
    }
    change->attempts.append(typed);
    co_return co_await namingFields(
        answerOrFound(api, change->update(record), [change, record] { return storedWith(change, record); }),
        change->labels);
}
