#include "construction/position_body.h"

#include "construction/edits/mirror.h"
#include "construction/position_draft.h"
#include "construction/server_keys.h"
#include "core/json.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"

#include <gtest/gtest.h>
#include <QJsonDocument>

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
