/*
 * Merges the changes of two people to the same position and checks that the result is one that
 * somebody could have drawn. A position is opened from the demo's orders, and each edit of a fixed
 * list is applied to it on its own; those that change the drawing are then paired with one
 * another, one as theirs and one as mine. If the merge reports no replaced parts, its drawing must
 * equal the two edits made one after the other, in either order. If it reports some, both possible
 * answers must keep their side's change. A last test covers positions whose drawing nobody
 * touched.
 */
#include "construction/edits/distribution.h"
#include "construction/edits/extenders.h"
#include "construction/edits/filling_edits.h"
#include "construction/edits/frame_edits.h"
#include "construction/edits/hardware_edits.h"
#include "construction/edits/module_edits.h"
#include "construction/edits/section_edits.h"
#include "construction/edits/size_edits.h"
#include "construction/settled_construction.h"
#include "demo/orders/order_products.h"
#include "editing/sashes.h"
#include "positions/position_editor_state.h"
#include "positions/replaced_parts.h"
#include "samples/sample_constructions.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace merged_position_test {

using namespace Qt::StringLiterals;

namespace {

const ConnectorProfileOption connector{
    .id = u"connector-20"_s, .name = u"Соединитель"_s, .jointGapMm = 20, .isSelectable = true};

// A position of the demo's orders with all that its production offers.
struct Opened {
    PositionContent content;
    PositionFacts facts;
};

// Loads a position through a real editor state and returns its settled draft with the production
// facts. An empty sample name chooses an assembled position. The client, the dialogs and the state
// end with this function, so the result holds values of its own.
Opened openedPosition(DemoService& service, const QString& sample)
{
    SignedInClient api(service);
    AnsweredDialogs dialogs;
    const bool isAssembly = sample.isEmpty();
    const DemoOrder& order = *service.data<DemoOrders>().find(
        sampleOrderId(isAssembly ? SampleOrder::assemblies : SampleOrder::everyConstruction));
    // The first group with exactly two modules. The order has to contain one, as the result is
    // dereferenced below.
    const auto pair =
        std::ranges::find(order.groups, 2, [](const QJsonObject& group) { return listOf(group, u"modules").size(); });
    const auto product = std::ranges::find(demoProducts(), sample, &DemoProduct::sample);
    // The product's place in the list of products is used as the item's place in the order, so
    // both must run in the same sequence.
    const QJsonObject& position = isAssembly ? *pair : order.items[product - demoProducts().begin()];
    const QString id = textOf(position, u"id");
    PositionEditorState state(api, dialogs, dialogs,
        {.orderId = order.id, .itemId = isAssembly ? QString() : id, .assemblyGroupId = isAssembly ? id : QString()});
    finished(state.loadConstructorBootstrap());
    // The edits below choose from finishes and hardware, and settling uses the production data as
    // well. The facts are copied at the end, so everything must have arrived before that.
    EXPECT_TRUE(waitFor([&] {
        const ProductionData& offered = state.facts().production;
        return state.isProfileReady() && offered.finishes.get() && offered.rules.get() && offered.hardwareSystems.get();
    }));
    PositionDraft draft = state.position().openedAndSettled();
    for (AssemblyModule& module : draft.modules)
        module.item = {}; // what the order holds is what the test makes
    return {{.draft = draft}, state.facts()};
}

// What one person changes, in the way of the editor, and where it is seen.
struct Edit {
    const char* name;
    // Changes the first module. It stays empty in edits that have ofWhole, which takes precedence
    // in after().
    std::function<Construction(const Construction&, const PositionFacts&)> ofWindow;
    // Reads back as text what the edit was about. The same function is applied to the merged
    // content and to the person's own, and the two texts must agree.
    QString (*read)(const PositionContent&);
    std::function<PositionDraft(const PositionDraft&)> ofWhole = {};
};

template <typename Read> QString ofFirst(const PositionContent& content, Read read)
{
    return read(content.draft.modules.first().construction);
}

// Goes through JSON so that a structured value, such as the snapshot of a glass, can be compared
// as one text in the same way as a number.
QString keyText(const PositionContent& content, const QString& key)
{
    const QJsonObject json = content.draft.modules.first().construction.toJson(false);
    return QString::fromUtf8(encodeJson(json.value(key)));
}

// An undivided window gives an empty selection, which the callers have to handle. The type of min
// is spelled out because the size and the literal 1 have different types.
SizedDivisions firstPart(const Construction& window)
{
    return {.divisions = rootDivisions(window).first(std::min<qsizetype>(rootDivisions(window).size(), 1))};
}

Edit size(const char* name, OverallSizeKind kind, double mm, QString (*read)(const PositionContent&))
{
    // Captures by value, since the edit outlives this call.
    return {name,
        [=](const Construction& window, const PositionFacts&) { return applyOverallSizeValue(window, kind, mm); },
        read};
}

// Built once and kept until the program ends, so the test can hold references to single edits. An
// edit that isn't possible for a position returns it unchanged and is sorted out later by
// comparing drawings. Two edits set the width, 1260 and 1430, so that one pair contradicts itself
// in a single value.
const QList<Edit>& edits()
{
    static const QList<Edit> all{
        size("width", OverallSizeKind::width, 1260, [](const auto& content) { return keyText(content, u"width"_s); }),
        size("other width", OverallSizeKind::width, 1430,
            [](const auto& content) { return keyText(content, u"width"_s); }),
        size(
            "height", OverallSizeKind::height, 2010, [](const auto& content) { return keyText(content, u"height"_s); }),
        {"first part",
            [](const Construction& window, const PositionFacts&) {
                const SizedDivisions first = firstPart(window);
                return first.divisions.isEmpty() ? window : applySegmentSizeValue(window, first, 520);
            },
            [](const auto& content) {
                return ofFirst(content, [](const Construction& window) {
                    // Rounded to whole millimetres, so that 519.9998 and 520 read the same. A
                    // window without divisions reads as 0.
                    return QString::number(std::round(segmentSizeOf(window, firstPart(window)).value_or(0)));
                });
            }},
        {"division",
            [](Construction window, const PositionFacts&) {
                splitSection(window.rootSection, SplitDirection::vertical);
                return window;
            },
            [](const auto& content) {
                return ofFirst(content,
                    [](const Construction& window) { return QString::number(window.rootSection.children.size()); });
            }},
        {"filling",
            [](const Construction& window, const PositionFacts& facts) {
                // Takes the last glass on offer, so the catalogue must not be empty.
                return applyFillingChoice(window, facts.production.catalogs.glassTypes.last());
            },
            [](const auto& content) { return keyText(content, u"glassSnapshot"_s); }},
        {"extender",
            [](const Construction& window, const PositionFacts&) {
                return withExtenders(window, AdditionalProfileSide::bottom,
                    {{.elementId = u"extender"_s, .nameSnapshot = u"Расширитель"_s, .widthMmSnapshot = 60}});
            },
            [](const auto& content) { return keyText(content, u"additionalProfileAttachments"_s); }},
        {"system",
            [](const Construction& window, const PositionFacts& facts) {
                // The system has to be among those offered, as the pointer is dereferenced.
                return applyProfileSystemChange(window, *facts.production.profileSystem(u"system-72"_s));
            },
            [](const auto& content) { return keyText(content, u"profileSystemId"_s); }},
        {"colour",
            [](const Construction& window, const PositionFacts& facts) {
                return setLaminationColor(window, {.color = LaminationColor::mahogany, .side = LaminationType::both},
                    facts.production.finishes.shown());
            },
            [](const auto& content) { return keyText(content, u"lamination"_s); }},
        {"colour, connectors included", {}, [](const auto& content) { return keyText(content, u"lamination"_s); },
            [](PositionDraft draft) {
                // A single window has no connectors; returned unchanged, it drops out of the test.
                if (!draft.isAssembly)
                    return draft;
                for (AssemblyModule& module : draft.modules) {
                    module.construction.lamination = LaminationColor::anthracite;
                    module.construction.laminationType = LaminationType::both;
                }
                for (AssemblyConnection& joint : draft.connections)
                    joint.finishMode = u"matching_frame"_s;
                return draft;
            }},
        {"hardware",
            [](const Construction& window, const PositionFacts& facts) {
                return setHardwareSystem(window, hardwareOfferOf(facts), u"maco-multi-matic-v1"_s);
            },
            [](const auto& content) {
                // No hardware reads as an empty text.
                return ofFirst(content, [](const Construction& window) {
                    return window.hardwareSelection ? window.hardwareSelection->systemCode : QString();
                });
            }},
        {"window joined", {},
            [](const auto& content) { return content.draft.modules.size() > 1 ? u"joined"_s : QString(); },
            [](PositionDraft draft) {
                draft.activeModuleIndex = draft.modules.last().moduleIndex;
                return addAssemblyModule(
                    draft, AdditionalProfileSide::right, connector, AssemblyModuleSeedMode::mirroredCopy);
            }},
        {"window taken away", {},
            [](const auto& content) {
                // The projection tells whether the id is empty and false is counted, so this is
                // the number of modules that have an order item id. A module without one doesn't
                // make up for one that was taken away.
                return QString::number(std::ranges::count(content.draft.modules, false,
                    [](const AssemblyModule& module) { return module.orderItemId.isEmpty(); }));
            },
            [](const PositionDraft& draft) { return deleteAssemblyBranch(draft, draft.modules.last().moduleIndex); }},
        {"second window", {},
            [](const auto& content) { return QString::number(content.draft.modules.value(1).construction.width); },
            [](const PositionDraft& draft) {
                const AssemblyModule* second = draft.module(2);
                return second ? withConstruction(
                           draft, 2, applyOverallSizeValue(second->construction, OverallSizeKind::width, 870))
                              : draft;
            }},
    };
    return all;
}

// Replays one edit on any starting content, as the editor would. It makes the two people's
// versions from the opened position, and later the expected results, by applying one person's edit
// to the other's version. Quantity and notes are carried over from the start.
PositionContent after(const PositionContent& before, const Edit& edit, const PositionFacts& facts)
{
    ConstructorStore store;
    store.open(before.draft);
    // Set before the edit, so that the edit is settled along with its consequences. The module is
    // looked up by id in the starting draft; one that was added since has no counterpart there and
    // is settled without it.
    store.setConsequences([&](const AssemblyModule& module) {
        const AssemblyModule* opened = before.draft.moduleWithId(module.id);
        return settledConstruction(
            module.construction, {.production = facts.production, .opened = opened ? &opened->construction : nullptr});
    });
    // Edits of a window go to the active module, and most of the read functions look at the first
    // one.
    store.activate(1);
    if (edit.ofWhole)
        store.editDraft({}, edit.ofWhole);
    else
        store.edit({}, [&](const Construction& window) { return edit.ofWindow(window, facts); });
    if (!hasSingleSystemAndFinish(store.draft())) // saving asks for it
        store.editDraft(
            {}, [&](const PositionDraft& draft) { return withSystemOfActiveModule(draft, facts.production); });
    PositionContent content = before;
    content.draft = store.draft();
    return content;
}

// Without the ids that each division generates anew.
QJsonValue withoutIds(const QJsonValue& value)
{
    if (value.isArray()) {
        QJsonArray array;
        for (const QJsonValue& one : value.toArray())
            array.append(withoutIds(one));
        return array;
    }
    if (!value.isObject())
        return value;
    QJsonObject object = value.toObject();
    // keys() returns a list of its own, so the object may be changed inside the loop.
    for (const QString& key : object.keys())
        object.insert(key, withoutIds(object.value(key)));
    object.remove("paneId"_L1);
    object.remove("nodeId"_L1);
    return object;
}

// Puts the modules' places, constructions and connections into one text for comparing. Quantity
// and notes are left out, which is why merge() checks them separately.
QByteArray drawingOf(const PositionContent& content)
{
    QJsonArray drawing;
    for (const AssemblyModule& module : content.draft.modules)
        drawing << module.x << module.y << withoutIds(module.construction.toJson(false));
    for (const AssemblyConnection& connection : content.draft.connections)
        drawing << connection.toJson();
    return encodeJson(drawing);
}

} // namespace

