#include "construction/profiles/additional_profiles.h"

#include "core/codes.h"
#include "core/numbers.h"
#include "core/strict_json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr qsizetype mostPerSide = 5;

constexpr Code<AdditionalProfileSide> sides[] = {
    {AdditionalProfileSide::top, "top"_L1},
    {AdditionalProfileSide::right, "right"_L1},
    {AdditionalProfileSide::bottom, "bottom"_L1},
    {AdditionalProfileSide::left, "left"_L1},
};
static_assert(isComplete(sides));

constexpr Code<AdditionalProfileFinishMode> finishModes[] = {
    {AdditionalProfileFinishMode::white, "white"_L1},
    {AdditionalProfileFinishMode::matchingFrame, "matching_frame"_L1},
};
static_assert(isComplete(finishModes));

constexpr Code<AdditionalProfileCornerJointPolicy> policies[] = {
    {AdditionalProfileCornerJointPolicy::none, "none"_L1},
    {AdditionalProfileCornerJointPolicy::horizontalExtends, "horizontal_extends"_L1},
    {AdditionalProfileCornerJointPolicy::verticalExtends, "vertical_extends"_L1},
};
static_assert(isComplete(policies));

// Ordered by sequence; those with the same one keep their order.
QList<AdditionalProfileItem> itemsOnSide(const QList<AdditionalProfileItem>& items, AdditionalProfileSide side)
{
    QList<AdditionalProfileItem> stack;
    for (const AdditionalProfileItem& item : items) {
        if (item.side != side)
            continue;
        stack.insert(std::ranges::upper_bound(stack, item.sequence, {}, &AdditionalProfileItem::sequence), item);
        if (stack.size() > mostPerSide)
            stack.removeLast();
    }
    return stack;
}

// Nothing for an entry without a side, an element or a width.
std::optional<AdditionalProfileItem> readItem(const QJsonObject& json)
{
    const auto side = memberOf(sides, textOf(json, u"side"));
    const QString elementId = trimmedTextOf(json, u"elementId");
    const double widthMm = strictNumber(json.value(u"widthMmSnapshot")).value_or(0);
    if (!side || elementId.isEmpty() || widthMm <= 0)
        return std::nullopt;
    return AdditionalProfileItem{
        .side = *side,
        .sequence = std::max(wholeNumber(strictNumber(json.value(u"sequence")).value_or(0)), 0),
        .elementId = elementId,
        .profileSystemIdSnapshot = textOf(json, u"profileSystemIdSnapshot"),
        .articleSnapshot = textOf(json, u"articleSnapshot"),
        .supplierArticleSnapshot = textOf(json, u"supplierArticleSnapshot"),
        .nameSnapshot = trimmedOrNull(json, u"nameSnapshot").value_or(elementId),
        .widthMmSnapshot = widthMm,
        .finishMode = memberOf(finishModes, textOf(json, u"finishMode")).value_or(AdditionalProfileFinishMode::white),
        .useReinforcement = isTrue(json, u"useReinforcement"),
        .reinforcementElementId = textOf(json, u"reinforcementElementId"),
        .reinforcementArticleSnapshot = textOf(json, u"reinforcementArticleSnapshot"),
        .reinforcementNameSnapshot = textOf(json, u"reinforcementNameSnapshot"),
    };
}

QList<AdditionalProfileItem> readItems(const QJsonArray& list)
{
    QList<AdditionalProfileItem> items;
    for (const QJsonValue& entry : list)
        if (const auto item = readItem(entry.toObject()))
            items.append(*item);
    return items;
}

} // namespace

QJsonObject AdditionalProfileItem::toJson() const
{
    QJsonObject json{
        {u"elementId"_s, elementId},
        {u"finishMode"_s, codeOf(finishModes, finishMode)},
        {u"nameSnapshot"_s, nameSnapshot},
        {u"sequence"_s, sequence},
        {u"side"_s, codeOf(sides, side)},
        {u"useReinforcement"_s, useReinforcement},
        {u"widthMmSnapshot"_s, widthMmSnapshot},
    };
    insertIfSet(json, u"profileSystemIdSnapshot", profileSystemIdSnapshot);
    insertIfSet(json, u"articleSnapshot", articleSnapshot);
    insertIfSet(json, u"supplierArticleSnapshot", supplierArticleSnapshot);
    if (useReinforcement) {
        insertIfSet(json, u"reinforcementElementId", reinforcementElementId);
        insertIfSet(json, u"reinforcementArticleSnapshot", reinforcementArticleSnapshot);
        insertIfSet(json, u"reinforcementNameSnapshot", reinforcementNameSnapshot);
    }
    return json;
}

CornerJoints CornerJoints::fromJson(const QJsonObject& json)
{
    const auto policyOf = [&json](QStringView corner) {
        return memberOf(policies, textOf(json, corner)).value_or(AdditionalProfileCornerJointPolicy::none);
    };
    return {policyOf(u"topLeft"), policyOf(u"topRight"), policyOf(u"bottomLeft"), policyOf(u"bottomRight")};
}

QJsonObject CornerJoints::toJson() const
{
    return {
        {u"bottomLeft"_s, codeOf(policies, bottomLeft)},
        {u"bottomRight"_s, codeOf(policies, bottomRight)},
        {u"topLeft"_s, codeOf(policies, topLeft)},
        {u"topRight"_s, codeOf(policies, topRight)},
    };
}

AdditionalProfiles AdditionalProfiles::fromJson(const QJsonObject& json)
{
    return {
        .schemaVersion = wholeNumber(strictNumber(json.value(u"schemaVersion")).value_or(1)),
        .items = normalizeAdditionalProfiles(readItems(listOf(json, u"items"))),
        .cornerJoints = CornerJoints::fromJson(objectOf(json, u"cornerJoints")),
    };
}

QJsonObject AdditionalProfiles::toJson() const
{
    return {
        {u"cornerJoints"_s, cornerJoints.toJson()},
        {u"items"_s, listToJson(items)},
        {u"schemaVersion"_s, schemaVersion},
    };
}

QList<AdditionalProfileItem> normalizeAdditionalProfiles(const QList<AdditionalProfileItem>& items)
{
    QList<AdditionalProfileItem> normalized;
    for (const auto& side : sides) {
        int sequence = 0;
        for (AdditionalProfileItem& item : itemsOnSide(items, side.member)) {
            item.sequence = sequence++;
            normalized.append(item);
        }
    }
    return normalized;
}

QList<AdditionalProfileItem> additionalProfilesOnSide(const AdditionalProfiles& profiles, AdditionalProfileSide side)
{
    return itemsOnSide(profiles.items, side);
}

double additionalProfilesWidthOnSide(const AdditionalProfiles& profiles, AdditionalProfileSide side)
{
    double widthMm = 0;
    for (const AdditionalProfileItem& item : profiles.items)
        if (item.side == side)
            widthMm += item.widthMmSnapshot;
    return widthMm;
}
