#include "construction/section_node.h"
#include "core/merged_changes.h"
#include "core/numbers.h"
#include "core/strict_json.h"

#include <QSet>

#include <cmath>
#include <type_traits>

using namespace Qt::StringLiterals;

namespace {

// A damaged tree must exhaust neither the stack nor the memory. Real ones have a few dozen nodes in a few levels.
constexpr int deepestLevel = 100;
constexpr int mostNodes = 50'000;

int nodeCountOf(const InnerLayoutNode& node)
{
    int count = 1;
    for (const InnerLayoutNode& child : node.children)
        count += nodeCountOf(child);
    return count;
}

QString readNodeId(const QJsonObject& json)
{
    return strictText(json.value(u"paneId"), strictText(json.value(u"id")));
}

std::optional<SplitDirection> readDirection(const QJsonObject& json)
{
    const QJsonValue value = json.value(u"splitDirection");
    const auto direction = splitDirectionNamed(value.toString());
    if (!direction && !value.isNull() && !value.isUndefined())
        throw FormatError(u"Неизвестное направление деления «%1»"_s.arg(textOf(value)));
    return direction;
}

QList<double> readRatios(const QJsonValue& value)
{
    const QJsonArray list = strictList(value);
    QList<double> ratios;
    ratios.reserve(list.size());
    for (const QJsonValue& entry : list) {
        const auto ratio = strictNumber(entry);
        if (!ratio)
            throw FormatError(u"В списке делений пропущено число"_s);
        ratios.append(*ratio);
    }
    return ratios;
}

// Of the half of a shtulp leaf. What is read here must also fit into the sash as which the half is written.
QList<double> readHalfRatios(const QJsonObject& json, QStringView key)
{
    const QList<double> ratios = readRatios(json.value(key));
    if (ratios.size() >= mostCellsOfSash)
        throw FormatError(u"Створка разделена на слишком много ячеек"_s);
    return ratios;
}

QList<int> readCutAdjustments(const QJsonValue& value)
{
    QList<int> adjustments;
    for (const QJsonValue& entry : strictList(value)) {
        const double number = entry.toDouble();
        adjustments.append(number == std::floor(number) ? wholeNumber(number) : 0);
    }
    return adjustments;
}

OpeningType readOpening(const QJsonObject& json)
{
    const QString name = json.value(u"openingType").toString();
    const bool isSplit =
        !strictList(json.value(u"children")).isEmpty(); // which doesn't open, whatever is written there
    return openingTypeNamed(name).value_or(name.isEmpty() || isSplit ? OpeningType::fixed : OpeningType::unknown);
}

class TreeReader {
public:
    SectionNode readSection(const QJsonObject& json, int level);

private:
    SectionNode readPlainSection(const QJsonObject& json, int level);
    SectionNode readUnknownOpening(const QJsonObject& json, int level);
    SectionNode readShtulpPair(const QJsonObject& json, int level);
    InnerLayoutNode readInnerLayout(const QJsonObject& json, int level);

    template <typename Node>
    std::vector<Node> readChildren(
        const QJsonObject& json, int level, Node (TreeReader::*read)(const QJsonObject&, int));

