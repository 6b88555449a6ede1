/*
 * Keeps a repeated press from making a second record when the answer to the first got lost. What
 * was sent stays in the shared RecordCreation, and createdRecord looks for it by comparing the
 * earlier list with the present one. The next press then answers the found record, updates it or
 * creates anew.
 */
#include "catalog_data/created_record.h"

#include <algorithm>

std::optional<QJsonObject> createdRecord(
    const QList<QJsonObject>& before, const QList<QJsonObject>& now, const QJsonObject& sent)
{
    const auto idOf = [](const QJsonObject& record) { return textOf(record, u"id"); };
    const auto carriesIt = [&](const QJsonObject& record) {
        return std::ranges::all_of(
            sent.keys(), [&](const QString& key) { return textOf(record, key) == textOf(sent, key); });
    };
    // With ids 1 and 2 before and 1, 2 and 3 now, only 3 can match, and only if each sent field
    // reads the same as text.
    for (const QJsonObject& record : now)
        if (carriesIt(record) && std::ranges::find(before, idOf(record), idOf) == before.end())
            return record;
    return {};
}

Task<QJsonObject> createOnce(ApiClient& api, std::shared_ptr<RecordCreation> creation, QJsonObject record)
{
    const auto underWay = api.announceWrite();
    if (!creation->unheard.isEmpty() && creation->madeId.isEmpty()) {
        const QList<QJsonObject> now = co_await creation->read();
        const auto made = createdRecord(creation->before, now, creation->unheard);
        if (made && record == creation->unheard)
            co_return *made;
        if (made && creation->update)
            creation->madeId = textOf(*made, u"id");
    }
    if (!creation->madeId.isEmpty())
        co_return co_await creation->update(creation->madeId, record);
    std::exception_ptr lost;
    try {
        co_return co_await creation->create(record);
    } catch (const std::exception& failure) {
        if (!mayHaveArrived(failure))
            throw;
        // A catch block cannot co_await, so the failure is kept and the list is read after it.
        lost = std::current_exception();
    }
    // Noted before the list is read, for that read may fail too and the next press must still know
    // of this record.
    creation->unheard = record;
    const QList<QJsonObject> now = co_await creation->read();
    if (const auto made = createdRecord(creation->before, now, record))
        co_return *made;
    std::rethrow_exception(lost);
}
