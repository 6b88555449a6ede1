/*
 * Reports which hardware systems of a production can take each leaf of a construction as turn,
 * tilt or turn-tilt, and whether a Patio kit fits. openingApplicability gathers the system codes
 * once and runs them for each leaf through candidate, which sorts them by the answer of
 * sashRefusal. The opening a sash has now plays no part: its rebate size alone is tried.
 */
#include "construction/hardware/hardware_rules.h"
#include "construction/hardware/patio.h"
#include "demo/checks/checks.h"

using namespace Qt::StringLiterals;

namespace {

QJsonObject blocker(const QString& code, const QString& message)
{
    return {{u"code"_s, code}, {u"message"_s, message}};
}

QJsonObject candidate(const QStringList& systemCodes, const QString& opening, const DemoSash& sash)
{
    QJsonArray supported;
    QJsonArray refused;
    for (const QString& code : systemCodes) {
        const QString reason = sashRefusal(code, opening, sash.klgMm, sash.klyMm);
        if (reason.isEmpty())
            supported.append(QJsonObject{{u"system_code"_s, code}});
        else
            refused.append(QJsonObject{
                {u"system_code"_s, code}, {u"blockers"_s, QJsonArray{blocker(u"sash_size_unsupported"_s, reason)}}});
    }
    // A production without systems is blocked too: with nothing to try, both arrays stay empty.
    const bool isBlocked = supported.isEmpty();
    return {{u"opening_type"_s, opening}, {u"klg_mm"_s, sash.klgMm}, {u"kly_mm"_s, sash.klyMm},
        {u"status"_s, isBlocked ? u"blocked"_s : u"available"_s}, {u"supported_systems"_s, supported},
        {u"blocked_systems"_s, refused},
        {u"blockers"_s,
            isBlocked ? QJsonArray{blocker(
                u"opening_applicability_no_supported_systems"_s, u"Ни одна система производства не подходит"_s)}
                      : QJsonArray()}};
}

// The sliding kit hangs on a sash of 70 mm and more.
QJsonValue patioSlide(const Construction& construction)
{
    const auto patio = detectPatioCandidate(construction);
    // Null says there is no pane for a kit, while a refused profile gives an object with available
    // false and a blocker.
    if (!patio)
        return QJsonValue::Null;
    const QString system = construction.profileSnapshot ? construction.profileSnapshot->id : QString();
    const bool isAvailable = system != "system-60"_L1 && system != "system-64"_L1;
    return QJsonObject{{u"available"_s, isAvailable}, {u"target_pane_id"_s, patio->targetPaneId},
        {u"geometry_key"_s, patio->geometryKey},
        {u"blockers"_s,
            isAvailable ? QJsonArray()
                        : QJsonArray{blocker(
                            u"patio_profile_unsupported"_s, u"Комплект Patio ставится на профиль от 70 мм."_s)}}};
}

} // namespace

QJsonObject openingApplicability(
    const DemoCatalogs& catalogs, const QString& productionId, const Construction& construction)
{
    QStringList systemCodes;
    for (const QJsonObject& entry : applicableHardwareSystems(hardwareOf(catalogs, productionId)))
        systemCodes.append(textOf(unwrapHardwareSystem(entry), u"system_code"));
    QJsonArray sections;
    for (const DemoSash& sash : demoSashes(construction)) {
        // Comparing with the last section is enough, as demoSashes adds the sashes of one leaf in
        // a row. The first of them stands for the leaf.
        if (!sections.isEmpty() && sections.last()["leaf_index"_L1].toInt() == sash.leafIndex)
            continue; // the other half of a shtulp leaf
        QJsonArray candidates;
        // sashRefusal has separate limits for tilt alone. With futuruss-v1 a sash of 1500 by 1100
        // mm is too wide to turn (1300) but may tilt (2000 by 1200).
        for (const QString& opening : {u"turn"_s, u"tilt"_s, u"turn_tilt"_s})
            candidates.append(candidate(systemCodes, opening, sash));
        sections.append(QJsonObject{{u"leaf_index"_s, sash.leafIndex}, {u"candidates"_s, candidates}});
    }
    return {{u"sections"_s, sections}, {u"patio_slide"_s, patioSlide(construction)}};
}
