#include "demo/assistant/intent_writer.h"

using namespace Qt::StringLiterals;

QRegularExpression wordPattern(const QString& pattern)
{
    return QRegularExpression(pattern, QRegularExpression::UseUnicodePropertiesOption);
}

bool says(const QString& text, const QString& pattern)
{
    return wordPattern(pattern).match(text).hasMatch();
}

void IntentWriter::set(const QString& field, const QJsonValue& value, const QString& summary, const QString& excerpt)
{
    reading_.intent.insert(field, value);
    if (!reading_.changed.contains(field))
        reading_.changed << field;
    if (!reading_.summaries.contains(summary))
        reading_.summaries << summary;
    QJsonArray sources;
    for (const QJsonValue& source : listOf(reading_.intent, u"source_refs"))
        if (source["field"_L1] != field)
            sources.append(source);
    sources.append(QJsonObject{{u"field"_s, field}, {u"source_type"_s, u"user_text"_s},
        {u"verification"_s, u"server_verified_current_turn"_s}, {u"request_id"_s, requestId_},
        {u"excerpt"_s, excerpt.trimmed()}});
    reading_.intent.insert("source_refs"_L1, sources);
}
