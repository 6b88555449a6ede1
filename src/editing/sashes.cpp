#include "editing/sashes.h"

#include "construction/geometry/pane_layout.h"
#include "construction/position_body.h"
#include "construction/settled_construction.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

struct SashPlace {
    int leafIndex = 0;
    QString label;
    bool isShtulpHalf = false;
};

void addSashPlaces(
    const SectionNode& node, const QHash<QString, QString>& numbers, int& leafCount, QList<SashPlace>& places)
{
    for (const SectionNode& child : node.children)
        addSashPlaces(child, numbers, leafCount, places);
    if (!isLeaf(node))
        return;
    const int leafIndex = leafCount++;
    const QString number = numbers.value(node.paneId, QString::number(places.size() + 1));
    if (traitsOf(node.openingType).isPair())
        places += {{leafIndex, number + u".1"_s, true}, {leafIndex, number + u".2"_s, true}};
    else
        places += QList<SashPlace>(sashEntriesOf(node), {leafIndex, number});
}

QList<SashPlace> sashPlaces(const SectionNode& root)
{
    QList<SashPlace> places;
    int leafCount = 0;
    addSashPlaces(root, paneNumbering(root), leafCount, places);
    return places;
}

} // namespace

HardwareSelectionMode hardwareSelectionMode(const Construction& construction, bool isDeferred)
{
    if (isDoorConstruction(construction))
        return HardwareSelectionMode::deferSelection;
    if (construction.hardwareApplicability == ConfigApplicability::notApplicable)
        return HardwareSelectionMode::withoutHardware;
    return construction.hardwareSelection || !isDeferred ? HardwareSelectionMode::accado
                                                         : HardwareSelectionMode::deferSelection;
}

HardwareSelectionMode hardwareSelectionMode(const PositionFacts& facts)
{
    return hardwareSelectionMode(facts.construction(), facts.host.isHardwareDeferred);
}

QStringList sashLabelsByIndex(const SectionNode& root)
{
    QStringList labels;
    for (const SashPlace& place : sashPlaces(root))
        labels.append(place.label);
    return labels;
}

QList<QJsonObject> sashDescriptors(const Construction& construction, const PreviewAnswers& answers)
{
    const QList<SashPlace> places = sashPlaces(construction.rootSection);
    QList<QJsonObject> sashes = objectsOf(buildSashList(construction.rootSection));
    for (int index = 0; index < sashes.size(); ++index) {
        QJsonObject& sash = sashes[index];
        QJsonObject known;
        if (answers.applicability.knowsSizes() && !places[index].isShtulpHalf) // it measures that leaf as a whole
            known = findApplicabilityCandidate(
                answers.applicability.value, places[index].leafIndex, textOf(sash, u"opening_type"));
        if (known.isEmpty() && answers.hardware.knowsSizes())
            known = previewSashAt(answers.hardware.value, index);
        for (const QString& size : {u"klg_mm"_s, u"kly_mm"_s})
            if (const QJsonValue value = known.value(size); !value.isUndefined() && !value.isNull())
                sash.insert(size, value);
    }
    return sashes;
}

HardwareOffer hardwareOfferOf(const PositionFacts& facts)
{
    const ProductionRules& rules = facts.production.rules.shown();
    return {.handleModes = rules.handleModes,
        .hingeCoverFinishes = rules.hingeCoverFinishes,
        .systems = facts.production.hardwareSystems.shown(),
        .areDefaultsWanted = takesHardwareDefaults(facts.opened ? &*facts.opened : nullptr),
        .sashes = sashDescriptors(facts.construction(), facts.answers)};
}

QJsonObject currentOpeningApplicability(const PositionFacts& facts)
{
    const PreviewAnswer& answer = facts.answers.applicability;
    const bool holdsMeanwhile = answer.isForTheseSashes && answer.isLoading;
    return answer.isCurrent || holdsMeanwhile ? answer.value : QJsonObject();
}

QJsonObject findApplicabilityCandidate(const QJsonObject& applicability, int leafIndex, const QString& openingType)
{
    for (const QJsonObject& section : objectsOf(listOf(applicability, u"sections"))) {
        if (parseInteger(section.value("leaf_index"_L1)) != leafIndex)
            continue;
        for (const QJsonObject& candidate : objectsOf(listOf(section, u"candidates")))
            if (textOf(candidate, u"opening_type") == openingType)
                return candidate;
    }
    return {};
}

QJsonObject previewSashAt(const QJsonObject& hardware, int sashIndex)
{
    const QJsonArray sashes = listOf(hardware, u"sashes");
    for (const QJsonObject& sash : objectsOf(sashes))
        if (parseInteger(sash.value("sash_index"_L1)) == sashIndex)
            return sash;
    // Answers without indexes are in order. One with indexes may leave fixed panes out: its places mean nothing.
    const QJsonObject atPlace = sashes.at(sashIndex).toObject();
    return parseInteger(atPlace.value("sash_index"_L1)) ? QJsonObject() : atPlace;
}
