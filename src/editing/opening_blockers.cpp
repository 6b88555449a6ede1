#include "editing/opening_blockers.h"

#include "construction/geometry/pane_layout.h"
#include "construction/opening_words.h"
#include "construction/position_record.h"
#include "core/json.h"
#include "editing/sashes.h"

using namespace Qt::StringLiterals;

namespace {

QString firstBlockerMessage(const QJsonObject& json)
{
    for (const QJsonObject& blocker : objectsOf(listOf(json, u"blockers")))
        if (const QString message = trimmedTextOf(blocker, u"message"); !message.isEmpty())
            return message;
    return {};
}

// Why the chosen system refuses, else why any does.
QString blockedSystemMessage(const QJsonObject& candidate, const QString& systemCode)
{
    const QList<QJsonObject> systems = objectsOf(listOf(candidate, u"blocked_systems"));
    for (const QJsonObject& system : systems)
        if (const QString message = firstBlockerMessage(system);
            !message.isEmpty() && trimmedTextOf(system, u"system_code") == systemCode)
            return message;
    for (const QJsonObject& system : systems)
        if (const QString message = firstBlockerMessage(system); !message.isEmpty())
            return message;
    return {};
}

bool isNoSupportedSystemsBlocker(const QJsonObject& blocker)
{
    return textOf(blocker, u"code") == "opening_applicability_no_supported_systems"_L1;
}

// That no system fits says less than why the chosen one does not.
QString reasonOf(const QJsonObject& candidate, const QString& systemCode)
{
    const QString own = firstBlockerMessage(candidate);
    const QString ofSystem = blockedSystemMessage(candidate, systemCode);
    const bool isOwnVague = std::ranges::all_of(objectsOf(listOf(candidate, u"blockers")), isNoSupportedSystemsBlocker);
    return own.isEmpty() || (isOwnVague && !ofSystem.isEmpty()) ? ofSystem : own;
}

struct BlockerList {
    QJsonObject applicability;
    QString systemCode;
    QHash<QString, QString> numbers; // of the panes, as the drawing shows them
    QStringList blockers = {};
    int leafCount = 0;

    void add(const SectionNode& node)
    {
        for (const SectionNode& child : node.children)
            add(child);
        if (isLeaf(node))
            addLeaf(node, leafCount++);
    }

    void addLeaf(const SectionNode& leaf, int index)
    {
        if (traitsOf(leaf.openingType).sashCount != 1 || leaf.openingType == OpeningType::unknown)
            return;
        const QJsonObject candidate =
            findApplicabilityCandidate(applicability, index, openingTypeCode(leaf.openingType));
        if (textOf(candidate, u"status") != "blocked"_L1
            || !objectsOf(listOf(candidate, u"supported_systems")).isEmpty())
            return;
        const auto width = parseInteger(candidate.value("klg_mm"_L1));
        const auto height = parseInteger(candidate.value("kly_mm"_L1));
        const QString size = width && height ? u" (фальц %1 × %2 мм)"_s.arg(*width).arg(*height) : QString();
        const QString reason = reasonOf(candidate, systemCode);
        blockers.append(u"Секция "_s + numbers.value(leaf.paneId) + u": нет подходящей фурнитуры для "_s
            + wordsOf(leaf.openingType).ofSash.toString() + u" створки"_s + size + u'.'
            + (reason.isEmpty() ? QString() : u' ' + reason));
    }
};

} // namespace

QStringList openingApplicabilityBlockers(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    if (isDoorConstruction(construction))
        return {};
    BlockerList list{.applicability = currentOpeningApplicability(facts),
        .systemCode = construction.hardwareSelection.value_or(HardwareSelection()).systemCode,
        .numbers = paneNumbering(construction.rootSection)};
    list.add(construction.rootSection);
    return list.blockers;
}
