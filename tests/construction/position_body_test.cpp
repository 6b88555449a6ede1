#include "construction/position_body.h"

#include "construction/edits/divisions.h"
#include "construction/edits/mirror.h"
#include "construction/edits/opening_types.h"
#include "construction/edits/size_edits.h"
#include "construction/geometry/area_keys.h"
#include "construction/position_draft.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/server_keys.h"
#include "construction/settled_construction.h"
#include "core/json.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "tests/construction/small_production.h"

#include <gtest/gtest.h>
#include <QJsonDocument>

#include <functional>

namespace position_body_test {

using namespace Qt::StringLiterals;

namespace {

Construction inexactWindow(const SectionNode& root)
{
    return {.width = 1299.7, .height = 1400, .rootSection = root};
}

// As the server answers with it: with members of its own, and some that only a newer client knows.
QJsonObject storedItem(const Construction& construction)
{
    QJsonObject item = positionBody({}, construction);
    QJsonObject configuration = objectOf(item, u"configuration");
    configuration.insert(u"fromTheFuture"_s, 7);
    QJsonObject root = objectOf(configuration, u"rootSection");
    root.insert(u"alsoNew"_s, true);
    configuration.insert(u"rootSection"_s, root);
    item.insert(u"configuration"_s, configuration);
    item.insert(u"quantity"_s, 5);
    item.insert(u"extras"_s, QJsonArray{QJsonObject{{u"name"_s, u"Подоконник"_s}}});
    return item;
}

QJsonObject inEachSection(const QJsonObject& section, const std::function<void(QJsonObject&)>& change)
{
    QJsonObject changed = section;
    QJsonArray parts;
    for (const QJsonObject& part : objectsOf(listOf(section, u"children")))
        parts.append(inEachSection(part, change));
    changed.insert("children"_L1, parts);
    change(changed);
    return changed;
}

} // namespace

// Written out as the server stores it: a key that reader and writer misspell alike would be lost to everybody else.
TEST(PositionBody, itsKeysAreThoseOfTheServer)
{
    const QJsonObject stored = QJsonDocument::fromJson(R"({
        "product_type": "window", "width_mm": 1300, "height_mm": 1400, "construction_type": "single_sash",
        "lamination": "golden_oak", "lamination_type": "outside", "quantity": 1, "extras": [],
        "glass_type_id": "glass-7",
        "sashes": [
            {"sash_index": 0, "opening_type": "turn_tilt", "has_mosquito_net": true, "handle_side": "right"},
            {"sash_index": 1, "opening_type": "fixed", "has_mosquito_net": false, "handle_side": "left"}],
        "configuration": {
            "width": 1300, "height": 1400, "frameWidth": 62, "sashWidth": 78, "mullionWidth": 84,
            "lamination": "goldenOak", "laminationType": "outside",
            "hardwareSelection": {"systemCode": "maco-multi-matic-v1", "handleMode": "KYS", "packageMode": "microvent",
                "antiBurglary": false, "microvent": true, "tiltFirst": false, "mishandlingDevice": false,
                "adjustableTiltHinge": false, "macoFanlightDriveFourCams": false,
                "macoOptions": ["opening_restrictor"], "shtulpPassiveStrategy": "two_espagnolette",
                "hingeCoverFinish": "bronze"},
            "glassSnapshot": {"id": "glass-7", "label": "4-16-4", "formula": "4-16-4", "thicknessMm": 24,
                "fillingTypeName": "Стеклопакет", "fillingTypeSystemCode": "glass_unit", "fillingColorMode": "none"},
            "fillingOverrides": {"section:B": {"id": "panel-1", "label": "Сэндвич", "formula": null, "thicknessMm": 24,
                "fillingTypeName": "Сэндвич-панель", "fillingTypeSystemCode": "sandwich", "fillingColorMode": "none"}},
            "rootSection": {"paneId": "R", "splitDirection": "vertical", "splitRatios": [0.4], "children": [
                {"paneId": "A", "splitDirection": null, "splitRatios": [], "children": [], "openingType": "turnTilt",
                    "hasMosquitoNet": true, "hingeSide": "right", "innerSplitRatios": [0.3],
                    "innerLayout": {"paneId": "A:inner", "splitDirection": "horizontal", "splitRatios": [0.3],
                        "children": [
                            {"paneId": "A:inner:1", "splitDirection": null, "splitRatios": [], "children": []},
                            {"paneId": "A:inner:2", "splitDirection": null, "splitRatios": [], "children": []}]},
                    "innerSplitDirection": "horizontal", "innerDimMode": "sash", "shtulpRatio": 0.5,
                    "shtulpLeadingSide": "right", "shtulpLeftInnerRatios": [], "shtulpLeftInnerDirection": null,
                    "shtulpLeftInnerDimMode": "frame", "shtulpRightInnerRatios": [], "shtulpRightInnerDirection": null,
                    "shtulpRightInnerDimMode": "frame"},
                {"paneId": "B", "splitDirection": null, "splitRatios": [], "children": [], "openingType": "fixed",
                    "hasMosquitoNet": false, "hingeSide": "left", "innerSplitRatios": [], "innerSplitDirection": null,
                    "innerDimMode": "frame", "shtulpRatio": 0.5, "shtulpLeadingSide": "right",
                    "shtulpLeftInnerRatios": [], "shtulpLeftInnerDirection": null, "shtulpLeftInnerDimMode": "frame",
                    "shtulpRightInnerRatios": [], "shtulpRightInnerDirection": null,
                    "shtulpRightInnerDimMode": "frame"}],
                "openingType": "fixed", "hasMosquitoNet": false, "hingeSide": "left", "innerSplitRatios": [],
                "innerSplitDirection": null, "innerDimMode": "frame", "shtulpRatio": 0.5, "shtulpLeadingSide": "right",
                "shtulpLeftInnerRatios": [], "shtulpLeftInnerDirection": null, "shtulpLeftInnerDimMode": "frame",
                "shtulpRightInnerRatios": [], "shtulpRightInnerDirection": null, "shtulpRightInnerDimMode": "frame"}}
        })")
                                   .object();
    ASSERT_FALSE(stored.isEmpty());
    EXPECT_EQ(encodeJson(positionBody({}, draftOfPosition(stored).construction())).toStdString(),
        encodeJson(stored).toStdString());
}

