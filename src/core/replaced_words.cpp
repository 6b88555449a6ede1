#include "core/replaced_words.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

QString replacedText(const QString& label, const QString& theirs, const QString& mine)
{
    const auto told = [](const QString& value) { return value.trimmed().isEmpty() ? u"пусто"_s : value.trimmed(); };
    return label + u": "_s + told(theirs) + u", у вас "_s + told(mine);
}

static QString readable(const QStringList& path, const QJsonValue& value, const WordsOfCodes& words)
{
    if (value.isUndefined() && path.size() > 1)
        return u"удалено"_s;
    if (value.isObject())
        return u"изменено"_s;
    if (value.isBool())
        return value.toBool() ? u"да"_s : u"нет"_s;
    const auto codes = words.constFind(path.last());
    if (value.isArray()) {
        QStringList entries = textsOf(value.toArray());
        for (QString& entry : entries)
            entry = words.value(path.last()).value(entry, entry);
        return entries.isEmpty() ? words.value(path.last()).value(QString()) : entries.join(u", "_s);
    }
    const QString text = textOf(value).trimmed();
    if (value.isString() && !text.isEmpty() && codes != words.constEnd())
        return codes->value(text, u"новый вариант"_s); // made since the form was opened
    return words.value(path.last()).value(text, value.isDouble() ? QString(text).replace(u'.', u',') : text);
}

QStringList replacedTexts(
    const QList<ReplacedValue>& replaced, const QHash<QString, QString>& labels, const WordsOfCodes& words)
{
    QStringList texts;
    for (const ReplacedValue& value : replaced) {
        QStringList name;
        for (const QString& part : value.path)
            if (const QString label = labels.value(part); !label.isEmpty())
                name.append(label);
        if (!name.isEmpty())
            texts.append(replacedText(name.join(u", "_s), readable(value.path, value.theirs, words),
                readable(value.path, value.mine, words)));
    }
    return texts;
}