// Whatever two people make of a position at the same time, nobody gets a window that neither of them drew: it is as if
// one had worked after the other, or the member is asked, and then each answer holds what it says.
class MergedPositionOf : public testing::TestWithParam<const char*> { // a sample; without a name an assembled position
protected:
    DemoService service;
    // Needs the service, which is therefore declared first.
    const Opened opened = openedPosition(service, QString::fromLatin1(GetParam()));
    int silent = 0, asked = 0;

    // Expects both versions to come from the opened position: now through their edit, own through
    // mine. It merges them once, checks what must hold in either case, and then follows one of two
    // branches depending on whether parts were replaced.
    void merge(const Edit& theirs, const PositionContent& now, const Edit& mine, const PositionContent& own)
    {
        const PositionFacts& facts = opened.facts;
        PositionVersions versions{.opened = opened.content, .mine = own, .now = now, .production = facts.production};
        const MergedPosition merged = mergedPosition(versions);
        // The two results are the possible answers to a question. The quantity was changed by them
        // alone and the notes by me alone, so both answers must carry both.
        for (const PositionContent& content : {merged.mine, merged.theirs}) {
            EXPECT_EQ(content.quantity, now.quantity);
            EXPECT_EQ(content.notes, own.notes);
            for (const AssemblyConnection& joint : content.draft.connections)
                EXPECT_TRUE(joint.profileSystemElementId.isEmpty()
                    || joint.finishMode == connectorFinishOf(content.draft.construction()));
        }
        EXPECT_EQ(mine.read(merged.mine), mine.read(own));
        EXPECT_EQ(theirs.read(merged.theirs), theirs.read(now));
        if (replacedParts(versions, merged).isEmpty()) {
            ++silent;
            const QByteArray result = drawingOf(merged.mine);
            // If both drew the same, there is nothing to order. Otherwise a width of 1260 and a
            // height of 2010, for instance, must give what setting them one after the other gives;
            // either order will do, because some edits have consequences for others.
            EXPECT_TRUE(drawingOf(now) == drawingOf(own) || result == drawingOf(after(now, mine, facts))
                || result == drawingOf(after(own, theirs, facts)));
        } else {
            ++asked;
            // Hands the replaced parts back as already known. The same merge must then report
            // none.
            versions.told = merged.replaced;
            EXPECT_TRUE(mergedPosition(versions).replaced.isEmpty()) << "who knows it isn't asked again";
        }
    }
};

