#include "catalog_data/changed_record.h"

#include "core/json.h"

#include <algorithm>
#include <stdexcept>

using namespace Qt::StringLiterals;

static QString readable(const QJsonValue& value)
{
    const QString text = value.isArray() ? textsOf(value.toArray()).join(u", "_s) : textOf(value).trimmed();
    return text.isEmpty() ? u"пусто"_s : text;
}

QString textOfConflict(const QStringList& theirs)
{
    const QString what = theirs.isEmpty() ? u"другие значения"_s : u"другое: "_s + theirs.join(u"; "_s);
    return u"другой сотрудник уже сохранил %1. Чтобы оставить своё, сохраните ещё раз."_s.arg(what);
}

QString textOfConflict(const QJsonObject& theirs, const QHash<QString, QString>& labels)
{
    QStringList fields;
    for (auto field = theirs.begin(); field != theirs.end(); ++field)
        if (const QString label = labels.value(field.key()); !label.isEmpty())
            fields.append(label + u" — "_s + readable(*field));
    return textOfConflict(fields);
}

Task<QJsonObject> changeKnowingly(std::shared_ptr<RecordChange> change, QJsonObject record)
{
    const QJsonObject typed = record;
    const auto idOf = [&change](const QJsonObject& one) { return textOf(one, change->idKey); };
    const QList<QJsonObject> list = co_await change->read();
    const auto stored = std::ranges::find(list, idOf(change->opened), idOf);
    if (stored != list.end()) {
        const QJsonObject opened = change->formOf(change->opened), now = change->formOf(*stored);
        QJsonObject theirs;
        for (const QString& key : record.keys()) {
            const auto isNow = [&](const QJsonObject& one) {
                return one.contains(key) && textOf(one, key) == textOf(now, key);
            };
            if (!now.contains(key) || isNow(opened) || isNow(typed) || std::ranges::any_of(change->known, isNow))
                continue;
            if (textOf(typed, key) == textOf(opened, key))
                record.insert(key, now.value(key));
            else
                theirs.insert(key, now.value(key));
        }
        if (!theirs.isEmpty()) {
            change->known.append(theirs);
            throw std::runtime_error(textOfConflict(theirs, change->labels).toStdString());
        }
    }
    change->known.append(typed);
    co_return co_await change->update(record);
}
