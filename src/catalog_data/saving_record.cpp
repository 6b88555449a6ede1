/*
 * Picks between making and changing a record by whether an id is given, and returns a function
 * whose progress sits in shared state, so that each press carries on from the one before.
 */
#include "catalog_data/saving_record.h"

#include "api/created_record.h"

#include <algorithm>

SaveRecord savingRecord(ApiClient& api, const QString& id, const RecordSaving& saving)
{
    if (id.isEmpty()) {
        // Made here and not inside the function returned: a fresh one for each press would not
        // know what an earlier press had sent.
        const auto creation = std::make_shared<RecordCreation>(RecordCreation{
            .create = saving.create, .update = saving.update, .read = saving.read, .before = saving.shown});
        return [&api, creation, labels = saving.labels](
                   const QJsonObject& record) { return namingFields(createOnce(api, creation, record), labels); };
    }
    // An id that the shown list lacks leaves `opened` an empty object.
    const auto opened =
        std::ranges::find(saving.shown, id, [](const QJsonObject& record) { return textOf(record, u"id"); });
    const auto change = std::make_shared<RecordChange>(
        RecordChange{.update = [update = saving.update, id](const QJsonObject& record) { return update(id, record); },
            .read = saving.read,
            .formOf = saving.formOf,
            .labels = saving.labels,
            .words = saving.words,
            .opened = opened == saving.shown.end() ? QJsonObject() : *opened});
    return [&api, change](const QJsonObject& record) { return changeKnowingly(api, change, record); };
}
