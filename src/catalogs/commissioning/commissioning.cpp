/*
 * Finds the maker for a system code and reads single decisions on behalf of the makers. The
 * member's change comes before the server's value, and allowedValueOr lets a code pass only when
 * it is among the options.
 */
#include "catalogs/commissioning/commissioning.h"

#include "core/json.h"

#include <algorithm>

static const HardwareMaker* const hardwareMakers[] = {
    &accadoMaker, &futurussMaker, &macoMaker, &rotoMaker, &winkhausMaker};

const HardwareMaker& makerOf(const QString& systemCode)
{
    const auto* const maker = std::ranges::find(hardwareMakers, systemCode, &HardwareMaker::systemCode);
    return maker == std::end(hardwareMakers) ? accadoMaker : **maker;
}

QJsonValue decisionOf(const Commissioning& commissioning, const QString& key)
{
    // A change counts by being present: even an empty one hides the server's value.
    const auto change = commissioning.changes.constFind(key);
    return change == commissioning.changes.constEnd() ? commissioning.onboarding.value(key) : *change;
}

QString allowedValueOr(const QJsonValue& code, const QList<DecisionOption>& options, const QString& fallback)
{
    const QString text = textOf(code);
    const auto isIt = [&text](const DecisionOption& option) { return option.code == text; };
    return std::ranges::any_of(options, isIt) ? text : fallback;
}
