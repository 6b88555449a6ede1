#include "core/whole_body.h"

#include "core/json.h"

QJsonObject wholeBody(QJsonObject expected, const QJsonObject& record)
{
    for (auto field = expected.begin(); field != expected.end(); ++field) {
        const QJsonValue stored = record.value(field.key());
        if (field->isObject())
            *field = wholeBody(field->toObject(), stored.toObject());
        else if (field->isDouble())
            *field = parseNumericText(stored).value_or(field->toDouble());
        else if (!stored.isUndefined() && !stored.isNull())
            *field = stored;
    }
    return expected;
}
