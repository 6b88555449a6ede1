#include "construction/position_record.h"

#include "core/codes.h"
#include "core/numbers.h"
#include "core/strict_json.h"

#include <QDebug>

using namespace Qt::StringLiterals;

namespace {

constexpr Code<OpeningType> openingTypeCodes[] = {
    {OpeningType::fixed, "fixed"_L1},
    {OpeningType::turn, "turn"_L1},
    {OpeningType::tilt, "tilt"_L1},
    {OpeningType::turnTilt, "turn_tilt"_L1},
    {OpeningType::shtulp, "shtulp"_L1},
    {OpeningType::unknown, "unknown"_L1},
};
static_assert(isComplete(openingTypeCodes));

// In the order of `sash_index`; those with the same one keep their order.
QList<QJsonObject> readSashes(const QJsonObject& record)
{
    QMap<std::pair<int, qsizetype>, QJsonObject> sashes;
    for (const QJsonValue& entry : strictList(record.value(u"sashes"))) {
        if (!entry.isObject())
            throw FormatError(u"Створка записана неверно"_s);
        const int index = wholeNumber(strictNumber(entry[u"sash_index"]).value_or(0));
        sashes.insert({index, sashes.size()}, entry.toObject());
    }
    return sashes.values();
}

// The tree that the older construction types stand for. Sashes that the record lacks open turn-tilt.
SectionNode treeOfFlatFields(const QJsonObject& record)
{
    const QList<QJsonObject> sashes = readSashes(record);
    const auto sash = [&sashes](qsizetype index) {
        const QJsonObject json = sashes.value(index);
        return SectionNode{
            .openingType = parseOpeningTypeCode(textOf(json, u"opening_type")),
            .hasMosquitoNet = strictBool(json.value(u"has_mosquito_net"), false),
            .handleSide = textOf(json, u"handle_side") == "right"_L1 ? u"right"_s : u"left"_s,
        };
    };
    const auto split = [](SplitDirection direction, const QList<double>& ratios, std::vector<SectionNode> parts) {
        return initSectionNode({.splitDirection = direction, .splitRatios = ratios, .children = std::move(parts)});
    };

    const QString type = textOr(record.value(u"construction_type"), u"single_sash"_s);
    if (type == "fixed"_L1)
        return {};
    if (type == "single_sash"_L1)
        return sash(0);
    if (type == "double_sash"_L1)
        return split(SplitDirection::vertical, {0.5}, {sash(0), sash(1)});
    if (type == "triple_sash"_L1)
        return split(SplitDirection::vertical, {0.333, 0.667}, {sash(0), sash(1), sash(2)});
    if (type == "with_transom"_L1)
        return split(SplitDirection::horizontal, {0.35}, {sash(0), SectionNode()});
    return {.openingType = OpeningType::turnTilt};
}

void collectLeaves(SectionNode& node, QList<SectionNode*>& leaves)
{
    if (isLeaf(node))
        leaves.append(&node);
    for (SectionNode& child : node.children)
        collectLeaves(child, leaves);
}

// Nobody here knows how many sashes the server counts for an unknown kind of opening: those that the others leave over.
void takeUnknownSashes(SectionNode& root, const QJsonArray& sashes)
{
    QList<SectionNode*> leaves;
    collectLeaves(root, leaves);
    const auto isUnknown = [](const SectionNode* leaf) { return leaf->openingType == OpeningType::unknown; };
    const qsizetype unknown = std::ranges::count_if(leaves, isUnknown);
    qsizetype left = sashes.size();
    for (const SectionNode* leaf : std::as_const(leaves))
        left -= isUnknown(leaf) ? 0 : sashEntriesOf(*leaf);
    if (unknown == 0 || left <= 0 || left % unknown != 0)
        return;
    qsizetype at = 0;
    for (SectionNode* leaf : std::as_const(leaves)) {
        const qsizetype entries = isUnknown(leaf) ? left / unknown : sashEntriesOf(*leaf);
        for (qsizetype i = 0; isUnknown(leaf) && i < entries; ++i)
            leaf->stored.sashes.append(sashes[at + i]);
        at += entries;
    }
}

Construction constructionOfFlatFields(const QJsonObject& record)
{
    return {
        .width = strictNumber(record.value(u"width_mm")).value_or(1300),
        .height = strictNumber(record.value(u"height_mm")).value_or(1400),
        .rootSection = treeOfFlatFields(record),
    };
}

} // namespace

std::optional<Construction> storedConstruction(const QJsonObject& record)
{
    const QJsonValue configuration = record.value(u"configuration");
    if (!configuration.isObject())
        return std::nullopt;
    try {
        return Construction::fromJson(configuration.toObject());
    } catch (const FormatError&) {
        qDebug("[constructor] configuration restore failed error_type=FormatError; using fallback");
        return std::nullopt;
    }
}

Construction constructionFromPositionRecord(const QJsonObject& record)
{
    const std::optional<Construction> stored = storedConstruction(record);
    Construction construction = stored ? *stored : constructionOfFlatFields(record);
    takeUnknownSashes(construction.rootSection, listOf(record, u"sashes"));
    construction.lamination = laminationColorOfRecord(textOf(record, u"lamination"));
    construction.laminationType = laminationTypeNamed(textOf(record, u"lamination_type"));
    return construction;
}

QJsonObject positionPayloadWithConstruction(const QJsonObject& record, const Construction& construction)
{
    QJsonObject payload{
        {u"configuration"_s, construction.toJson()},
        {u"construction_type"_s, "fixed"_L1},
        {u"lamination"_s, "none"_L1},
        {u"lamination_type"_s, "none"_L1},
        {u"product_type"_s, productTypeCode(construction)},
        {u"quantity"_s, 1},
        {u"sashes"_s, strictList(record.value(u"sashes"))},
        {u"extras"_s, strictList(record.value(u"extras"))},
    };
    for (const QStringView key : std::initializer_list<QStringView>{u"width_mm", u"height_mm", u"construction_type",
             u"profile_system_id", u"glass_type_id", u"lamination", u"lamination_type", u"quantity",
             u"constructor_preview_data_url", u"notes"})
        if (const QJsonValue value = record.value(key); !value.isNull() && !value.isUndefined())
            payload.insert(key, value);
    return payload;
}

std::optional<OpeningType> knownOpeningType(QStringView code)
{
    return memberOf(openingTypeCodes, code);
}

OpeningType parseOpeningTypeCode(QStringView code)
{
    return knownOpeningType(code).value_or(OpeningType::turnTilt);
}

QString openingTypeCode(OpeningType type)
{
    return codeOf(openingTypeCodes, type);
}
