#include "construction/position_body.h"

#include "construction/position_draft.h"
#include "construction/position_record.h"
#include "construction/server_keys.h"
#include "core/json.h"
#include "core/numbers.h"

using namespace Qt::StringLiterals;

namespace {

struct SashCount {
    int sashes = 0;
    bool hasTransom = false;
};

void countSashes(const SectionNode& node, SashCount& count)
{
    if (isLeaf(node)) {
        count.sashes += traitsOf(node.openingType).sashCount;
        return;
    }
    count.hasTransom |= node.splitDirection == SplitDirection::horizontal;
    for (const SectionNode& child : node.children)
        countSashes(child, count);
}

void addSashes(const SectionNode& node, QJsonArray& sashes)
{
    const auto add = [&](const QString& type, bool hasNet, const QString& handleSide) {
        sashes.append(QJsonObject{{u"sash_index"_s, sashes.size()}, {u"opening_type"_s, type},
            {u"has_mosquito_net"_s, hasNet}, {u"handle_side"_s, handleSide}});
    };
    if (!isLeaf(node)) {
        for (const SectionNode& child : node.children)
            addSashes(child, sashes);
    } else if (node.openingType == OpeningType::shtulp) { // the half that leads opens and tilts, the other one turns
        const bool leadsLeft = node.shtulpLeadingSide == "left"_L1;
        add(leadsLeft ? u"turn_tilt"_s : u"turn"_s, leadsLeft && node.hasMosquitoNet, u"right"_s);
        add(leadsLeft ? u"turn"_s : u"turn_tilt"_s, !leadsLeft && node.hasMosquitoNet, u"left"_s);
    } else {
        add(openingTypeCode(node.openingType), node.hasMosquitoNet, node.handleSide);
    }
}

// As the constructor showed it when it was opened; nothing for a new position.
std::optional<Construction> openedConstruction(const QJsonObject& storedItem)
{
    if (storedItem.isEmpty())
        return std::nullopt;
    try {
        return draftOfPosition(storedItem).construction();
    } catch (const FormatError&) {
        return std::nullopt;
    }
}

// The stored configuration with what differs in the construction. All else stays to the letter, also inside of its
// members: newer clients may know more than this one, and what nobody touched is saved as it was.
QJsonObject configurationOf(
    const QJsonObject& storedItem, const std::optional<Construction>& opened, const Construction& construction)
{
    const QJsonObject now = construction.toJson(false);
    if (!opened || !storedConstruction(storedItem))
        return now;
    const QJsonObject before = opened->toJson(false);
    QJsonObject configuration = withoutServerKeys(objectOf(storedItem, u"configuration"));
    for (const QString& key : before.keys())
        if (!now.contains(key))
            configuration.remove(key);
    for (auto member = now.begin(); member != now.end(); ++member)
        if (before.value(member.key()) != *member)
            configuration.insert(member.key(), *member);
    return configuration;
}

// What sums the construction up in words of the server.
QJsonObject codesOf(const Construction& construction)
{
    return {
        {u"product_type"_s, productTypeCode(construction)},
        {u"construction_type"_s, constructionTypeCode(construction)},
        {u"lamination"_s, recordCodeOf(construction.lamination)},
        {u"lamination_type"_s, nameOf(construction.laminationType)},
    };
}

} // namespace

QString constructionTypeCode(const Construction& construction)
{
    SashCount count;
    countSashes(construction.rootSection, count);
    if (count.hasTransom || count.sashes > 3)
        return u"with_transom"_s;
    return QStringList{u"fixed"_s, u"single_sash"_s, u"double_sash"_s, u"triple_sash"_s}[count.sashes];
}

QJsonArray buildSashList(const SectionNode& root)
{
    QJsonArray sashes;
    addSashes(root, sashes);
    return sashes;
}

QJsonObject positionBody(const QJsonObject& storedItem, const Construction& construction)
{
    const std::optional<Construction> opened = openedConstruction(storedItem);
    QJsonObject body{
        {u"width_mm"_s, wholeNumber(construction.width)},
        {u"height_mm"_s, wholeNumber(construction.height)},
        {u"quantity"_s, std::max(1, integerOf(storedItem, u"quantity", 1))},
        {u"sashes"_s, buildSashList(construction.rootSection)},
        {u"extras"_s, listOf(storedItem, u"extras")},
        {u"configuration"_s, configurationOf(storedItem, opened, construction)},
    };
    const bool isColorKept = opened && opened->profileFinish == construction.profileFinish;
    const QJsonObject codes = codesOf(construction), codesBefore = isColorKept ? codesOf(*opened) : QJsonObject();
    for (auto code = codes.begin(); code != codes.end(); ++code) {
        const QString stored = textOf(storedItem, code.key()); // perhaps one that this client doesn't know
        const bool isKept = !stored.isEmpty() && codesBefore.value(code.key()) == *code;
        body.insert(code.key(), isKept ? QJsonValue(stored) : *code);
    }
    if (construction.profileSnapshot)
        insertIfSet(body, u"profile_system_id", construction.profileSnapshot->id);
    if (construction.glassSnapshot)
        insertIfSet(body, u"glass_type_id", construction.glassSnapshot->id);
    else if (!textOf(storedItem, u"glass_type_id").isEmpty())
        body.insert("glass_type_id"_L1, QJsonValue()); // left out, the former filling would come back
    return body;
}
