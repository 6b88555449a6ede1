#include "api/created_record.h"

#include <algorithm>
#include <ranges>

// The server may write a number otherwise than the form: "30.50" for 30.5.
static bool isSameText(const QJsonValue& one, const QJsonValue& other)
{
    const std::optional<double> number = parseNumericText(one);
    return textOf(one) == textOf(other) || (number && number == parseNumericText(other));
}

bool carriesAll(const QJsonObject& there, const QJsonObject& sent)
{
    return std::ranges::all_of(
        sent.keys(), [&](const QString& key) { return isSameText(there.value(key), sent.value(key)); });
}

std::optional<QJsonObject> createdRecord(
    const QList<QJsonObject>& before, const QList<QJsonObject>& now, const QJsonObject& sent, const IsMade& isMade)
{
    const auto idOf = [](const QJsonObject& record) { return textOf(record, u"id"); };
    for (const QJsonObject& record : now)
        if (std::ranges::find(before, idOf(record), idOf) == before.end() && isMade(record, sent))
            return record;
    return {};
}

static Task<std::optional<QJsonObject>> madeUnheard(std::shared_ptr<RecordCreation> creation)
{
    const QList<QJsonObject> now = co_await creation->read();
    for (const QJsonObject& sent : creation->sent | std::views::reverse) {
        if (const auto made = createdRecord(creation->before, now, sent, creation->isMade)) {
            creation->madeFrom = sent;
            co_return made;
        }
    }
    co_return std::nullopt;
}

Task<QJsonObject> createOnce(ApiClient& api, std::shared_ptr<RecordCreation> creation, QJsonObject record)
{
    const auto underWay = api.announceWrite();
    if (creation->madeId.isEmpty()) {
        const std::weak_ptr<RecordCreation> keeper = creation; // it keeps what keeps this
        const QJsonObject made = co_await answerOrFound<QJsonObject>(
            api, creation->earlier,
            [creation, record] {
                creation->sent.append(record);
                return creation->create(record);
            },
            [keeper] { return madeUnheard(keeper.lock()); });
        const QJsonObject madeFrom = std::exchange(creation->madeFrom, {});
        if (madeFrom.isEmpty() || madeFrom == record)
            co_return made;
        creation->before.append(made);
        if (!creation->update)
            co_return co_await createOnce(api, creation, record);
        creation->madeId = textOf(made, u"id");
    }
    co_return co_await creation->update(creation->madeId, record);
}