TEST(PositionBody, whatNobodyTouchedIsSavedAsItWas)
{
    for (const auto& [name, construction] : sampleConstructions()) {
        const QJsonObject stored = storedItem(construction);
        QJsonObject answered = stored;
        answered.insert(u"id"_s, u"item-1"_s);
        QJsonObject configuration = objectOf(stored, u"configuration");
        configuration.insert(u"reason_codes"_s, QJsonArray{u"x"_s});
        answered.insert(u"configuration"_s, configuration);
        const PositionDraft draft = draftOfPosition(answered);
        EXPECT_EQ(draft.construction(), construction) << qPrintable(name);
        EXPECT_EQ(positionBody(draft.activeModule().item, draft.construction()), stored) << qPrintable(name);
    }
}

// It is only named there; half a record of it would pass for the whole one.
TEST(PositionBody, anOlderPositionGetsNoInventedProfile)
{
    QJsonObject stored = storedItem(inexactWindow(sash(u"A"_s, OpeningType::turn)));
    stored.insert(u"profile_system_id"_s, u"system-70"_s);
    stored.insert(u"glass_type_id"_s, u"glass-1"_s);
    EXPECT_EQ(positionBody(stored, draftOfPosition(stored).construction()), stored);
}

TEST(PositionBody, aCodeThatThisClientDoesNotKnowStaysUntilItsValueChanges)
{
    QJsonObject stored = storedItem(inexactWindow(sash(u"A"_s, OpeningType::turn)));
    stored.insert(u"lamination"_s, u"walnut"_s);
    stored.insert(u"construction_type"_s, u"corner"_s);
    Construction window = draftOfPosition(stored).construction();
    window.width += 100;
    EXPECT_EQ(positionBody(stored, window).value(u"lamination"), u"walnut"_s);
    EXPECT_EQ(positionBody(stored, window).value(u"construction_type"), u"corner"_s);
    window.lamination = LaminationColor::anthracite;
    EXPECT_EQ(positionBody(stored, window).value(u"lamination"), u"anthracite"_s);
    window.profileFinish = ProfileFinish{.code = u"ral"_s};
    EXPECT_EQ(positionBody(stored, window).value(u"construction_type"), u"corner"_s)
        << "a colour makes no other window";
}

