#include "positions/stored_bars.h"

#include "construction/edits/mirror.h"
#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QString idOf(const std::optional<GlassSnapshot>& filling)
{
    return filling ? filling->id : QString();
}

// Only what stands around the glass: steel inside of the profiles, and profiles that wait for a division, change
// nothing.
static QJsonObject profilesAroundGlass(const Construction& construction)
{
    const QJsonObject chosen = selectedElementIdsOf(construction);
    QJsonObject profiles{{u"frame"_s, construction.frameWidth}};
    insertIfSet(profiles, u"bead", textOf(chosen, u"glazing_bead"));
    if (hasOpeningLeaf(construction))
        profiles.insert("sash"_L1, construction.sashWidth);
    if (!isLeaf(construction.rootSection) || leafHasInnerDivision(construction.rootSection))
        profiles.insert("mullion"_L1, construction.mullionWidth);
    return profiles;
}

QJsonObject geometrySignature(const Construction& construction)
{
    QJsonObject fillings;
    for (auto filling = construction.fillingOverrides.begin(); filling != construction.fillingOverrides.end();
         ++filling)
        fillings.insert(filling.key(), filling->id);
    QJsonArray extenders;
    for (const AdditionalProfileItem& extender : construction.additionalProfiles.items)
        extenders.append(QJsonArray{int(extender.side), extender.elementId, extender.widthMmSnapshot});
    return {
        {u"width"_s, construction.width},
        {u"height"_s, construction.height},
        {u"rootSection"_s, construction.rootSection.toJson()},
        {u"outerShape"_s, construction.outerShape.toJson(construction.height)},
        {u"glass"_s, idOf(construction.glassSnapshot)},
        {u"fillings"_s, fillings},
        {u"profileSystemId"_s, construction.profileSnapshot ? construction.profileSnapshot->id : QString()},
        {u"profiles"_s, profilesAroundGlass(construction)},
        {u"extenders"_s, extenders},
    };
}

static bool barsFit(const AssemblyModule& module, const PositionDraft& opened)
{
    const QJsonObject now = geometrySignature(module.construction);
    const auto before = std::ranges::find(opened.modules, module.id, &AssemblyModule::id);
    if (before != opened.modules.end())
        return now == geometrySignature(before->construction);
    // A copy that was made here brought its bars along, turned around; extenders don't reach them.
    return std::ranges::any_of(opened.modules, [&](const AssemblyModule& source) {
        Construction copied = source.construction;
        copied.additionalProfiles = module.construction.additionalProfiles;
        Construction mirrored = mirrorConstruction(copied);
        mirrored.additionalProfiles = copied.additionalProfiles;
        return now == geometrySignature(copied) || now == geometrySignature(mirrored);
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
