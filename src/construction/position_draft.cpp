#include "construction/position_draft.h"

#include "construction/position_record.h"
#include "core/json.h"
#include "core/numbers.h"

#include <algorithm>
#include <cmath>

const AssemblyModule* PositionDraft::module(int moduleIndex) const
{
    const auto found = std::ranges::find(modules, moduleIndex, &AssemblyModule::moduleIndex);
    return found == modules.end() ? nullptr : &*found;
}

const AssemblyModule* PositionDraft::moduleWithId(const QString& id) const
{
    const auto found = std::ranges::find(modules, id, &AssemblyModule::id);
    return found == modules.end() ? nullptr : &*found;
}

const AssemblyModule& PositionDraft::activeModule() const
{
    const AssemblyModule* active = module(activeModuleIndex);
    return active ? *active : modules.first();
}

static void takeConstruction(AssemblyModule& module, const Construction& construction)
{
    module.construction = construction;
    module.width = construction.width;
    module.height = construction.height;
    module.profileSystemId = construction.profileSnapshot ? construction.profileSnapshot->id : QString();
    module.glassTypeId = construction.glassSnapshot ? construction.glassSnapshot->id : QString();
}

PositionDraft singlePositionDraft(const Construction& construction)
{
    AssemblyModule module;
    module.id = newAssemblyModuleId();
    takeConstruction(module, construction);
    return {.modules = {module}};
}

PositionDraft draftOfPosition(const QJsonObject& item)
{
    Construction construction = constructionFromPositionRecord(item);
    const QString systemId = textOf(item, u"profile_system_id");
    const QString glassId = textOf(item, u"glass_type_id");
    if (!construction.profileSnapshot && !systemId.isEmpty())
        construction.profileSnapshot = ProfileSnapshot{.id = systemId};
    if (!construction.glassSnapshot && !glassId.isEmpty()
        && construction.glassApplicability == ConfigApplicability::applicable)
        construction.glassSnapshot = GlassSnapshot{.id = glassId};
    PositionDraft draft = singlePositionDraft(construction);
    AssemblyModule& module = draft.modules.first();
    module.orderItemId = textOf(item, u"id");
    if (!module.orderItemId.isEmpty())
        module.id = module.orderItemId; // read once more it is the same one: what is known about it stays
    if (const int number = wholeNumber(std::round(numberOf(item, u"position_number"))); number > 0)
        module.positionNumber = number;
    module.item = item;
    return draft;
}

PositionDraft withConstruction(PositionDraft draft, int moduleIndex, const Construction& construction)
{
    const auto module = std::ranges::find(draft.modules, moduleIndex, &AssemblyModule::moduleIndex);
    if (module == draft.modules.end())
        return draft;
    if (module->construction == construction) {
        module->construction.setAside = construction.setAside; // as white that is chosen once the colour is lost
        return draft;
    }
    const QString systemBefore = module->profileSystemId;
    takeConstruction(*module, construction);
    if (!systemBefore.isEmpty() && !module->profileSystemId.isEmpty() && systemBefore != module->profileSystemId)
        for (AssemblyConnection& connection : draft.connections)
            if (connection.fromModuleIndex == moduleIndex || connection.toModuleIndex == moduleIndex)
                connection.forgetProfile();
    if (draft.isAssembly)
        placeAssemblyModules(draft.modules, draft.connections);
    return draft;
}