// Older positions have one bead for all their fillings.
TEST(PositionBody, aBeadThatNoCatalogExplainsKeepsItsName)
{
    Construction made = window(900, 1400, fixedPane(u"A"_s));
    made.glassSnapshot = GlassSnapshot{.id = u"g-old"_s}; // as thick as nobody knows
    made.profileSnapshot->glazingBeadElementsByThickness.clear();
    QJsonObject stored = storedItem(made), configuration = objectOf(stored, u"configuration");
    QJsonObject profiles = objectOf(configuration, u"profileSnapshot");
    const QJsonObject bead{{u"id"_s, u"b-old"_s}, {u"role"_s, u"glazing_bead"_s}, {u"name"_s, u"Штапик 24"_s},
        {u"article"_s, u"B-24"_s}, {u"fromTheFuture"_s, 1}};
    profiles.insert("glazingBeadElement"_L1, bead);
    configuration.insert("profileSnapshot"_L1, profiles);
    stored.insert("configuration"_L1, configuration);
    const Construction opened = draftOfPosition(stored).construction();
    Construction wider = opened;
    wider.width += 100;
    wider = settledConstruction(wider, {.production = productionWith(profileSystemIdOf(opened)), .opened = &opened});
    EXPECT_NE(wider.profileSnapshot, opened.profileSnapshot);
    const QJsonObject saved = objectOf(positionBody(stored, wider), u"configuration");
    EXPECT_EQ(objectOf(objectOf(saved, u"profileSnapshot"), u"glazingBeadElement"), bead);
}

// A sash that a newer client has made stands between a panel and a sash that both know.
TEST(PositionBody, aKindOfOpeningThatOnlyANewerClientKnowsGoesBackAsItCame)
{
    const QJsonObject leaf = decodeJson(R"({"paneId": "N", "openingType": "liftSlide", "rail": {"depth": 3},
        "hingeSide": "top", "innerLayout": {"paneId": "N:inner", "splitDirection": "vertical", "splitRatios": [0.5],
            "note": 1, "children": [{"paneId": "N:1"}, {"paneId": "N:2"}]}})")
                                 .toObject();
    Construction made = window(
        2400, 1400, columns({0.3, 0.6}, {fixedPane(u"A"_s), fixedPane(u"N"_s), sash(u"B"_s, OpeningType::turnTilt)}));
    made.hardwareSelection = HardwareSelection{.antiBurglary = true};
    for (const QString& key : {u"section:A"_s, u"section:N"_s, u"rail:N:2"_s})
        made.fillingOverrides.insert(key, sandwichPanel());
    QJsonObject stored = storedItem(made), configuration = objectOf(stored, u"configuration");
    QJsonObject root = objectOf(configuration, u"rootSection");
    QJsonArray children = listOf(root, u"children"), sashes = listOf(stored, u"sashes");
    children[1] = leaf;
    root.insert("children"_L1, children);
    configuration.insert("rootSection"_L1, root);
    stored.insert("configuration"_L1, configuration);
    sashes[1] = QJsonObject{{u"sash_index"_s, 1}, {u"opening_type"_s, u"lift_slide"_s}, {u"rail"_s, 7}};
    sashes.insert(2, QJsonObject{{u"sash_index"_s, 2}, {u"opening_type"_s, u"follower"_s}});
    QJsonObject last = sashes[3].toObject();
    last.insert("sash_index"_L1, 3);
    sashes[3] = last;
    stored.insert("sashes"_L1, sashes);

    const Construction opened = draftOfPosition(stored).construction();
    EXPECT_EQ(positionBody(stored, opened), stored) << "a mere note";
    EXPECT_EQ(buildSashList(SectionNode::fromJson(root))[1]["opening_type"_L1], u"lift_slide"_s);
    const auto savedLeaf = [](const QJsonObject& body) {
        return listOf(objectOf(objectOf(body, u"configuration"), u"rootSection"), u"children")[1].toObject();
    };
    const auto settled = [&](const Construction& window) {
        return settledConstruction(window, {.production = productionWith(), .opened = &opened});
    };

    Construction edited = opened;
    edited.rootSection.children[2].openingType = OpeningType::turn;
    edited = Construction::fromJson(settled(edited).toJson(false)); // as the assistant takes it back
    QJsonObject body = positionBody(stored, edited);
    EXPECT_EQ(savedLeaf(body), leaf);
    last.insert("opening_type"_L1, u"turn"_s);
    EXPECT_EQ(listOf(body, u"sashes"), (QJsonArray{sashes[0], sashes[1], sashes[2], last}));
    EXPECT_EQ(edited.fillingOverrides, opened.fillingOverrides);
    EXPECT_EQ(edited.hardwareSelection->antiBurglary, true) << "nobody here can tell what rules it out";

    edited = settled(deleteDivisions(opened, {{.nodeId = opened.rootSection.paneId, .index = 1}}));
    body = positionBody(stored, edited);
    EXPECT_EQ(savedLeaf(body), leaf) << "with the sash beside it gone";
    EXPECT_EQ(listOf(body, u"sashes"), (QJsonArray{sashes[0], sashes[1], sashes[2]}));
    EXPECT_EQ(edited.hardwareSelection, opened.hardwareSelection);

    edited.rootSection.children[1].handleSide = u"left"_s;
    QJsonObject turned = leaf;
    turned.insert("hingeSide"_L1, u"left"_s);
    EXPECT_EQ(savedLeaf(positionBody(stored, edited)), turned);
    edited = withOpeningType(edited, u"N"_s, OpeningType::turn, SectionProfileUsage::window, u"left"_s);
    EXPECT_FALSE(savedLeaf(positionBody(stored, edited)).contains(u"rail")) << "it is another sash now";
}

