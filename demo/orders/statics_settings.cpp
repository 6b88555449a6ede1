/*
 * Reads and saves the statics settings of an order and works out the wind region that applies to
 * it. staticsSettingsOf takes the saved settings, or starting ones while nothing is saved, and
 * lays the values derived from the address over them. saveSettings stores the client's body
 * together with the address of that moment, which lets later reads tell that the order has moved.
 */
#include "demo/orders/order_operations.h"

using namespace Qt::StringLiterals;

// How hard the wind blows where an order's building stands.

namespace {

// The order of the rows matters: regionOfAddress picks by position from the second to the fourth,
// so a row put before them would give addresses other regions.
const QList<std::pair<QString, double>> windRegions{{u"Ia"_s, 0.17}, {u"I"_s, 0.23}, {u"II"_s, 0.30}, {u"III"_s, 0.38},
    {u"IV"_s, 0.48}, {u"V"_s, 0.60}, {u"VI"_s, 0.73}, {u"VII"_s, 0.85}};

// Houses on one street share their region.
QString regionOfAddress(const QString& address)
{
    if (address.trimmed().isEmpty())
        return {};
    int sum = 0;
    // The first two comma-separated parts count, so a house number after the second comma makes no
    // difference. For "A,B,5" the sum over "A,B" is 65 + 44 + 66 = 175, 175 % 3 is 1, and row 2 is
    // region II.
    for (const QChar letter : address.section(u',', 0, 1))
        sum += letter.unicode();
    return windRegions[1 + sum % 3].first;
}

QJsonObject startSettings(const DemoOrder& order)
{
    // Three metres a floor: floor 4 gives 12, and an order without a floor counts as floor 1 and
    // gives 3.
    return {{u"enabled"_s, true}, {u"wind_region_override"_s, false},
        {u"installation_height_m"_s, 3 * order.facts.value("floor"_L1).toInt(1)}, {u"terrain_category"_s, u"B"_s},
        {u"control_policy"_s, u"warning"_s}};
}

DemoReply saveSettings(const DemoRequest& request, DemoOrder& order)
{
    const QJsonObject body = request.json();
    if (isTrue(body, u"enabled") && isTrue(body, u"wind_region_override") && textOf(body, u"wind_region").isEmpty())
        return DemoReply::failure(422, u"Выберите ветровой район"_s);
    // The body replaces the saved settings whole, so keys it leaves out are gone. With the address
    // added the object is never empty, and the starting settings no longer apply.
    order.statics = body;
    order.statics.insert("address"_L1, order.address);
    note(order, request, {.action = u"updated"_s, .title = u"Настройки статики изменены"_s});
    return {.json = staticsSettingsOf(order)};
}

} // namespace

QJsonObject staticsSettingsOf(const DemoOrder& order)
{
    QJsonObject settings = order.statics.isEmpty() ? startSettings(order) : order.statics;
    const bool isManual = isTrue(settings, u"wind_region_override");
    const QString region = isManual ? textOf(settings, u"wind_region") : regionOfAddress(order.address);
    QJsonObject options;
    for (const auto& [name, w0Kpa] : windRegions)
        options.insert(name, w0Kpa);
    // An empty region comes first, so even a manual choice without a region counts as unresolved.
    const QString resolved = region.isEmpty() ? u"unresolved"_s : isManual ? u"manual_override"_s : u"auto"_s;
    // Starting settings hold no address, so an order is not stale before its first save.
    const bool hasMoved = settings.contains("address"_L1) && textOf(settings, u"address") != order.address;
    const QJsonObject more{{u"wind_region"_s, textOrNull(region)}, {u"w0_kpa"_s, options.value(region)},
        {u"wind_region_selection"_s, resolved}, {u"wind_region_options"_s, options},
        {u"location_resolution_status"_s, region.isEmpty() ? u"needs_location"_s : u"resolved"_s},
        {u"location_snapshot"_s, QJsonObject{{u"address"_s, textOrNull(order.address)}}},
        {u"location_stale"_s, hasMoved}, {u"recalculation_required"_s, false},
        {u"wind_source_document"_s, u"СП 20.13330.2016"_s}, {u"wind_source_edition"_s, u"изм. 4"_s},
        {u"wind_dataset_version"_s, u"2026-1"_s}};
    for (auto member = more.begin(); member != more.end(); ++member)
        settings.insert(member.key(), member->isUndefined() ? QJsonValue() : *member);
    return settings;
}

void addStaticsSettings(DemoService& service)
{
    const QString path = u"/api/orders/:id/statics-settings"_s;
    onOrderRead(service, path, [](const DemoRequest&, DemoOrder& order) { return staticsSettingsOf(order); });
    onOrderWrite(service, "PUT", path, OrderRight::edit, saveSettings);
}
