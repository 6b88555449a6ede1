#include "positions/stored_bars.h"

#include "construction/edits/mirror.h"
#include "construction/geometry/area_keys.h"
#include "core/json.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

static QString idOf(const std::optional<GlassSnapshot>& filling)
{
    return filling ? filling->id : QString();
}

// Every area of glass with its place in the frame: which way a sash opens moves none of them.
static QJsonArray glassOf(const Construction& construction)
{
    QJsonArray areas;
    for (const GlassArea& area : glassAreas(layoutPanes(construction))) {
        QJsonArray values{area.key};
        for (const double mm : {area.rect.x(), area.rect.y(), area.rect.width(), area.rect.height()})
            values.append(std::round(mm * 10));
        areas.append(values);
    }
    return areas;
}

QJsonObject geometrySignature(const Construction& construction)
{
    QJsonObject fillings;
    for (auto filling = construction.fillingOverrides.begin(); filling != construction.fillingOverrides.end();
         ++filling)
        fillings.insert(filling.key(), filling->id);
    return {
        {u"areas"_s, glassOf(construction)},
        {u"outerShape"_s, construction.outerShape.toJson(construction.height)},
        {u"glass"_s, idOf(construction.glassSnapshot)},
        {u"fillings"_s, fillings},
        {u"profileSystemId"_s, construction.profileSnapshot ? construction.profileSnapshot->id : QString()},
        {u"bead"_s, textOf(selectedElementIdsOf(construction), u"glazing_bead")},
    };
}

static bool barsFit(const AssemblyModule& module, const PositionDraft& opened)
{
    const QJsonObject now = geometrySignature(module.construction);
    const auto before = std::ranges::find(opened.modules, module.id, &AssemblyModule::id);
    if (before != opened.modules.end())
        return now == geometrySignature(before->construction);
    // A copy that was made here brought its bars along, turned around.
    return std::ranges::any_of(opened.modules, [&](const AssemblyModule& source) {
        return now == geometrySignature(source.construction)
            || now == geometrySignature(mirrorConstruction(source.construction));
    });
}

PositionDraft withoutLostBars(PositionDraft draft, const QList<PositionDraft>& before)
{
    for (AssemblyModule& module : draft.modules)
        if (!module.construction.decorativeBars.isEmpty()
            && std::ranges::none_of(before, [&](const PositionDraft& opened) { return barsFit(module, opened); }))
            module.construction.decorativeBars = {};
    return draft;
}