// Blinds in one sash and a pair of a new kind, while another sash is changed.
TEST(PositionBody, whatOnlyANewerClientKnowsOfAPartStaysWithThatPart)
{
    Construction made = window(2400, 1400,
        columns({0.5},
            {sash(u"A"_s, OpeningType::turn), columns({0.5}, {sash(u"B"_s, OpeningType::turn), fixedPane(u"C"_s)})}));
    made.glassSnapshot = doubleGlazing();
    made.additionalProfiles.items = {extender(AdditionalProfileSide::left, 0, 60)};
    QJsonObject stored = storedItem(made), configuration = objectOf(stored, u"configuration");
    const auto mark = [](QJsonObject part) {
        part.insert("fromTheFuture"_L1, 1);
        return part;
    };
    QJsonObject root = objectOf(configuration, u"rootSection");
    QJsonArray columns = listOf(root, u"children");
    QJsonObject pair = mark(columns[1].toObject());
    QJsonArray parts = listOf(pair, u"children");
    parts[0] = mark(parts[0].toObject());
    pair.insert("children"_L1, parts);
    root.insert("children"_L1, QJsonArray{mark(columns[0].toObject()), pair});
    configuration.insert("rootSection"_L1, root);
    configuration.insert("glassSnapshot"_L1, mark(objectOf(configuration, u"glassSnapshot")));
    QJsonObject extenders = objectOf(configuration, u"additionalProfileAttachments");
    const QJsonObject left = mark(listOf(extenders, u"items")[0].toObject());
    extenders.insert("items"_L1, QJsonArray{left});
    configuration.insert("additionalProfileAttachments"_L1, extenders);
    stored.insert("configuration"_L1, configuration);

    Construction edited = draftOfPosition(stored).construction();
    edited.rootSection.children[0].openingType = OpeningType::tilt;
    edited.glassSnapshot->id = u"another"_s;
    edited.additionalProfiles.items.prepend(extender(AdditionalProfileSide::top, 0, 30));
    const QJsonObject saved = objectOf(positionBody(stored, edited), u"configuration");
    const QJsonArray savedColumns = listOf(objectOf(saved, u"rootSection"), u"children");
    EXPECT_EQ(savedColumns[1], pair);
    QJsonObject tilting = mark(columns[0].toObject());
    tilting.insert("openingType"_L1, u"tilt"_s);
    EXPECT_EQ(savedColumns[0], tilting);
    EXPECT_FALSE(objectOf(saved, u"glassSnapshot").contains(u"fromTheFuture")) << "that was the other glass";
    EXPECT_EQ(listOf(objectOf(saved, u"additionalProfileAttachments"), u"items")[1], left);
    Construction thinner = draftOfPosition(stored).construction();
    thinner.glassSnapshot->thicknessMm.reset();
    QJsonObject spelled = stored, glass = objectOf(configuration, u"glassSnapshot");
    glass.insert("thickness_mm"_L1, glass.take(u"thicknessMm"));
    configuration.insert("glassSnapshot"_L1, glass);
    spelled.insert("configuration"_L1, configuration);
    const Construction again = draftOfPosition(positionBody(spelled, thinner)).construction();
    EXPECT_FALSE(again.glassSnapshot->thicknessMm) << "an older spelling is no other value";

    edited.rootSection = SectionNode(edited.rootSection.children[1]);
    EXPECT_EQ(objectOf(objectOf(positionBody(stored, edited), u"configuration"), u"rootSection"), pair);
}

