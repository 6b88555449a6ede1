#include "positions/stored_bars.h"

#include "construction/edits/mirror.h"
#include "construction/geometry/bar_glass.h"

#include <algorithm>

static bool barsFit(const AssemblyModule& module, const PositionDraft& opened)
{
    const QJsonObject now = barGlassOf(module.construction);
    const auto before = std::ranges::find(opened.modules, module.id, &AssemblyModule::id);
    if (before != opened.modules.end())
        return now == barGlassOf(before->construction);
    // A copy that was made here brought its bars along, turned around.
    const AssemblyModule* source = opened.moduleWithId(module.copiedFrom);
    return source
        && (now == barGlassOf(source->construction) || now == barGlassOf(mirrorConstruction(source->construction)));
}

PositionDraft withoutLostBars(PositionDraft draft, const QList<PositionDraft>& before)
{
    for (AssemblyModule& module : draft.modules)
        if (!module.construction.decorativeBars.isEmpty()
            && std::ranges::none_of(before, [&](const PositionDraft& opened) { return barsFit(module, opened); }))
            module.construction.decorativeBars = {};
    return draft;
}

QSet<QString> windowsWithoutTheirBars(const PositionDraft& draft, const PositionDraft& opened)
{
    QSet<QString> ids;
    for (const AssemblyModule& module : draft.modules) {
        const AssemblyModule* before = opened.moduleWithId(module.id);
        if (before && !before->construction.decorativeBars.isEmpty() && module.construction.decorativeBars.isEmpty())
            ids.insert(module.id);
    }
    return ids;
}
