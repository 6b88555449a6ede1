#include "construction/geometry/bar_glass.h"

#include "construction/geometry/area_keys.h"
#include "core/json.h"

#include <cmath>

using namespace Qt::StringLiterals;

// Every area of glass with its place in the frame: which way a sash opens moves none of them.
static QJsonArray placedGlassOf(const Construction& construction)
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

QJsonObject barGlassOf(const Construction& construction)
{
    QJsonObject fillings;
    for (auto filling = construction.fillingOverrides.begin(); filling != construction.fillingOverrides.end();
         ++filling)
        fillings.insert(filling.key(), filling->id);
    return {
        {u"areas"_s, placedGlassOf(construction)},
        {u"outerShape"_s, construction.outerShape.toJson(construction.height)},
        {u"glass"_s, construction.glassSnapshot ? construction.glassSnapshot->id : QString()},
        {u"fillings"_s, fillings},
        {u"profileSystemId"_s, construction.profileSnapshot ? construction.profileSnapshot->id : QString()},
        {u"bead"_s, textOf(selectedElementIdsOf(construction), u"glazing_bead")},
    };
}

QSet<QString> areasWithoutBars(const Construction& construction)
{
    QSet<QString> keys;
    for (const GlassArea& area : glassAreas(layoutPanes(construction))) {
        const GlassSnapshot* own = ownFillingOf(construction, area.place);
        const std::optional<GlassSnapshot> filling = own ? std::optional(*own) : construction.glassSnapshot;
        if (area.isCut || (filling && filling->fillingTypeSystemCode == "sandwich_panel"_L1))
            keys.insert(area.key);
    }
    return keys;
}