// Older clients left out what follows from the rest, or named it otherwise. It must not follow from what was changed.
TEST(PositionBody, anOlderRecordReadsAsItWasDrawnAfterEachChange)
{
    using Json = QJsonObject;
    const auto renamed = [](const QString& from, const QString& to) {
        return [=](Json& section) { section.insert(to, section.take(from)); };
    };
    const auto without = [](const QString& key) { return [=](Json& section) { section.remove(key); }; };
    const auto inSections = [](const std::function<void(Json&)>& change) {
        return
            [=](Json& json) { json.insert("rootSection"_L1, inEachSection(objectOf(json, u"rootSection"), change)); };
    };
    const auto insert = [](const QString& key, const QString& value) {
        return [=](Json& json) { json.insert(key, decodeJson(value.toUtf8())); };
    };
    Construction equipped = window(1800, 1400,
        columns({0.3, 0.6}, {sash(u"A"_s, OpeningType::turn), sash(u"B"_s, OpeningType::turnTilt), fixedPane(u"C"_s)}));
    equipped.hardwareSelection = HardwareSelection();
    Construction slanted = window(1000, 1400, fixedPane(u"A"_s));
    slanted.outerShape.kind = OuterShapeKind::trapezoid;
    SectionNode divided = sash(u"A"_s, OpeningType::turn);
    divided.innerSplitDirection = u"horizontal"_s;
    divided.innerSplitRatios = {0.5};
    SectionNode deep = fixedPane(u"A"_s);
    for (int level = 1; level <= 30; ++level)
        deep = rows({0.5}, {fixedPane(u"A%1"_s.arg(level)), deep});
    const struct {
        const char* what;
        Construction made;
        std::function<void(Json&)> older;
    } records[] = {
        {"ids under another name", equipped, inSections(renamed(u"paneId"_s, u"id"_s))},
        {"no ids", equipped, inSections(without(u"paneId"_s))},
        {"one id for all", equipped, inSections([](Json& section) { section.insert("paneId"_L1, u"A"_s); })},
        {"an impost in one list only", window(900, 1400, initSectionNode(divided)),
            insert(u"rootSection"_s,
                uR"({"paneId": "A", "openingType": "turn", "hingeSide": "right", "innerHorizontalSplitRatios": [0.5]})"_s)},
        {"one word for the hardware", equipped,
            insert(u"hardwareSelection"_s, uR"({"packageMode": "anti_burglary"})"_s)},
        {"a door as a whole", officeDoor(1800, 2100, columns({0.5}, {doorLeaf(u"A"_s), fixedPane(u"B"_s)})),
            inSections(without(u"profileUsage"_s))},
        {"thirty levels", window(1000, 1400, deep), [](Json&) {}}, // must not take twice as long for each
        {"corners in place of heights", slanted,
            insert(u"outerShape"_s, uR"({"kind": "trapezoid", "trapezoid": {"topLeft": {"yRatio": 0}}})"_s)},
    };
    const std::function<void(Construction&)> changes[] = {
        [](Construction& window) { window.width += 100; },
        [](Construction& window) {
            if (!window.rootSection.children.empty())
                window.rootSection.children.back().openingType = OpeningType::turn;
        },
        [](Construction& window) { // the last pane has a panel, and the place of another one
            if (window.rootSection.children.size() < 3)
                return;
            window.fillingOverrides.insert(sectionAreaKey(window.rootSection.children.back().paneId), sandwichPanel());
            window = deleteDivisions(window, {{.nodeId = window.rootSection.paneId}});
        },
        [](Construction& window) {
            if (const auto& layout = window.rootSection.innerLayout)
                window =
                    deleteDivisions(window, {{DivisionKind::impost, window.rootSection.paneId, 0, layout->paneId, 0}});
        },
        [](Construction& window) {
            if (window.hardwareSelection)
                window.hardwareSelection->microvent = true;
        },
        [](Construction& window) {
            if (window.outerShape.kind == OuterShapeKind::trapezoid)
                window.outerShape = trapezoidWithSideHeights(
                    window.outerShape, window.height, trapezoidLeftHeight(window.outerShape, window.height), 1200);
        },
    };
    for (const auto& [what, made, older] : records) {
        QJsonObject stored = storedItem(made), configuration = objectOf(stored, u"configuration");
        older(configuration);
        stored.insert("configuration"_L1, configuration);
        const Construction opened = draftOfPosition(stored).construction();
        EXPECT_EQ(positionBody(stored, opened), stored) << what;
        for (const auto& change : changes) {
            Construction changed = opened;
            change(changed);
            const Construction again = draftOfPosition(positionBody(stored, changed)).construction();
            EXPECT_TRUE(again.toJson(false) == changed.toJson(false)) << what << ", change " << &change - changes;
        }
    }
}

