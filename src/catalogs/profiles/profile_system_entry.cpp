#include "catalogs/profiles/profile_system_entry.h"

#include "catalog_data/profile_systems.h"
#include "core/text.h"

#include <QHash>

#include <algorithm>
#include <tuple>

using namespace Qt::StringLiterals;

QList<QJsonObject> withProductionEntries(QList<QJsonObject> catalog, const QList<QJsonObject>& entries)
{
    QHash<QString, QJsonObject> entryOf;
    for (const QJsonObject& entry : entries)
        if (const QString id = profileSystemIdOf(entry); !id.isEmpty())
            entryOf.insert(id, entry);
    for (QJsonObject& system : catalog)
        if (const auto entry = entryOf.constFind(textOf(system, u"id")); entry != entryOf.cend())
            system.insert("production_entry"_L1, *entry);
    return sortProductionProfileSystems(catalog);
}

QList<QJsonObject> sortProductionProfileSystems(QList<QJsonObject> systems)
{
    const auto place = [](const QJsonObject& system) {
        return std::tuple(!isActiveSystem(system), textOf(system, u"brand").toLower(),
            textOf(system, u"series").toLower(), textOf(system, u"id"));
    };
    std::ranges::sort(systems, {}, place);
    return systems;
}

QJsonObject productionEntryOf(const QJsonObject& system)
{
    return objectOf(system, u"production_entry");
}

bool isEnabledInProduction(const QJsonObject& system)
{
    return isTrue(productionEntryOf(system), u"is_enabled");
}

bool isProductionDefault(const QJsonObject& system)
{
    return isTrue(productionEntryOf(system), u"is_default");
}

bool isActiveSystem(const QJsonObject& system)
{
    return boolOf(system, u"is_active", true);
}

bool isWindowSystem(const QJsonObject& system)
{
    return textOf(system, u"system_type") == "window"_L1;
}

QString systemTypeLabel(const QJsonObject& system)
{
    return textOf(system, u"system_type") == "door"_L1 ? u"Дверь"_s : u"Окно"_s;
}

QString grooveAxisLabel(const QJsonObject& system)
{
    const auto axis = parseLooseInt(firstOf(system, {"hardware_groove_axis_mm"_L1, "hardwareGrooveAxisMm"_L1}));
    return axis == 9 || axis == 13 ? u"Паз %1 мм"_s.arg(*axis) : QString();
}

QString sealThicknessLabel(const QJsonObject& system)
{
    const auto thickness =
        parseNumericText(firstOf(system, {"profile_strike_seal_thickness_mm"_L1, "profileStrikeSealThicknessMm"_L1}));
    constexpr int mostDecimals = 6;
    return thickness.value_or(0) > 0 ? u"Уплотнение %1 мм"_s.arg(formatNumber(*thickness, 0, mostDecimals)) : QString();
}
