/*
 * Reads all glazing bars of a production, sends new and changed ones to the server and words their
 * lengths for the screen.
 */
#include "catalog_data/decorative_bars.h"

#include "api/whole_lists.h"
#include "core/text.h"

using namespace Qt::StringLiterals;

Task<QList<QJsonObject>> fetchDecorativeBars(ApiClient& api, QString productionId)
{
    return getWholeList(
        api, u"/api/decorative-bars"_s, {{u"production_id"_s, productionId}, {u"include_inactive"_s, u"true"_s}});
}

Task<QJsonObject> createDecorativeBar(ApiClient& api, QJsonObject bar)
{
    co_return co_await api.post(u"/api/decorative-bars"_s, bar);
}

Task<QJsonObject> updateDecorativeBar(ApiClient& api, QString barId, QJsonObject changes)
{
    // The id is encoded so that a slash in it cannot alter the path.
    co_return co_await api.put(u"/api/decorative-bars/"_s + encodeUriComponent(barId), changes);
}

QString barLengthText(const QJsonValue& length)
{
    // "50.00" is parsed to 50 and then formatted; a length that is no number is shown as it came.
    const std::optional<double> millimetres = parseNumericText(length);
    return millimetres ? formatMillimetres(*millimetres) : textOf(length);
}