TEST(PositionBody, aChangeTakesThePlaceOfWhatWasStored)
{
    Construction window = inexactWindow(sash(u"A"_s, OpeningType::turn));
    window.outerShape = triangleOuterShape();
    window.glassSnapshot = doubleGlazing();
    const QJsonObject stored = storedItem(window);
    window.outerShape = {};
    window.glassSnapshot.reset();
    window.width = 900;
    const QJsonObject body = positionBody(stored, window);
    const QJsonObject configuration = objectOf(body, u"configuration");
    EXPECT_EQ(body.value(u"width_mm"), 900);
    EXPECT_TRUE(body.value(u"glass_type_id").isNull()); // the server keeps what is left out
    EXPECT_FALSE(configuration.contains(u"outerShape"));
    EXPECT_FALSE(configuration.contains(u"glassSnapshot"));
    EXPECT_EQ(configuration.value(u"width"), 900);
    EXPECT_EQ(configuration.value(u"fromTheFuture"), 7);
    EXPECT_TRUE(objectOf(configuration, u"rootSection").contains(u"alsoNew"));

    QJsonObject broken = stored;
    broken.insert(u"configuration"_s, QJsonObject{{u"outerShape"_s, u"?"_s}});
    EXPECT_EQ(objectOf(positionBody(broken, window), u"configuration"), window.toJson(false));
}

TEST(PositionBody, namesTheKindOfConstruction)
{
    const SectionNode fixed = fixedPane(u"A"_s);
    const SectionNode turn = sash(u"B"_s, OpeningType::turn);
    const struct {
        SectionNode root;
        QString code;
    } cases[] = {
        {fixed, u"fixed"_s},
        {turn, u"single_sash"_s},
        {shtulpPair(u"A"_s, u"left"_s), u"double_sash"_s},
        {columns({0.3, 0.6}, {fixed, turn, fixed}), u"single_sash"_s},
        {columns({0.5}, {turn, shtulpPair(u"A"_s, u"left"_s)}), u"triple_sash"_s},
        {columns({0.2, 0.5, 0.7}, {turn, turn, turn, turn}), u"with_transom"_s},
        {columns({0.5}, {turn, rows({0.5}, {fixed, fixed})}), u"with_transom"_s},
    };
    for (const auto& [root, code] : cases)
        EXPECT_EQ(constructionTypeCode(inexactWindow(root)), code);
    EXPECT_EQ(positionBody({}, inexactWindow(fixed)).value(u"width_mm"), 1299);
}

TEST(PositionBody, listsTheSashesWithWhatTheWorkshopNeeds)
{
    SectionNode turn = sash(u"B"_s, OpeningType::turn), pair = shtulpPair(u"A"_s, u"left"_s);
    turn.hasMosquitoNet = pair.hasMosquitoNet = true;
    QStringList sashes;
    for (const QJsonValue& one : buildSashList(columns({0.4}, {pair, turn})))
        sashes << textOf(one["opening_type"_L1]) + u' ' + textOf(one["handle_side"_L1])
                + (one["has_mosquito_net"_L1].toBool() ? u" net"_s : u""_s);
    EXPECT_EQ(sashes.join(u", "_s), u"turn_tilt right net, turn left, turn right net"_s);
}

