#include "construction/edits/filling_edits.h"
#include "construction/edits/frame_edits.h"
#include "construction/edits/module_edits.h"
#include "construction/edits/section_edits.h"
#include "construction/edits/size_edits.h"
#include "order_data/order_item_requests.h"
#include "order_data/order_requests.h"
#include "order_data/statics_settings.h"
#include "tests/positions/position_saving_fixture.h"

namespace position_saving_test {

// What one of two members changes, and what the position shows of it.
struct Deed {
    const char* name;
    void (*change)(Editor&);
    QString (*read)(const QJsonObject& item);
};

const Deed widened{"width", [](Editor& editor) { editor.widen(50); },
    [](const QJsonObject& item) { return QString::number(widthOf(item)); }};
const Deed widenedMore{"other width", [](Editor& editor) { editor.widen(90); }, widened.read};
const Deed raised{"height",
    [](Editor& editor) {
        editor.store().edit(u"Высота"_s, [](const Construction& window) {
            return applyOverallSizeValue(window, OverallSizeKind::height, window.height + 70);
        });
    },
    [](const QJsonObject& item) { return textOf(objectOf(item, u"configuration"), u"height"); }};
const Deed counted{"quantity", [](Editor& editor) { editor.state->setQuantity(3); },
    [](const QJsonObject& item) { return textOf(item, u"quantity"); }};
const Deed countedMore{"other quantity", [](Editor& editor) { editor.state->setQuantity(4); }, counted.read};
const Deed noted{"note", [](Editor& editor) { editor.state->setNotes(u"балкон"_s); },
    [](const QJsonObject& item) { return textOf(item, u"notes"); }};
const Deed painted{"colour",
    [](Editor& editor) {
        editor.store().edit(u"Цвет"_s, [](Construction window) {
            window.lamination = LaminationColor::mahogany;
            window.laminationType = LaminationType::both;
            return window;
        });
    },
    [](const QJsonObject& item) { return textOf(item, u"lamination"); }};
const Deed divided{"division",
    [](Editor& editor) {
        editor.store().edit(u"Импост"_s, [](Construction window) {
            splitSection(window.rootSection, SplitDirection::vertical);
            return window;
        });
    },
    [](const QJsonObject& item) {
        return textOf(listOf(objectOf(objectOf(item, u"configuration"), u"rootSection"), u"splitRatios").first());
    }};

const Deed slanted{"slant",
    [](Editor& editor) {
        editor.store().edit(u"Форма"_s, [](const Construction& window) {
            const double mm = window.height;
            return changeOuterShape(window, trapezoidWithSideHeights({}, mm, mm, mm - 300));
        });
    },
    [](const QJsonObject& item) {
        return textOf(objectOf(objectOf(item, u"configuration"), u"outerShape")["kind"_L1]);
    }};
const Deed filled{"filling",
    [](Editor& editor) {
        const ConstructorCatalogItem filling = editor.state->facts().production.catalogs.glassTypes.last();
        editor.store().edit(u"Заполнение"_s, [&](Construction window) { return applyFillingChoice(window, filling); });
    },
    [](const QJsonObject& item) { return textOf(objectOf(item, u"configuration")["glassSnapshot"_L1]["id"_L1]); }};

// Profiles, beads and hinge covers follow what people choose: nobody is asked about them.
TEST_F(PositionSavingTest, whatTwoMembersChangeInOnePositionStandsThereAfterwards)
{
    const struct {
        const Deed &annas, &boriss;
        QString asked; // of what both have changed
        int place = 0; // 1: a window with a sash, 20: a trapezoid
    } cases[] = {
        {counted, widened, {}},
        {noted, widened, {}},
        {painted, noted, {}},
        {divided, painted, {}},
        {divided, painted, {}, 1},
        {painted, divided, {}, 1},
        {counted, counted, {}},
        {widened, widenedMore, u"Ширина: 950 мм, у вас 990 мм"_s},
        {raised, widened, u"Ширина: 900 мм, у вас 950 мм\nВысота: 1470 мм, у вас 1400 мм"_s},
        {divided, widened,
            u"Ширина: 900 мм, у вас 950 мм\nФорма и створки: глухое, две секции, деление на 450 мм, у вас глухое"_s},
        {filled, divided,
            u"Форма и створки: одностворчатое, у вас одностворчатое, деление на 350 мм\nЗаполнение: Решётка "
            u"алюминиевая 24 (24 мм), у вас 4М1-12-4М1 (20 мм)"_s,
            1},
        {slanted, widened,
            u"Ширина: 700 мм, у вас 750 мм\nФорма и створки: трапециевидное окно, глухое, у вас одностворчатое\n"
            u"Заполнение: не выбрано, у вас 4М1-12-4М1 (20 мм)\nФурнитура: не требуется, у вас ACCADO"_s,
            1},
        {counted, countedMore, u"Количество: 3 шт., у вас 4 шт."_s},
    };
    const QList<QJsonObject> all = order.items;
    for (const auto& [annas, boriss, asked, place] : cases) {
        SCOPED_TRACE(std::string(annas.name) + ", " + boriss.name);
        order.items = all;
        const QJsonObject before = item(place);
        const PositionRequest request{.orderId = orderId, .itemId = itemId(place)};
        Editor anna(service, request, u"owner@rivton.test"_s);
        Editor boris(service, request);
        annas.change(anna);
        anna.save();
        ASSERT_TRUE(anna.isSaved);
        const QString hers = annas.read(item(place));
        boriss.change(boris);
        boris.save();
        if (!asked.isEmpty()) { // told both, and nothing is written until he decides
            EXPECT_FALSE(boris.isSaved);
            EXPECT_EQ(boris.state->colleaguesText(), asked);
            EXPECT_EQ(annas.read(item(place)), hers);
            boris.save();
            EXPECT_NE(boriss.read(item(place)), hers);
        } else {
            EXPECT_EQ(annas.read(item(place)), hers);
        }
        EXPECT_TRUE(boris.isSaved) << qPrintable(boris.dialogs.told.join(u'\n'));
        EXPECT_NE(boriss.read(item(place)), boriss.read(before));
        EXPECT_EQ(boris.dialogs.asked.size(), asked.isEmpty() ? 0 : 1);
    }
}

TEST_F(PositionSavingTest, workThatOutlastsANewLoadReplacesNothingOfAColleague)
{
    Editor anna(service, first(), u"owner@rivton.test"_s);
    Editor boris(service, first());
    noted.change(boris);
    widened.change(anna);
    anna.save();
    finished(boris.state->loadConstructorBootstrap());
    boris.save();
    EXPECT_TRUE(boris.isSaved);
    EXPECT_EQ(widthOf(item()), anna.store().construction().width);
    EXPECT_EQ(textOf(item(), u"notes"), boris.state->notes());
}

TEST_F(PositionSavingTest, aSaveThatNeverArrivedIsRepeatedOnTopOfAColleagues)
{
    Editor anna(service, first(), u"owner@rivton.test"_s);
    Editor boris(service, first());
    widened.change(anna);
    anna.save();
    noted.change(boris);
    service.answer("PUT", itemsPath + itemId(), 502, QJsonObject());
    boris.save();
    EXPECT_TRUE(boris.isSaved) << qPrintable(boris.dialogs.told.join(u'\n'));
    EXPECT_EQ(widthOf(item()), anna.store().construction().width);
}

TEST_F(PositionSavingTest, whatNoFieldShowsStaysAsAColleagueLeftIt)
{
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    const struct {
        void (*change)(Editor& editor);
        QString extra; // the colleague's
    } cases[] = {
        {[](Editor& editor) { editor.widen(); }, u"Подоконник"_s},
        {[](Editor& editor) { editor.join(); }, u"Отлив"_s},
    };
    for (const auto& [change, extra] : cases) {
        Editor boris(service, first());
        const QJsonArray extras{QJsonObject{{u"name"_s, extra}}};
        finished(updateOrderItem(colleague, orderId, itemId(), {{u"extras"_s, extras}}, order.revision));
        change(boris);
        boris.save();
        EXPECT_TRUE(boris.isSaved);
        EXPECT_EQ(listOf(item(), u"extras"), extras);
    }
}

TEST_F(PositionSavingTest, whoTakesAColleaguesDrawingKeepsTheRestOfHisWork)
{
    Editor anna(service, first(), u"owner@rivton.test"_s);
    Editor boris(service, first());
    widened.change(anna);
    anna.save();
    widenedMore.change(boris);
    painted.change(boris);
    ASSERT_TRUE(waitFor([&] { return boris.store().construction().profileFinish.has_value(); })); // read last of all
    const Construction drawn = boris.store().construction();
    boris.dialogs.answers << true;
    boris.save();
    EXPECT_FALSE(boris.isSaved);
    EXPECT_EQ(boris.store().construction().width, widthOf(item()));
    EXPECT_EQ(boris.store().construction().lamination, drawn.lamination);
    EXPECT_TRUE(boris.state->colleaguesText().isEmpty());
    EXPECT_TRUE(boris.state->hasUnsavedWork());
    boris.store().undoEdit();
    EXPECT_EQ(boris.store().construction(), drawn);
    boris.store().redoEdit();
    boris.save();
    EXPECT_TRUE(boris.isSaved);
    EXPECT_EQ(widthOf(item()), anna.store().construction().width);
    EXPECT_EQ(painted.read(item()), u"mahogany"_s);
}

// A window that stands in an assembled position is edited there.
TEST_F(PositionSavingTest, whoDrawsAWindowThatAColleagueHasJoinedGoesOnInTheAssembly)
{
    Editor boris(service, first()), carl(service, first()), dora(service, first());
    Editor anna(service, first(), u"owner@rivton.test"_s);
    anna.join();
    anna.save();
    ASSERT_EQ(order.groups.size(), 1);
    const qsizetype positions = order.items.size();
    boris.widen(90);
    boris.state->setQuantity(7);
    boris.save();
    EXPECT_FALSE(boris.isSaved);
    EXPECT_EQ(boris.dialogs.told.size(), 1);
    EXPECT_EQ(boris.state->title(), u"Сборная позиция — редактирование"_s);
    boris.save();
    EXPECT_TRUE(boris.isSaved) << qPrintable(boris.dialogs.told.join(u'\n'));
    EXPECT_EQ(widthOf(item()), boris.store().construction().width);
    EXPECT_EQ(integerOf(order.groups.first(), u"quantity"), 7);

    dora.join(); // the same one once more
    dora.save();
    dora.save();
    EXPECT_TRUE(dora.isSaved && dora.dialogs.asked.isEmpty());
    EXPECT_EQ(order.items.size(), positions);

    carl.join();
    carl.widen(40); // another one
    carl.save();
    EXPECT_EQ(carl.dialogs.asked, QStringList{u"Заказ уже изменён"_s});
    carl.save();
    carl.save();
    EXPECT_TRUE(carl.isSaved) << qPrintable(carl.dialogs.told.join(u'\n'));
    EXPECT_EQ(order.groups.size(), 1);
    EXPECT_EQ(order.items.size(), positions);
}

// There is room for one at a place; what hangs on the one that goes, goes with it.
TEST_F(PositionSavingTest, whoKeepsTheWindowThatHeJoinedKeepsAColleaguesAtAnotherPlace)
{
    const QString joined = u"добавлено изделие 900 × 1400 мм "_s, onRight = joined + u"справа от Позиции 1"_s;
    const struct {
        qsizetype annas; // joined in a row to the right
        AdditionalProfileSide boriss;
        QString asked;
        qsizetype kept;
    } cases[] = {
        {1, AdditionalProfileSide::right, onRight + u", у вас с отличиями"_s, 1},
        {2, AdditionalProfileSide::right, onRight + u", "_s + joined + u"справа, у вас "_s + onRight, 1},
        {1, AdditionalProfileSide::left, onRight + u", у вас "_s + joined + u"слева от Позиции 1"_s, 2},
    };
    const QList<QJsonObject> all = order.items;
    for (const auto& [annas, boriss, asked, kept] : cases)
        for (const bool takesTheirs : {false, true}) {
            SCOPED_TRACE(asked.toStdString() + (takesTheirs ? ", loaded anew" : ", kept"));
            order.items = all;
            order.groups.clear();
            Editor anna(service, first(), u"owner@rivton.test"_s), boris(service, first());
            for (qsizetype i = 0; i < annas; ++i)
                anna.join();
            anna.save();
            boris.store().editDraft(u"Добавление позиции"_s, [side = boriss](const PositionDraft& draft) {
                return addAssemblyModule(draft, side, connector, AssemblyModuleSeedMode::fixed);
            });
            boris.dialogs.answers << takesTheirs;
            boris.save();
            if (!takesTheirs)
                EXPECT_EQ(boris.state->colleaguesText(), u"Состав сборки: "_s + asked);
            boris.save();
            boris.save();
            EXPECT_TRUE(boris.isSaved);
            EXPECT_EQ(order.items.size() - all.size(), takesTheirs ? annas : kept);
        }
}

TEST_F(PositionSavingTest, whatAColleagueSavesAfterTheQuestionIsAskedAboutAnew)
{
    Editor anna(service, first(), u"owner@rivton.test"_s);
    Editor boris(service, first());
    counted.change(anna);
    anna.save();
    countedMore.change(boris);
    boris.save();
    finished(updateOrderItem(anna.api, orderId, itemId(), {{u"quantity"_s, 7}}, order.revision));
    boris.save();
    EXPECT_EQ(boris.dialogs.asked.size(), 2);
    EXPECT_EQ(integerOf(item(), u"quantity"), 7);
    boris.save();
    EXPECT_EQ(integerOf(item(), u"quantity"), 4);
}

TEST_F(PositionSavingTest, anAssemblyKeepsWhatAColleagueHasMadeOfIt)
{
    Editor maker(service, first());
    maker.join();
    maker.save();
    const PositionRequest request{.orderId = orderId, .assemblyGroupId = textOf(order.groups.first(), u"id")};
    const auto widthOfModule = [&](int index) {
        const Editor reader(service, request);
        return reader.state->facts().draft.module(index)->construction.width;
    };
    Editor boris(service, request), carl(service, request), dora(service, request);
    Editor anna(service, request, u"owner@rivton.test"_s);
    counted.change(anna);
    noted.change(anna);
    anna.store().activate(2);
    widened.change(anna);
    const double annas = anna.store().construction().width;
    anna.save();
    ASSERT_TRUE(anna.isSaved) << qPrintable(anna.dialogs.told.join(u'\n'));

    widenedMore.change(boris); // the first module
    const double boriss = boris.store().construction().width;
    boris.save();
    EXPECT_TRUE(boris.isSaved && boris.dialogs.asked.isEmpty()) << qPrintable(boris.state->colleaguesText());
    EXPECT_EQ(integerOf(order.groups.first(), u"quantity"), 3);
    EXPECT_EQ(textOf(order.groups.first(), u"name"), u"балкон"_s);
    EXPECT_EQ(widthOfModule(1), boriss);
    EXPECT_EQ(widthOfModule(2), annas);

    // Another module, or one less: what was drawn here may not fit there.
    carl.store().activate(2);
    carl.join();
    carl.save();
    EXPECT_TRUE(carl.isSaved) << qPrintable(carl.state->colleaguesText());
    raised.change(dora);
    dora.save();
    EXPECT_EQ(dora.state->colleaguesText(),
        u"Позиция 1, ширина: 990 мм, у вас 900 мм\nПозиция 1, высота: 1400 мм, у вас 1470 мм"_s);
    dora.save();
    EXPECT_TRUE(dora.isSaved);
    EXPECT_EQ(listOf(order.groups.first(), u"modules").size(), 3);
    EXPECT_EQ(widthOfModule(2), annas);
}

// Whatever hangs on a window goes with it, so that either answer gives a whole that one of the two has drawn.
TEST_F(PositionSavingTest, aChangedWindowThatAColleagueTookAwayIsAskedAboutWithTheWhole)
{
    const QList<QJsonObject> all = order.items;
    for (const bool isTakenByColleague : {true, false})
        for (const bool takesTheirs : {true, false}) {
            SCOPED_TRACE(std::string(isTakenByColleague ? "by the colleague" : "by the member")
                + (takesTheirs ? ", loaded anew" : ", kept"));
            order.items = all;
            order.groups.clear();
            Editor maker(service, first());
            maker.join();
            maker.join();
            maker.save();
            const PositionRequest request{.orderId = orderId, .assemblyGroupId = textOf(order.groups.first(), u"id")};
            Editor boris(service, request), anna(service, request, u"owner@rivton.test"_s);
            Editor &taker = isTakenByColleague ? anna : boris, &drawer = isTakenByColleague ? boris : anna;
            taker.store().editDraft(
                u"Удаление ветки сборки"_s, [](const PositionDraft& draft) { return deleteAssemblyBranch(draft, 2); });
            drawer.store().activate(3);
            raised.change(drawer);
            anna.save();
            ASSERT_TRUE(anna.isSaved);
            boris.dialogs.answers << takesTheirs;
            boris.save();
            const QString taken = u"удалена Позиция 2, удалена Позиция 3"_s, changed = u"изменена Позиция 3"_s;
            if (!takesTheirs)
                EXPECT_EQ(boris.state->colleaguesText(),
                    u"Состав сборки: "_s + (isTakenByColleague ? taken : changed) + u", у вас "_s
                        + (isTakenByColleague ? changed : taken));
            const bool isWhole = isTakenByColleague != takesTheirs;
            EXPECT_EQ(boris.store().draft().modules.size(), isWhole ? 3 : 1);
            boris.save();
            EXPECT_EQ(order.items.size() - all.size(), isWhole ? 2 : 0);
        }
}

// By the numbers on the member's own screen.
TEST_F(PositionSavingTest, aColleaguesWorkIsNamedByTheNumbersThatTheMemberSees)
{
    Editor maker(service, first());
    maker.join();
    maker.store().activate(1);
    maker.store().editDraft(u"Добавление позиции"_s, [](const PositionDraft& draft) {
        return addAssemblyModule(draft, AdditionalProfileSide::top, connector, AssemblyModuleSeedMode::fixed);
    });
    maker.save();
    const PositionRequest request{.orderId = orderId, .assemblyGroupId = textOf(order.groups.first(), u"id")};
    Editor boris(service, request), anna(service, request, u"owner@rivton.test"_s);
    anna.store().editDraft(
        u"Удаление ветки сборки"_s, [](const PositionDraft& draft) { return deleteAssemblyBranch(draft, 2); });
    anna.store().activate(2); // the third one until now
    widened.change(anna);
    anna.save();
    boris.store().activate(3);
    widenedMore.change(boris);
    boris.save();
    EXPECT_EQ(boris.state->colleaguesText(), u"Позиция 3, ширина: 950 мм, у вас 990 мм"_s);
}

TEST_F(PositionSavingTest, aConnectorOfAnotherColourIsChosenAnew)
{
    Editor boris(service, first()), anna(service, first(), u"owner@rivton.test"_s);
    painted.change(anna);
    anna.save();
    boris.join();
    boris.save();
    EXPECT_FALSE(boris.isSaved);
    EXPECT_EQ(boris.dialogs.told,
        QStringList{u"Система или цвет изделий изменились: выберите соединители заново. Ваши изменения остались, "
                    u"сохраните ещё раз."_s});
    EXPECT_TRUE(boris.store().draft().connections.first().profileSystemElementId.isEmpty());
    boris.save();

    // Not so one that suits the frames as they are now.
    const PositionRequest request{.orderId = orderId, .assemblyGroupId = textOf(order.groups.first(), u"id")};
    Editor carl(service, request), dora(service, request, u"owner@rivton.test"_s);
    dora.store().editDraft(u"Цвет"_s, [&](PositionDraft draft) {
        for (AssemblyModule& module : draft.modules) {
            module.construction.lamination = LaminationColor::none;
            module.construction.laminationType = LaminationType::none;
        }
        draft.connections.first().jointGapMm = 30;
        draft.connections.first().profileSystemElementId = u"connector-30"_s;
        return draft;
    });
    dora.save();
    ASSERT_TRUE(dora.isSaved);
    carl.store().editDraft(u"Соединитель"_s, [](const PositionDraft& draft) {
        return changeConnector(draft, {1, 2}, {.id = u"connector-70"_s, .jointGapMm = 70, .isSelectable = true});
    });
    carl.save();
    carl.save();
    EXPECT_TRUE(carl.isSaved);
    EXPECT_EQ(textOf(listOf(order.groups.first(), u"connections").first()["profile_system_element_id"_L1]),
        u"connector-70"_s);
}

TEST_F(PositionSavingTest, aColleaguesConnectorStaysAndWhatHeTookApartIsJoinedOnce)
{
    const qsizetype before = order.items.size();
    Editor maker(service, first());
    maker.join();
    maker.save();
    const PositionRequest request{.orderId = orderId, .assemblyGroupId = textOf(order.groups.first(), u"id")};
    Editor boris(service, request), carl(service, request);
    Editor anna(service, request, u"owner@rivton.test"_s), dora(service, request, u"owner@rivton.test"_s);
    anna.store().editDraft(u"Соединитель"_s, [](const PositionDraft& draft) { // in another colour than the frames
        return changeConnector(draft, {1, 2},
            {.id = u"connector-70"_s, .jointGapMm = 70, .finishMode = u"matching_frame"_s, .isSelectable = true});
    });
    anna.save();
    boris.widen();
    boris.save();
    EXPECT_TRUE(boris.isSaved) << qPrintable(boris.state->colleaguesText());
    EXPECT_EQ(widthOf(item()), boris.store().construction().width);
    EXPECT_EQ(textOf(listOf(order.groups.first(), u"connections").first()["profile_system_element_id"_L1]),
        u"connector-70"_s);

    dora.store().editDraft(
        u"Удаление ветки сборки"_s, [](const PositionDraft& draft) { return deleteAssemblyBranch(draft, 2); });
    dora.save();
    dora.save();
    ASSERT_EQ(order.items.size(), before);
    carl.widen(90);
    carl.save();
    EXPECT_EQ(carl.dialogs.asked, QStringList{u"Заказ уже изменён"_s});
    carl.save();
    EXPECT_TRUE(carl.isSaved);
    EXPECT_EQ(order.items.size(), before); // he has not changed the window that she took away
}

TEST_F(PositionSavingTest, aNewPositionIsSavedWhateverElseHasChanged)
{
    Editor editor(service, {.orderId = orderId});
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    finished(putOrder(colleague, orderId, {{u"notes"_s, u"Позвонить"_s}}, order.revision));
    editor.save();
    EXPECT_TRUE(editor.isSaved && editor.dialogs.asked.isEmpty());
}

TEST_F(PositionSavingTest, whatWasReadBeforeAColleagueSavedIsReadAgain)
{
    SignedInClient api(service);
    const QJsonObject shown = finished(fetchOrderFull(api, orderId)), before = item();
    PositionRequest request = first();
    request.seed = PositionEditorRouteSeed{
        .orderId = orderId, .itemId = itemId(), .orderSummary = orderSummaryForEditor(shown), .item = before};
    Editor anna(service, first(), u"owner@rivton.test"_s);
    anna.widen(50);
    anna.save();
    ASSERT_TRUE(anna.isSaved);
    service.answer("GET", itemsPath + itemId(), 200, before); // on its way while she saved
    Editor boris(service, request);
    EXPECT_EQ(boris.store().construction().width, anna.store().construction().width);
}

TEST_F(PositionSavingTest, aDeletedPositionCanBeAddedAnew)
{
    Editor editor(service, first());
    editor.widen();
    const qsizetype before = order.items.size();
    SignedInClient colleague(service, u"owner@rivton.test"_s);
    finished(deleteItemRequest(colleague, orderId, itemId(), order.revision));
    editor.save();
    EXPECT_EQ(editor.dialogs.told,
        QStringList{u"Позиция удалена другим сотрудником. Сохраните ещё раз, чтобы добавить её заново."_s});
    EXPECT_TRUE(editor.state->hasUnsavedWork());
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(order.items.size(), before);
    EXPECT_EQ(widthOf(order.items.last()), editor.store().construction().width);
}

// Whoever presses once more before it is known what has become of the position.
TEST_F(PositionSavingTest, noSaveBeginsWhileAMissingPositionIsLookedFor)
{
    Editor editor(service, first());
    editor.widen();
    const QString path = itemsPath + itemId();
    service.answer("PUT", path, 404, QJsonObject{{u"detail"_s, u"Позиция не найдена"_s}});
    const auto order = service.hold("GET", u"/api/orders/%1/full"_s.arg(orderId));
    const Task<> first = editor.state->savePositionFlow();
    ASSERT_TRUE(waitFor([&] { return order->hasArrived(); }));
    finished(editor.state->savePositionFlow());
    EXPECT_EQ(service.requests("PUT", path).size(), 1);
    order->letGo();
    finished(first);
    editor.save();
    EXPECT_TRUE(editor.isSaved);
}

TEST_F(PositionSavingTest, aPositionThatIsStillThereIsNotAddedAnew)
{
    Editor editor(service, first());
    editor.widen();
    const qsizetype before = order.items.size();
    service.answer("PUT", itemsPath + itemId(), 404, QJsonObject{{u"detail"_s, u"Профильная система не найдена"_s}});
    editor.save();
    ASSERT_EQ(editor.dialogs.told.size(), 1);
    EXPECT_TRUE(editor.dialogs.told.first().startsWith(u"Ошибка 404: Профильная система не найдена."_s));
    editor.save();
    EXPECT_TRUE(editor.isSaved);
    EXPECT_EQ(order.items.size(), before);
}

TEST_F(PositionSavingTest, savedStaticsSettingsHideNoColleague)
{
    const auto saveStatics = [](Editor& editor) {
        const QJsonObject manual{{u"enabled"_s, true}, {u"wind_region_override"_s, true}, {u"wind_region"_s, u"V"_s},
            {u"installation_height_m"_s, 12.5}, {u"terrain_category"_s, u"A"_s}, {u"control_policy"_s, u"warning"_s}};
        const QJsonObject now = finished(fetchOrder(editor.api, orderId));
        editor.state->takeStaticsSettings(
            finished(saveOrderStaticsSettings(editor.api, orderId, manual, readRevision(now))));
    };
    Editor alone(service, first());
    saveStatics(alone);
    alone.widen();
    alone.save();
    EXPECT_TRUE(alone.isSaved);

    Editor anna(service, first(), u"owner@rivton.test"_s);
    Editor boris(service, first());
    anna.widen();
    anna.save();
    saveStatics(boris);
    boris.widen(90);
    boris.save();
    EXPECT_EQ(boris.dialogs.asked, QStringList{u"Заказ уже изменён"_s});
    EXPECT_EQ(widthOf(item()), anna.store().construction().width);
}

} // namespace position_saving_test
