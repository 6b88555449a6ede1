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

QString inServerSpelling(const QString& name) // "lift_slide" of "liftSlide"
{
    QString spelling;
    for (const QChar letter : name)
        spelling += letter.isUpper() ? u'_' + QString(letter.toLower()) : QString(letter);
    return spelling;
}

// As they came. One that was read back from its text alone has none: those of the opened position are its own.
QJsonArray unknownSashesOf(const SectionNode& leaf, const SectionNode* opened)
{
    const SectionNode* before = opened ? findNode(*opened, leaf.paneId) : nullptr;
    const QJsonArray& known = leaf.stored.sashes.isEmpty() && before ? before->stored.sashes : leaf.stored.sashes;
    const QString code = inServerSpelling(textOf(leaf.stored.section, u"openingType"));
    return known.isEmpty() ? QJsonArray{QJsonObject{{u"opening_type"_s, code}}} : known;
}

void addSashes(const SectionNode& node, const SectionNode* opened, QJsonArray& sashes)
{
    const auto add = [&](const QString& type, bool hasNet, const QString& handleSide) {
        sashes.append(QJsonObject{{u"sash_index"_s, sashes.size()}, {u"opening_type"_s, type},
            {u"has_mosquito_net"_s, hasNet}, {u"handle_side"_s, handleSide}});
    };
    if (!isLeaf(node)) {
        for (const SectionNode& child : node.children)
            addSashes(child, opened, sashes);
    } else if (node.openingType == OpeningType::shtulp) { // the half that leads opens and tilts, the other one turns
        const bool leadsLeft = node.shtulpLeadingSide == "left"_L1;
        add(leadsLeft ? u"turn_tilt"_s : u"turn"_s, leadsLeft && node.hasMosquitoNet, u"right"_s);
        add(leadsLeft ? u"turn"_s : u"turn_tilt"_s, !leadsLeft && node.hasMosquitoNet, u"left"_s);
    } else if (node.openingType == OpeningType::unknown) {
        for (const QJsonValue& stored : unknownSashesOf(node, opened)) {
            QJsonObject sash = stored.toObject();
            sash.insert("sash_index"_L1, sashes.size());
            sashes.append(sash);
        }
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

// A construction as it is stored, with what differs between two forms of it. All else stays to the letter, in every
// part that is still the same thing: newer clients may know more of it than this one.
class StoredForm {
public:
    StoredForm(const QJsonObject& stored, const QJsonObject& before) : stored_(stored), before_(before)
    {
        collect(objectOf(stored, u"rootSection"), objectOf(before, u"rootSection"));
    }

    QJsonObject with(const QJsonObject& now) const
    {
        QJsonObject form = stored_;
        for (const QString& key : keysOf(before_, now))
            if (before_.value(key) != now.value(key))
                replace(form, key, before_.value(key), now.value(key));
        return form;
    }

private:
    struct Part {
        QJsonObject stored, before;
    };

    // By the id that it has here: other clients left it out, named it otherwise or used it twice.
    void collect(const QJsonObject& stored, const QJsonObject& before)
    {
        parts_.insert(textOf(before, u"paneId"), {stored, before});
        if (before.contains("innerLayout"_L1))
            collect(objectOf(stored, u"innerLayout"), objectOf(before, u"innerLayout"));
        const QJsonArray parts = listOf(before, u"children"), storedParts = listOf(stored, u"children");
        for (qsizetype i = 0; i < parts.size(); ++i)
            collect(storedParts.at(i).toObject(), parts[i].toObject());
    }

    static QStringList keysOf(const QJsonObject& before, const QJsonObject& now)
    {
        QStringList keys = before.keys() + now.keys();
        keys.removeDuplicates(); // twice at each level would take for ever in a deep division
        return keys;
    }

    // What is known of a glass or a profile doesn't hold for the next one in its place.
    static bool isSameThing(const QJsonObject& before, const QJsonObject& now)
    {
        static const QStringList names{u"id"_s, u"paneId"_s, u"systemCode"_s, u"kind"_s, u"code"_s};
        return std::ranges::all_of(names, [&](const QString& key) { return before.value(key) == now.value(key); })
            && listOf(before, u"children").isEmpty() == listOf(now, u"children").isEmpty();
    }

    void replace(QJsonObject& object, const QString& key, const QJsonValue& was, const QJsonValue& now) const
    {
        const QJsonValue there = object.value(key);
        object.remove(key);
        object.remove(inServerSpelling(key)); // older clients': it would be read in place of nothing
        if (key == "rootSection"_L1)
            object.insert(key, changedPart(now.toObject()));
        else if (key == "children"_L1 && now.isArray())
            object.insert(key, changedParts(now.toArray()));
        else if (now.isObject())
            object.insert(key, changed({there.toObject(), was.toObject()}, now.toObject()));
        else if (now.isArray())
            object.insert(key, changedList(there.toArray(), now.toArray()));
        else if (!now.isUndefined())
            object.insert(key, now);
    }

    // Entries have no ids: one that is still there has all that is known of it, and perhaps more.
    static QJsonArray changedList(const QJsonArray& stored, const QJsonArray& now)
    {
        const auto storedOf = [&stored](const QJsonObject& entry) {
            const QList<QJsonObject> entries = objectsOf(stored);
            const auto found = std::ranges::find_if(entries, [&entry](const QJsonObject& one) {
                return std::ranges::all_of(
                    entry.keys(), [&](const QString& key) { return one.value(key) == entry.value(key); });
            });
            return found == entries.end() ? entry : *found;
        };
        QJsonArray list;
        for (const QJsonValue& entry : now)
            list.append(entry.isObject() ? storedOf(entry.toObject()) : entry);
        return list;
    }

    // With all that is known of it: what an older client left out is told from the rest, which is another one now.
    QJsonObject changed(Part part, const QJsonObject& now) const
    {
        if (!isSameThing(part.before, now))
            part = {};
        for (const QString& key : keysOf(part.before, now))
            if (part.before.value(key) != now.value(key) || !part.stored.contains(key) || key == "children"_L1)
                replace(part.stored, key, part.before.value(key), now.value(key));
        return part.stored;
    }

    QJsonObject changedPart(const QJsonObject& now) const // it may stand in another one by now
    {
        return changed(parts_.value(textOf(now, u"paneId")), now);
    }
    QJsonArray changedParts(const QJsonArray& now) const
    {
        QJsonArray parts;
        for (const QJsonObject& part : objectsOf(now))
            parts.append(changedPart(part));
        return parts;
    }

    QJsonObject stored_, before_;
    QHash<QString, Part> parts_;
};

// An older record can say one thing in two places, or call two things by one name. Where the form that was kept would
// be read otherwise than it was drawn, all of it is written anew. `body` is all the rest.
QJsonObject configurationOf(QJsonObject body, const QJsonObject& storedItem, const std::optional<Construction>& opened,
    const Construction& construction)
{
    const QJsonObject now = construction.toJson(false);
    if (!opened || !storedConstruction(storedItem))
        return now;
    const QJsonObject kept =
        StoredForm(withoutServerKeys(objectOf(storedItem, u"configuration")), opened->toJson(false)).with(now);
    body.insert("configuration"_L1, kept);
    const std::optional<Construction> read = openedConstruction(body);
    return read && read->toJson(false) == now ? kept : now;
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
    addSashes(root, nullptr, sashes);
    return sashes;
}

QJsonObject positionBody(const QJsonObject& storedItem, const Construction& construction)
{
    const std::optional<Construction> opened = openedConstruction(storedItem);
    QJsonArray sashes;
    addSashes(construction.rootSection, opened ? &opened->rootSection : nullptr, sashes);
    QJsonObject body{
        {u"width_mm"_s, wholeNumber(construction.width)},
        {u"height_mm"_s, wholeNumber(construction.height)},
        {u"quantity"_s, std::max(1, integerOf(storedItem, u"quantity", 1))},
        {u"sashes"_s, sashes},
        {u"extras"_s, listOf(storedItem, u"extras")},
    };
    const bool isColorKept = opened && opened->profileFinish == construction.profileFinish;
    const QJsonObject codes = codesOf(construction), codesBefore = opened ? codesOf(*opened) : QJsonObject();
    for (auto code = codes.begin(); code != codes.end(); ++code) {
        const QString stored = textOf(storedItem, code.key()); // perhaps one that this client doesn't know
        const bool isOfColor = code.key().startsWith("lamination"_L1);
        const bool isKept = !stored.isEmpty() && codesBefore.value(code.key()) == *code && (isColorKept || !isOfColor);
        body.insert(code.key(), isKept ? QJsonValue(stored) : *code);
    }
    if (construction.profileSnapshot)
        insertIfSet(body, u"profile_system_id", construction.profileSnapshot->id);
    if (construction.glassSnapshot)
        insertIfSet(body, u"glass_type_id", construction.glassSnapshot->id);
    else if (!textOf(storedItem, u"glass_type_id").isEmpty())
        body.insert("glass_type_id"_L1, QJsonValue()); // left out, the former filling would come back
    body.insert("configuration"_L1, configurationOf(body, storedItem, opened, construction));
    return body;
}