// Literally as it is stored: a key that is misspelt in the reader and in the writer alike would show nowhere else.
TEST(PositionBody, readsAndWritesTheWordsOfTheServer)
{
    const QJsonObject stored = decodeJson(R"({"product_type": "window", "width_mm": 1300, "height_mm": 1400,
        "construction_type": "single_sash", "lamination": "golden_oak", "lamination_type": "inside", "quantity": 2,
        "extras": [], "sashes": [
            {"sash_index": 0, "opening_type": "fixed", "has_mosquito_net": false, "handle_side": "left"},
            {"sash_index": 1, "opening_type": "turn_tilt", "has_mosquito_net": true, "handle_side": "right"}],
        "configuration": {"width": 1300, "height": 1400, "frameWidth": 60, "sashWidth": 61, "mullionWidth": 62,
            "lamination": "goldenOak", "laminationType": "inside", "glassApplicability": "not_applicable",
            "hardwareApplicability": "not_applicable",
            "rootSection": {"paneId": "root", "splitDirection": "vertical", "splitRatios": [0.4],
                "mullionCutLengthAdjustmentsMm": [5], "openingType": "fixed", "hasMosquitoNet": false,
                "hingeSide": "left", "innerDimMode": "frame", "innerSplitDirection": null, "innerSplitRatios": [],
                "shtulpLeadingSide": "right", "shtulpRatio": 0.5,
                "shtulpLeftInnerDimMode": "frame", "shtulpLeftInnerDirection": null, "shtulpLeftInnerRatios": [],
                "shtulpRightInnerDimMode": "frame", "shtulpRightInnerDirection": null, "shtulpRightInnerRatios": [],
                "children": [
                    {"paneId": "A", "splitDirection": null, "splitRatios": [], "openingType": "fixed",
                        "hasMosquitoNet": false, "hingeSide": "left", "innerDimMode": "frame",
                        "innerSplitDirection": null, "innerSplitRatios": [],
                        "shtulpLeadingSide": "right", "shtulpRatio": 0.5,
                        "shtulpLeftInnerDimMode": "frame", "shtulpLeftInnerDirection": null,
                        "shtulpLeftInnerRatios": [], "shtulpRightInnerDimMode": "frame",
                        "shtulpRightInnerDirection": null, "shtulpRightInnerRatios": [], "children": []},
                    {"paneId": "B", "splitDirection": null, "splitRatios": [], "openingType": "turnTilt",
                        "hasMosquitoNet": true, "hingeSide": "right", "innerDimMode": "sash",
                        "innerSplitDirection": null, "innerSplitRatios": [],
                        "shtulpLeadingSide": "right", "shtulpRatio": 0.5,
                        "shtulpLeftInnerDimMode": "frame", "shtulpLeftInnerDirection": null,
                        "shtulpLeftInnerRatios": [], "shtulpRightInnerDimMode": "frame",
                        "shtulpRightInnerDirection": null, "shtulpRightInnerRatios": [], "children": []}]}}})")
                                   .toObject();
    const Construction read = draftOfPosition(stored).construction();
    EXPECT_EQ(QSizeF(read.width, read.height), QSizeF(1300, 1400));
    EXPECT_EQ(read.lamination, LaminationColor::goldenOak);
    ASSERT_EQ(read.rootSection.children.size(), 2u);
    EXPECT_EQ(read.rootSection.splitRatios, QList<double>{0.4});
    const SectionNode& sash = read.rootSection.children[1];
    EXPECT_EQ(sash.openingType, OpeningType::turnTilt);
    EXPECT_EQ(sash.handleSide, u"right"_s);
    EXPECT_TRUE(sash.hasMosquitoNet);

    EXPECT_EQ(positionBody({{u"quantity"_s, 2}}, read), stored);
}

TEST(PositionBody, theServersOwnMembersStayBehind)
{
    const QJsonObject item{{u"id"_s, 1}, {u"positionNumber"_s, 2}, {u"constructor_preview_data_url"_s, u"data:"_s},
        {u"commercialLineDetailsByItemId"_s, 3},
        {u"configuration"_s,
            QJsonObject{{u"constructor_preview_data_url"_s, u"data:"_s}, {u"reasonCodes"_s, 4}, {u"width"_s, 5}}}};
    EXPECT_EQ(stripServerOnlyKeys(item),
        (QJsonObject{
            {u"constructor_preview_data_url"_s, u"data:"_s}, {u"configuration"_s, QJsonObject{{u"width"_s, 5}}}}));
}

} // namespace position_body_test