    int nodeCount_ = 0;
};

template <typename Node>
std::vector<Node> TreeReader::readChildren(
    const QJsonObject& json, int level, Node (TreeReader::*read)(const QJsonObject&, int))
{
    const QJsonArray list = strictList(json.value(u"children"));
    nodeCount_ += int(std::min<qsizetype>(list.size(), mostNodes));
    if (nodeCount_ > mostNodes || (!list.isEmpty() && level >= deepestLevel))
        throw FormatError(u"Конструкция разделена на слишком много частей"_s);
    std::vector<Node> children;
    children.reserve(std::size_t(list.size()));
    for (const QJsonValue& entry : list) {
        if (!entry.isObject())
            throw FormatError(u"Часть конструкции записана неверно"_s);
        children.push_back((this->*read)(entry.toObject(), level + 1));
    }
    return children;
}

InnerLayoutNode TreeReader::readInnerLayout(const QJsonObject& json, int level)
{
    return {
        .paneId = readNodeId(json),
        .splitDirection = readDirection(json),
        .splitRatios = readRatios(json.value(u"splitRatios")),
        .children = readChildren(json, level, &TreeReader::readInnerLayout),
    };
}

SectionNode TreeReader::readSection(const QJsonObject& json, int level)
{
    if (json.value(u"pairMode") == "shtulp"_L1)
        return readShtulpPair(json, level);
    return readOpening(json) == OpeningType::unknown ? readUnknownOpening(json, level) : readPlainSection(json, level);
}

// Whatever else is new in it must not cost the rest of the window.
SectionNode TreeReader::readUnknownOpening(const QJsonObject& json, int level)
{
    SectionNode leaf;
    try {
        leaf = readPlainSection(json, level);
    } catch (const FormatError&) {
        leaf = {.paneId = json.value(u"paneId").toString(), .openingType = OpeningType::unknown};
    }
    leaf.stored.section = json;
    return leaf;
}

SectionNode TreeReader::readPlainSection(const QJsonObject& json, int level)
{
    const QString usage = strictText(json.value(u"profileUsage"));
    const bool isDoor = usage == "office_door"_L1 || usage == "officeDoor"_L1;
    const QJsonValue innerLayout = json.value(u"innerLayout");
    SectionNode node = initSectionNode({
        .paneId = readNodeId(json),
        .splitDirection = readDirection(json),
        .splitRatios = readRatios(json.value(u"splitRatios")),
        .mullionCutLengthAdjustmentsMm = readCutAdjustments(json.value(u"mullionCutLengthAdjustmentsMm")),
        .children = readChildren(json, level, &TreeReader::readSection),
        .openingType = readOpening(json),
        .profileUsage = isDoor ? SectionProfileUsage::officeDoor : SectionProfileUsage::window,
        .hasMosquitoNet = strictBool(json.value(u"hasMosquitoNet"), false),
        .handleSide = strictText(json.value(u"hingeSide"), u"left"_s),
        .innerLayout =
            innerLayout.isObject() ? std::optional(readInnerLayout(innerLayout.toObject(), level + 1)) : std::nullopt,
        .innerSplitDirection = strictText(json.value(u"innerSplitDirection")),
        .innerSplitRatios = readRatios(json.value(u"innerSplitRatios")),
        .innerHorizontalSplitRatios = readRatios(json.value(u"innerHorizontalSplitRatios")),
        .innerVerticalSplitRatios = readRatios(json.value(u"innerVerticalSplitRatios")),
        .innerDimMode = strictText(json.value(u"innerDimMode"), u"frame"_s),
        .shtulpRatio = strictNumber(json.value(u"shtulpRatio")).value_or(0.5),
        .shtulpLeadingSide = strictText(json.value(u"shtulpLeadingSide"), u"right"_s),
        .shtulpLeftInnerRatios = readHalfRatios(json, u"shtulpLeftInnerRatios"),
        .shtulpLeftInnerDirection = strictText(json.value(u"shtulpLeftInnerDirection")),
        .shtulpLeftInnerDimMode = strictText(json.value(u"shtulpLeftInnerDimMode"), u"frame"_s),
        .shtulpRightInnerRatios = readHalfRatios(json, u"shtulpRightInnerRatios"),
        .shtulpRightInnerDirection = strictText(json.value(u"shtulpRightInnerDirection")),
        .shtulpRightInnerDimMode = strictText(json.value(u"shtulpRightInnerDimMode"), u"frame"_s),
    });
    if (!innerLayout.isObject() && node.innerLayout)
        nodeCount_ += nodeCountOf(*node.innerLayout);
    return node;
}

// A stored pair is a split into two leaves; here it is one leaf. What a half lacks stands at the pair itself.
SectionNode TreeReader::readShtulpPair(const QJsonObject& json, int level)
{
    std::vector<SectionNode> halves = readChildren(json, level, &TreeReader::readSection);
    const auto takeHalf = [&](std::size_t index, QStringView direction, QStringView ratios, QStringView dimMode) {
        if (index >= halves.size())
            return SectionNode{.innerSplitDirection = strictText(json.value(direction)),
                .innerSplitRatios = readHalfRatios(json, ratios),
                .innerDimMode = strictText(json.value(dimMode), u"frame"_s)};
        if (halves[index].innerSplitDirection.isEmpty())
            halves[index].innerSplitDirection = strictText(json.value(direction));
        return halves[index];
    };
    const SectionNode left =
        takeHalf(0, u"shtulpLeftInnerDirection", u"shtulpLeftInnerRatios", u"shtulpLeftInnerDimMode");
    const SectionNode right =
        takeHalf(1, u"shtulpRightInnerDirection", u"shtulpRightInnerRatios", u"shtulpRightInnerDimMode");

    QString leadingSide = json.value(u"shtulpLeadingSide").toString();
    if (leadingSide != "left"_L1 && leadingSide != "right"_L1) {
        const bool isLeft = left.openingType == OpeningType::turnTilt && right.openingType != OpeningType::turnTilt;
        leadingSide = isLeft ? u"left"_s : u"right"_s;
    }
    return {
        .paneId = readNodeId(json),
        .openingType = OpeningType::shtulp,
        .hasMosquitoNet = strictBool(json.value(u"hasMosquitoNet"), left.hasMosquitoNet),
        .handleSide = strictText(json.value(u"hingeSide"), u"left"_s),
        .shtulpRatio = json.value(u"shtulpRatio").toDouble(json.value(u"splitRatios")[0].toDouble(0.5)),
        .shtulpLeadingSide = leadingSide,
        .shtulpLeftInnerRatios = left.innerSplitRatios,
        .shtulpLeftInnerDirection = left.innerSplitDirection,
        .shtulpLeftInnerDimMode = left.innerDimMode,
        .shtulpRightInnerRatios = right.innerSplitRatios,
        .shtulpRightInnerDirection = right.innerSplitDirection,
        .shtulpRightInnerDimMode = right.innerDimMode,
    };
}

// Selections and maps name nodes by id. Other writers may have left one out or used it twice: a leaf keeps it before a
// split does, for fillings, glazing bars and sliding kits are stored under the ids of leaves. A new id follows from the
// node's place, so that the same text always gives the same tree.
class UniqueIds {
public:
    explicit UniqueIds(SectionNode& root)
    {
        collect(root);
        claimLeaves(root);
        claimOthers(root);
    }

private:
    template <typename Node> void collect(const Node& node)
    {
        stored_.insert(node.paneId);
        if constexpr (std::is_same_v<Node, SectionNode>)
            if (node.innerLayout)
                collect(*node.innerLayout);
        for (const Node& child : node.children)
            collect(child);
    }
    void claim(QString& id, QLatin1StringView prefix)
    {
        ++place_;
        if (id.isEmpty() || claimed_.contains(id)) {
            id = prefix + QString::number(place_);
            while (stored_.contains(id)) // another node's own
                id += u'+';
        }
        claimed_.insert(id);
    }
    void claimLeaves(SectionNode& node)
    {
        if (isLeaf(node))
            claim(node.paneId, "section-"_L1);
        std::ranges::for_each(node.children, [this](SectionNode& child) { claimLeaves(child); });
    }
    void claimOthers(SectionNode& node)
    {
        if (!isLeaf(node))
            claim(node.paneId, "section-"_L1);
        if (node.innerLayout)
            claimInner(*node.innerLayout);
        std::ranges::for_each(node.children, [this](SectionNode& child) { claimOthers(child); });
    }
    void claimInner(InnerLayoutNode& node)
    {
        claim(node.paneId, "inner-"_L1);
        std::ranges::for_each(node.children, [this](InnerLayoutNode& child) { claimInner(child); });
    }

