#include "order_data/commercial_state.h"

#include "core/text.h"

#include <algorithm>

using namespace Qt::StringLiterals;

OfferState offerStateOf(const QJsonObject& order)
{
    const QJsonObject state = commercialStateOf(order);
    const QString status = textOr(state.value("status"_L1), u"not_issued"_s);
    return {
        .offerId = trimmedTextOf(state, u"offer_id"),
        .version = textOf(state, u"version"),
        .status = status,
        .issuedAt = tryParseDateTime(textOf(state, u"issued_at")),
        .validUntil = tryParseDateTime(textOf(state, u"valid_until")),
        .isLocked = isTrue(state, u"is_locked") || status == "locked"_L1,
        .lockReason = trimmedTextOf(state, u"lock_reason"),
    };
}

QString formatOfferDate(const std::optional<QDateTime>& time)
{
    return time ? formatDate(*time) : u"—"_s;
}

bool isIssuedOfferState(const QJsonObject& commercialState)
{
    const QStringList issued{u"issued"_s, u"accepted"_s, u"locked"_s, u"expired"_s};
    return !trimmedTextOf(commercialState, u"offer_id").isEmpty()
        && (issued.contains(trimmedTextOf(commercialState, u"status"))
            || issued.contains(trimmedTextOf(commercialState, u"raw_status")));
}

bool orderHasIssuedOffer(const QJsonObject& order)
{
    return isIssuedOfferState(commercialStateOf(order));
}

bool hasIssuedOfferWithLines(const QJsonObject& commercialState)
{
    const QJsonValue count = firstOf(commercialState, {"line_count"_L1, "lineCount"_L1});
    const double lines = count.isDouble() ? count.toDouble() : double(parseInteger(count).value_or(1));
    return isIssuedOfferState(commercialState) && lines >= 1; // an unknown number counts as some
}

bool hasChangedSinceOffer(const QJsonObject& order)
{
    const QStringList moved{u"new"_s, u"changed"_s, u"removed"_s};
    return std::ranges::any_of(lineStatesByItemId(order), [&](const QString& state) { return moved.contains(state); });
}
