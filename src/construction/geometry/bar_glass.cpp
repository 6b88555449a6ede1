#include "construction/geometry/bar_glass.h"

#include "construction/geometry/area_keys.h"
#include "core/json.h"

#include <cmath>

using namespace Qt::StringLiterals;

static std::optional<GlassSnapshot> fillingOf(const Construction& construction, const GlassArea& area)
{
    const GlassSnapshot* own = ownFillingOf(construction, area.place);
    return own ? std::optional(*own) : construction.glassSnapshot;
}

// Every area of glass with its place in the frame: which way a sash opens moves none of them. Its filling counts, not
// whether it was chosen for this area or for all.
static QJsonArray placedGlassOf(const Construction& construction)
{
    QJsonArray areas;
    for (const GlassArea& area : glassAreas(layoutPanes(construction))) {
        QJsonArray values{area.key};
        for (const double mm : {area.rect.x(), area.rect.y(), area.rect.width(), area.rect.height()})
            values.append(std::round(mm * 10));
        const std::optional<GlassSnapshot> filling = fillingOf(construction, area);
        values.append(filling ? filling->id : QString());
        areas.append(values);
    }
    return areas;
}

QJsonObject barGlassOf(const Construction& construction)
{
    return {
        {u"areas"_s, placedGlassOf(construction)},
        {u"outerShape"_s, construction.outerShape.toJson(construction.height)},
        {u"profileSystemId"_s, construction.profileSnapshot ? construction.profileSnapshot->id : QString()},
        {u"bead"_s, textOf(selectedElementIdsOf(construction), u"glazing_bead")},
    };
}

QSet<QString> areasWithoutBars(const Construction& construction)
{
    QSet<QString> keys;
    for (const GlassArea& area : glassAreas(layoutPanes(construction))) {
        const std::optional<GlassSnapshot> filling = fillingOf(construction, area);
        if (area.isCut || (filling && filling->fillingTypeSystemCode == "sandwich_panel"_L1))
            keys.insert(area.key);
    }
    return keys;
}