    QSet<QString> stored_;
    QSet<QString> claimed_;
    int place_ = 0;
};

QJsonObject plainSectionNodeToJson(const SectionNode& node)
{
    // In the order of the object's keys, which spares it the search for their places.
    QJsonObject json{{u"children"_s, listToJson(node.children)}, {u"hasMosquitoNet"_s, node.hasMosquitoNet},
        {u"hingeSide"_s, node.handleSide}, {u"innerDimMode"_s, node.innerDimMode}};
    const InnerLayoutNode* division = isOpeningLeaf(node) ? effectiveInnerLayout(node) : nullptr; // as it is drawn
    const bool isGrid =
        division && !node.innerHorizontalSplitRatios.isEmpty() && !node.innerVerticalSplitRatios.isEmpty();
    if (isGrid)
        json.insert(u"innerHorizontalSplitRatios", listToJson(node.innerHorizontalSplitRatios));
    if (division)
        json.insert(u"innerLayout", division->toJson());
    json.insert(u"innerSplitDirection", division ? textOrNull(node.innerSplitDirection) : QJsonValue());
    json.insert(u"innerSplitRatios", division ? listToJson(node.innerSplitRatios) : QJsonArray());
    if (isGrid)
        json.insert(u"innerVerticalSplitRatios", listToJson(node.innerVerticalSplitRatios));
    if (std::ranges::any_of(node.mullionCutLengthAdjustmentsMm, [](int adjustment) { return adjustment != 0; }))
        json.insert(u"mullionCutLengthAdjustmentsMm", listToJson(node.mullionCutLengthAdjustmentsMm));
    json.insert(u"openingType", nameOf(node.openingType));
    json.insert(u"paneId", node.paneId);
    if (node.profileUsage == SectionProfileUsage::officeDoor)
        json.insert(u"profileUsage", "office_door"_L1);
    json.insert(u"shtulpLeadingSide", node.shtulpLeadingSide);
    json.insert(u"shtulpLeftInnerDimMode", node.shtulpLeftInnerDimMode);
    json.insert(u"shtulpLeftInnerDirection", textOrNull(node.shtulpLeftInnerDirection));
    json.insert(u"shtulpLeftInnerRatios", listToJson(node.shtulpLeftInnerRatios));
    json.insert(u"shtulpRatio", node.shtulpRatio);
    json.insert(u"shtulpRightInnerDimMode", node.shtulpRightInnerDimMode);
    json.insert(u"shtulpRightInnerDirection", textOrNull(node.shtulpRightInnerDirection));
    json.insert(u"shtulpRightInnerRatios", listToJson(node.shtulpRightInnerRatios));
    json.insert(u"splitDirection", node.splitDirection ? QJsonValue(nameOf(*node.splitDirection)) : QJsonValue());
    json.insert(u"splitRatios", listToJson(node.splitRatios));
    return json;
}

// The server knows a shtulp leaf as two sashes side by side, of which the leading one also tilts.
QJsonObject shtulpPairToJson(const SectionNode& leaf)
{
    const bool leftLeads = leaf.shtulpLeadingSide == "left"_L1;
    const SectionNode left = initSectionNode({
        .paneId = leaf.paneId + ":shtulp-left"_L1,
        .openingType = leftLeads ? OpeningType::turnTilt : OpeningType::turn,
        .handleSide = u"right"_s,
        .innerSplitDirection = leaf.shtulpLeftInnerDirection,
        .innerSplitRatios = leaf.shtulpLeftInnerRatios,
        .innerDimMode = leaf.shtulpLeftInnerDimMode,
    });
    const SectionNode right = initSectionNode({
        .paneId = leaf.paneId + ":shtulp-right"_L1,
        .openingType = leftLeads ? OpeningType::turn : OpeningType::turnTilt,
        .handleSide = u"left"_s,
        .innerSplitDirection = leaf.shtulpRightInnerDirection,
        .innerSplitRatios = leaf.shtulpRightInnerRatios,
        .innerDimMode = leaf.shtulpRightInnerDimMode,
    });
    return {
        {u"children"_s, QJsonArray{plainSectionNodeToJson(left), plainSectionNodeToJson(right)}},
        {u"hasMosquitoNet"_s, leaf.hasMosquitoNet},
        {u"hingeSide"_s, leaf.handleSide},
        {u"openingType"_s, "fixed"_L1},
        {u"paneId"_s, leaf.paneId},
        {u"pairMode"_s, "shtulp"_L1},
        {u"shtulpLeadingSide"_s, leftLeads ? "left"_L1 : "right"_L1},
        {u"shtulpRatio"_s, leaf.shtulpRatio},
        {u"splitDirection"_s, "vertical"_L1},
        {u"splitRatios"_s, QJsonArray{leaf.shtulpRatio}},
    };
}

QJsonObject unknownOpeningToJson(const SectionNode& leaf)
{
    const QJsonObject& stored = leaf.stored.section;
    return withChanges(
        stored, plainSectionNodeToJson(TreeReader().readSection(stored, 0)), plainSectionNodeToJson(leaf));
}

} // namespace

SectionNode SectionNode::fromJson(const QJsonObject& json)
{
    SectionNode root = TreeReader().readSection(json, 0);
    const UniqueIds made(root);
    return root;
}

QJsonObject SectionNode::toJson() const
{
    if (isLeaf(*this) && openingType == OpeningType::shtulp)
        return shtulpPairToJson(*this);
    return isLeaf(*this) && openingType == OpeningType::unknown ? unknownOpeningToJson(*this)
                                                                : plainSectionNodeToJson(*this);
}
