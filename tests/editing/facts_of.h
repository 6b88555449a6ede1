#pragma once

#include "editing/position_facts.h"

// The facts about a saved position of an order that holds this construction.
inline PositionFacts factsOf(const Construction& construction, SpecStep step = SpecStep::hardware)
{
    PositionFacts facts{.draft = singlePositionDraft(construction)};
    facts.host.orderId = QStringLiteral("7");
    facts.host.isExisting = true;
    facts.opened = construction;
    facts.progress.step = step;
    if (construction.profileSnapshot) // its profiles have come
        facts.production.elements = {{}, productionKey(QString(), construction.profileSnapshot->id)};
    return facts;
}