TEST_P(MergedPositionOf, isWhatSomebodyDrewOrAskedAbout)
{
    // The edits are held by reference into the static list, the contents by value.
    std::vector<std::pair<const Edit&, PositionContent>> made;
    for (const Edit& edit : edits())
        if (const PositionContent content = after(opened.content, edit, opened.facts);
            drawingOf(content) != drawingOf(opened.content)) // else it isn't possible here
            made.emplace_back(edit, content);
    // Both loops copy the pair, so the quantity and notes set below don't reach the stored
    // contents. An edit is also paired with itself, as when two people make the same change.
    for (auto [theirs, now] : made)
        for (auto [mine, own] : made) {
            SCOPED_TRACE(theirs.name + std::string(", ") + mine.name);
            now.quantity = 7;
            own.notes = u"кухня"_s;
            merge(theirs, now, mine, own);
        }
    // Ten possible edits give 100 pairs. The lower bounds make sure that both branches of merge()
    // were really taken, since a merge that asks about everything, or about nothing, could pass
    // the checks above.
    EXPECT_GT(silent, 15);
    EXPECT_GT(asked, 15);
}

INSTANTIATE_TEST_SUITE_P(Samples, MergedPositionOf, testing::Values("two-parts", "office-door", "arch-with-legs", ""));

TEST(MergedPosition, changesNothingThatNobodyChanged)
{
    // One person changes the quantity and the other the notes. The production data is empty here,
    // so an untouched construction has to come through without any offer to look it up in.
    for (const auto& [name, construction] : sampleConstructions()) {
        const PositionContent opened{singlePositionDraft(construction)};
        PositionContent mine = opened, now = opened;
        now.quantity = 3;
        mine.notes = u"кухня"_s;
        const MergedPosition merged =
            mergedPosition({.opened = opened, .mine = mine, .now = now, .production = ProductionData()});
        EXPECT_EQ(merged.mine.draft.construction(), construction) << qPrintable(name);
        EXPECT_EQ(merged.mine.quantity, 3);
        EXPECT_EQ(merged.mine.notes, u"кухня"_s);
    }
}

} // namespace merged_position_test
