/*
 * Tries six ways of saving a position against three ways in which the write can fail. An Editor
 * starts a service of its own for each pair, opens or begins a position, changes it and works out
 * the path of the write that will follow. The test arranges the fault for that path, saves once in
 * vain and once with success, then compares the order with the counts taken before. A row's method
 * and path must match the request that its change leads to, since otherwise the fault hits nothing
 * and the first save succeeds.
 */
#include "construction/edits/module_edits.h"
#include "demo/orders/orders.h"
#include "positions/position_editor_state.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace every_save_test {

using namespace Qt::StringLiterals;

namespace {

const QString orderId = sampleOrderId(SampleOrder::glazingBars);
// Built from orderId, which therefore has to be defined above it.
const QString orderPath = u"/api/orders/"_s + orderId;
const ConnectorProfileOption connector{
    .id = u"connector-20"_s, .name = u"Соединитель"_s, .jointGapMm = 20, .isSelectable = true};

PositionDraft joined(const PositionDraft& draft)
{
    return addAssemblyModule(draft, AdditionalProfileSide::right, connector, AssemblyModuleSeedMode::mirroredCopy);
}

// Takes the last module's branch away until one module is left. The last module is looked up anew
// on each turn because the draft is replaced; the loop ends because a deletion leaves fewer
// modules.
PositionDraft alone(const PositionDraft& assembled)
{
    PositionDraft draft = assembled;
    while (draft.modules.size() > 1)
        draft = deleteAssemblyBranch(draft, draft.modules.last().moduleIndex);
    return draft;
}

struct Save {
    const char* name;
    enum { nothing, window, assembly } opened;
    // Null where the new width is the whole change.
    PositionDraft (*change)(const PositionDraft&);
    QByteArray method;
    QString path; // of the write; %1: what was opened
};
// What is opened and what is drawn decide the request together: a window that gets a neighbour is
// posted as a new group, while an assembly that gets one is put to its own path.
const Save saves[] = {
    {"new window", Save::nothing, nullptr, "POST", u"/items/"_s},
    {"window", Save::window, nullptr, "PUT", u"/items/%1"_s},
    {"new assembly", Save::nothing, joined, "POST", u"/assembly-groups/"_s},
    {"window joined", Save::window, joined, "POST", u"/assembly-groups/"_s},
    {"assembly joined", Save::assembly, joined, "PUT", u"/assembly-groups/%1"_s},
    {"assembly taken apart", Save::assembly, alone, "POST", u"/assembly-groups/%1/dissolve"_s},
};

struct Fault {
    const char* name;
    std::function<void(DemoService&, const QByteArray& method, const QString& path)> happen;
};
const Fault faults[] = {
    {"refused",
        [](DemoService& service, const QByteArray& method, const QString& path) {
            service.answer(method, path, 409, {});
        }},
    {"answered by somebody else",
        [](DemoService& service, const QByteArray& method, const QString& path) {
            // The status reports success but the body is an empty object, and the test expects
            // this to count as a failed save.
            service.answer(method, path, 200, QJsonObject());
        }},
    {"lost, then silence",
        [](DemoService& service, const QByteArray& method, const QString& path) {
            service.breakOff(method, path);
            // Reading the order after the broken write fails too, so the editor can't learn that
            // way whether the write arrived. The counts after the second save show that nothing
            // was added twice.
            service.answer("GET", orderPath + u"/full"_s, 502, {});
        }},
};

// Somebody who opens a position, changes it, and saves until it is done. The first windows have glazing bars, which
// would be asked about.
class Editor {
public:
    // The members are initialised in the order of their declaration: the id is read from the
    // order, the path needs the id, and the state needs the client and the dialogs. Keep that
    // order when adding members. For a new position the id is empty, and the paths of those rows
    // have no placeholder to fill.
    explicit Editor(const Save& save)
        : openedId(save.opened == Save::nothing
                ? QString()
                : textOf(save.opened == Save::window ? order.items[4] : order.groups.first(), u"id")),
          path(orderPath + QString(save.path).replace(u"%1"_s, openedId)),
          state(api, dialogs, dialogs,
              {.orderId = orderId,
                  .itemId = save.opened == Save::window ? openedId : QString(),
                  .assemblyGroupId = save.opened == Save::assembly ? openedId : QString()})
    {
        QObject::connect(&state, &PositionEditorState::saved, [this] { isSaved = true; });
        finished(state.loadConstructorBootstrap());
        waitForProfile();
        // Counted before the change. A new position counts as 0, although its draft has modules
        // already, because the order doesn't hold them yet.
        modulesBefore = save.opened == Save::nothing ? 0 : draft().modules.size();
        if (save.change)
            state.position().store().editDraft(u"Модули"_s, save.change);
        // Gives even the rows without a change something to save, and a width by which isInOrder
        // finds the result.
        state.position().store().edit(u"Ширина"_s, [](Construction window) {
            window.width += 10;
            return window;
        });
    }
    const PositionDraft& draft() { return state.position().store().draft(); }
    void save()
    {
        waitForProfile();
        finished(state.savePositionFlow());
    }
    // Looks for the first module's width among the items. The numbers are compared exactly, so the
    // width has to come back from the order unchanged.
    bool isInOrder()
    {
        const double width = draft().modules.first().construction.width;
        return std::ranges::any_of(order.items,
            [width](const QJsonObject& item) { return numberOf(objectOf(item, u"configuration"), u"width") == width; });
    }
    void waitForProfile()
    {
        EXPECT_TRUE(
            waitFor([&] { return !draft().activeModule().profileSystemId.isEmpty() && state.isProfileReady(); }));
    }

    DemoService service;
    DemoOrder& order = *service.data<DemoOrders>().find(orderId);
    QString openedId;
    QString path; // of the write
    SignedInClient api{service};
    AnsweredDialogs dialogs;
    PositionEditorState state;
    bool isSaved = false;
    qsizetype modulesBefore = 0;
};

} // namespace

// However a save fails, the member is told, the next one succeeds, and the order holds one position more or less, as
// it should, with what the member drew.
TEST(EverySave, survivesEveryFault)
{
    for (const Save& save : saves)
        for (const Fault& fault : faults) {
            SCOPED_TRACE(std::string(save.name) + ", " + fault.name);
            Editor editor(save);
            // Taken after the edits but before the first save, so the differences below come from
            // saving alone.
            const qsizetype items = editor.order.items.size(), groups = editor.order.groups.size();
            const qsizetype modules = editor.draft().modules.size();
            fault.happen(editor.service, save.method, editor.path);
            editor.save();
            EXPECT_FALSE(editor.isSaved);
            EXPECT_TRUE(editor.state.hasUnsavedWork());
            EXPECT_EQ(editor.dialogs.told.size(), 1);
            // Nothing lifts the fault in between: the test counts on the first save having used it
            // up.
            editor.save();
            EXPECT_TRUE(editor.isSaved) << qPrintable(editor.dialogs.told.join(u'\n'));
            // With one module in the draft, a new window gives 1 - 0, one item more, and a changed
            // window 1 - 1, none. A window joined to a second gives 2 - 1, and a pair taken apart
            // 1 - 2, one item less.
            EXPECT_EQ(editor.order.items.size() - items, modules - editor.modulesBefore);
            // A new assembly gives 1 - 0, a changed one 1 - 1, and one taken apart 0 - 1.
            EXPECT_EQ(editor.order.groups.size() - groups, int(modules > 1) - int(save.opened == Save::assembly));
            EXPECT_TRUE(editor.isInOrder());
        }
}

} // namespace every_save_test
