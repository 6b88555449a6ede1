/*
 * Lists, creates and changes the glazing bars kept in DemoCatalogs. Reading is limited to the
 * production of the request. Both ways of writing keep the rule of one default: a new bar never
 * starts as the default, and a change that sets the flag clears it on the production's other bars.
 */
#include "demo/catalogs/catalogs.h"

using namespace Qt::StringLiterals;

namespace {

// A production has one default bar at most.
void leaveOneDefault(QList<QJsonObject>& bars, const QJsonObject& changed)
{
    // Taking the flag away touches no other bar, so a production may end up without a default.
    if (!isTrue(changed, u"is_default"))
        return;
    for (QJsonObject& bar : bars)
        if (bar["id"_L1] != changed["id"_L1] && bar["production_id"_L1] == changed["production_id"_L1])
            bar.insert("is_default"_L1, false);
}

DemoReply create(QList<QJsonObject>& bars, const DemoRequest& request)
{
    QJsonObject bar = request.json();
    // The number follows the length of the list: with three bars present the next is "bar-4".
    bar.insert("id"_L1, u"bar-%1"_s.arg(bars.size() + 1));
    // Overrides what the body says, so creation needs no call of leaveOneDefault.
    bar.insert("is_default"_L1, false);
    bars.append(bar);
    return {.status = 201, .json = bar};
}

DemoReply update(QList<QJsonObject>& bars, const DemoRequest& request)
{
    QJsonObject* bar = withId(bars, request.id());
    if (!bar)
        return DemoReply::failure(404, u"Шпрос не найден"_s);
    applyChanges(*bar, request.json());
    // Has to follow applyChanges, since it reads the flag and the production from the changed bar.
    leaveOneDefault(bars, *bar);
    return {.json = *bar};
}

} // namespace

void addGlazingBarCatalog(DemoService& service)
{
    service.on("GET", u"/api/decorative-bars"_s, [&service](const DemoRequest& request) -> DemoReply {
        const auto& catalogs = service.data<DemoCatalogs>();
        QJsonArray bars;
        for (const QJsonObject& bar : catalogs.glazingBars)
            if (textOf(bar, u"production_id") == productionOf(catalogs, request))
                bars.append(bar);
        return {.json = bars};
    });
    service.on("POST", u"/api/decorative-bars"_s,
        [&service](const DemoRequest& request) { return create(service.data<DemoCatalogs>().glazingBars, request); });
    service.on("PUT", u"/api/decorative-bars/:id"_s,
        [&service](const DemoRequest& request) { return update(service.data<DemoCatalogs>().glazingBars, request); });
}
