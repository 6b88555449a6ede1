/*
 * Produces the same view records from two sources: the typed modules and connections of an
 * assembly, and the JSON record of a listed one. JSON connections are made readable first and then
 * pass through the builder for typed ones, while JSON modules are filled in here with
 * constructions from the caller's cache. Both paths take the displayed number from
 * shownModuleNumber, which gets the complete list, so for JSON it runs after the entries have been
 * read.
 */
#include "drawing/positions/assembly_views.h"

#include "core/json.h"
#include "drawing/positions/position_thumbnail.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Indices may come as 2.0; anything else than a number names no module.
std::optional<int> indexAt(const QJsonObject& json, QStringView key)
{
    const QJsonValue value = json.value(key);
    // The bound keeps the conversion to int within range, as an overflowing one is undefined.
    // Fractions are dropped: 2.7 gives 2.
    return value.isDouble() && std::abs(value.toDouble()) < 1e6 ? std::optional(int(value.toDouble())) : std::nullopt;
}

double sizeAt(const QJsonObject& json, QStringView key, double fallback)
{
    // The fallback stands in for a missing value or one that is no number; a stored 0 is kept.
    return json.value(key).toDouble(fallback);
}

} // namespace

// Keeps the order of the list, whereas parseAssemblyPreviewModules sorts by index.
QList<AssemblyModuleView> buildAssemblyModuleViews(const QList<AssemblyModule>& modules)
{
    QList<AssemblyModuleView> views;
    for (const AssemblyModule& module : modules)
        views.append({
            .moduleIndex = module.moduleIndex,
            .positionNumber = shownModuleNumber(modules, module),
            .construction = module.construction,
            .x = module.x,
            .y = module.y,
            .width = module.width,
            .height = module.height,
        });
    return views;
}

QList<AssemblyConnectorView> buildAssemblyConnectorViews(const QList<AssemblyConnection>& connections)
{
    QList<AssemblyConnectorView> views;
    for (const AssemblyConnection& connection : connections)
        views.append({
            .fromModuleIndex = connection.fromModuleIndex,
            .toModuleIndex = connection.toModuleIndex,
            .side = connection.side,
            .gapMm = connection.jointGapMm,
            .connectorName = connection.connectorName,
            .profileElementId = connection.profileSystemElementId,
            .startPolicy = connection.startPolicy,
            .endPolicy = connection.endPolicy,
        });
    return views;
}

QList<AssemblyModuleView> parseAssemblyPreviewModules(
    const QJsonObject& record, ThumbnailConstructionCache& constructions)
{
    QList<AssemblyModuleView> views;
    for (const QJsonValue& entry : listOf(record, u"modules")) {
        const QJsonObject module = entry.toObject();
        if (!module.value("item"_L1).isObject())
            continue;
        const QJsonObject item = objectOf(module, u"item");
        const Construction construction = constructions.of(item);
        // Without a readable index a module takes the next place among those read so far. Skipped
        // entries do not count: if the first entry has no item, the second one gets 1. A missing
        // size comes from the construction.
        views.append({
            .moduleIndex = indexAt(module, u"module_index").value_or(int(views.size()) + 1),
            .positionNumber = indexAt(item, u"position_number"),
            .construction = construction,
            .x = sizeAt(module, u"x_mm", 0),
            .y = sizeAt(module, u"y_mm", 0),
            .width = sizeAt(module, u"width_mm", construction.width),
            .height = sizeAt(module, u"height_mm", construction.height),
        });
    }
    std::ranges::sort(views, {}, &AssemblyModuleView::moduleIndex);
    // The loop overwrites positionNumber, so the numbers are looked up in an untouched copy;
    // otherwise a later module would be compared with numbers that are already replaced.
    const QList<AssemblyModuleView> stored = views;
    for (AssemblyModuleView& view : views)
        view.positionNumber = shownModuleNumber(stored, view);
    return views;
}

QList<AssemblyConnectorView> parseAssemblyPreviewConnections(const QJsonObject& record)
{
    QList<AssemblyConnectorView> views;
    for (const QJsonValue& entry : listOf(record, u"connections")) {
        const QJsonObject connection = entry.toObject();
        const auto from = indexAt(connection, u"from_module_index");
        const auto to = indexAt(connection, u"to_module_index");
        if (!from || !to)
            continue;
        // The rest is read as in an assembly that is edited, but a broken entry must not hide the others.
        QJsonObject readable = connection;
        // Writing the checked values back lets fromJson see whole numbers, so 2.0 arrives as 2.
        // The change is made to a copy and leaves the record as it was.
        readable["from_module_index"_L1] = *from;
        readable["to_module_index"_L1] = *to;
        views.append(buildAssemblyConnectorViews({AssemblyConnection::fromJson(readable)}));
    }
    return views;
}
